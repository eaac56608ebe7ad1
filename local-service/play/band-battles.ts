/*
 * Takes battles in the legacy form, turns their numbered type into a list of sides, and stores
 * them as `Battle` records with times in milliseconds. They stay in a table of their own until
 * `migrateBandBattles` adds each one as a new battle and deletes the old one.
 */
import { BattleType, type CompetitionGroup } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { addBattle } from '#local/play/battle-series';
import { type Battle } from '#local/play/battles';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/**
 * The battles of the legacy API. They are kept in the form of the newer ones, so that the same rules give their scores.
 */
export const bandBattles = (world: World): Map<number, Battle> => world.table<Battle>('bandBattles');

/** A battle as the legacy form sends it, with times in Unix seconds. */
export interface BandBattleForm {
  battle_type: number | string;
  start_ts: number;
  end_ts: number;
  band_id?: number | null;
  band_ids?: number[] | null;
  yeargroup?: number | null;
  yeargroups?: number[] | null;
}

function sidesOf({ battle_type, band_id, band_ids, yeargroup, yeargroups }: BandBattleForm): CompetitionGroup[] {
  const year = (number?: number | null) => ({ yeargroup: `Year ${number}` });
  const byGender = (side: CompetitionGroup) => (['f', 'm'] as const).map((gender) => ({ ...side, gender }));
  const teachers = { roleId: RoleId.Teacher };
  // The type may come as text, and `switch` compares strictly, so it is made a number first. Types
  // without a case below take their sides from `band_ids`.
  switch (Number(battle_type)) {
    case BattleType.YEARGROUP:
      return (yeargroups ?? []).map(year);
    case BattleType.GENDERMATHS:
    case BattleType.GENDERPASTORAL:
      return byGender({ bandId: band_id });
    case BattleType.GENDERYEARGROUP:
      return byGender(year(yeargroup));
    case BattleType.GENDERWHOLESCHOOL:
      return byGender({ roleId: RoleId.Student });
    case BattleType.TEACHERMATHS:
    case BattleType.TEACHERPASTORAL:
      // Teachers come first because a user plays for the first side that fits. A teacher who is
      // also in the class thus plays for the teachers.
      return [teachers, { bandId: band_id }];
    case BattleType.TEACHERYEARGROUP:
      return [teachers, year(yeargroup)];
    case BattleType.TEACHERWHOLESCHOOL:
      return [teachers, { roleId: RoleId.Student }];
    default:
      return (band_ids ?? []).map((bandId) => ({ bandId }));
  }
}

/**
 * Without an `id` this makes a new battle. With the id of a stored one it replaces that battle as
 * a whole and merges nothing.
 */
export function saveBandBattle(world: World, owner: User, form: BandBattleForm, id = world.nextId()): Battle {
  const battle: Battle = {
    id,
    orgId: owner.orgId,
    name: 'Band Battle',
    settings: { iconName: 'TournamentsBlueBolt', battleType: Number(form.battle_type) as BattleType },
    groups: sidesOf(form).map((side) =>
      side.bandId ? { ...side, name: world.bands.get(Number(side.bandId))?.name } : side,
    ),
    startTs: form.start_ts * 1000,
    endTs: form.end_ts * 1000,
    ownerUserId: owner.id,
  };
  bandBattles(world).set(id, battle);
  return battle;
}

/**
 * Turns a school's old battles into new ones.
 * @returns how many there were
 */
export function migrateBandBattles(world: World, orgId: number): number {
  const own = [...bandBattles(world).values()].filter((battle) => battle.orgId === orgId);
  for (const { id, ownerUserId, name, settings, groups, startTs, endTs } of own) {
    // The new battle gets another id. A missing owner becomes NaN, which finds no user, so the
    // owner's names stay empty.
    addBattle(world, orgId, { name, settings, groups, startTs, endTs }, world.users.get(Number(ownerUserId)));
    // Deleted only after the new battle is stored, so an error while adding leaves the old one in
    // place.
    bandBattles(world).delete(id);
  }
  return own.length;
}
