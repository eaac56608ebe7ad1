import type { PupilResult } from '#app/core/net/endpoints/tournament/viru2-records';
import { RoleId } from '#app/core/state/codes';
import { type Call } from '#local/http/calls';
import { type Score } from '#local/tournaments/scores';
import { nameFormatOf } from '#local/world/classmates';
import { hiddenName } from '#local/world/summary';

/**
 * Writes pupils' names as the caller may see them. Full names are for adults of the pupil's school, its trust and the
 * service. Schoolmates see what the school's format allows, everybody else sees the game name. Neither sees a hidden
 * pupil.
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
