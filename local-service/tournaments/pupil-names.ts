import type { PupilResult } from '#app/core/net/endpoints/tournament/viru2-records';
import { RoleId } from '#app/core/state/codes';
import { type Call } from '#local/http/calls';
import { type Score } from '#local/tournaments/scores';
import { hiddenName, nameFormatOf } from '#local/world/classmates';

/**
 * A pupil's row as the caller may see it. Full names are for the adults of the pupil's school, of its trust and of the
 * service. Schoolmates get what the school's format allows, everybody else the game name; neither sees a hidden pupil.
 */
export function seenBy({ world, me, org }: Call) {
  const looksAfter = (orgId: number) =>
    me.role !== RoleId.Student && (me.staff || orgId === org.id || world.orgs.get(orgId)?.trustId === org.id);

  return ({ school: _school, playedToday: _today, ...row }: Score & { position: number }): PupilResult => {
    if (looksAfter(row.orgId)) return { ...row, nameString: `${row.firstName} ${row.lastName}` };
    const named = (name: string) => ({ ...row, firstName: '', lastName: '', nameString: name, name, name2: '' });
    if (row.anonymise) return { ...named(hiddenName), vorlname: hiddenName, avatar: '' };
    if (row.orgId !== org.id || nameFormatOf(org) === 'vorl') return named(row.vorlname);
    const initial = row.lastName.charAt(0).toUpperCase();
    return { ...named(`${row.firstName} ${initial}`), firstName: row.firstName, lastName: initial };
  };
}
