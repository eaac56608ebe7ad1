import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { addBattle } from '#local/play/battle-series';
import { type World } from '#local/world/world';

/** A battle of the older kind. Times are in seconds. */
export interface OldBattle {
  readonly id: number;
  readonly orgId: number;
  battle_type: BattleType;
  start_ts: number;
  end_ts: number;
  band_ids?: number[];
  yeargroups?: number[];
}

export const bandBattles = (world: World): Map<number, OldBattle> => world.table<OldBattle>('bandBattles');

function sidesOf(world: World, { battle_type, band_ids = [], yeargroups = [] }: OldBattle) {
  const named = [
    ...band_ids.map((bandId) => ({ bandId, name: world.bands.get(bandId)?.name })),
    ...yeargroups.map((year) => ({ yeargroup: `Year ${year}` })),
  ];
  const pupils = named.length ? named : [{ roleId: RoleId.Student }];
  if (battle_type <= BattleType.YEARGROUP || battle_type === BattleType.CUSTOM) return pupils;
  if (battle_type >= BattleType.TEACHERWHOLESCHOOL) return [{ roleId: RoleId.Teacher }, ...pupils];
  return pupils.flatMap((side) => (['f', 'm'] as const).map((gender) => ({ ...side, gender })));
}

/** Each old battle of the school becomes a battle, once. Answers how many there were. */
export function migrateBandBattles(world: World, orgId: number): number {
  const old = [...bandBattles(world).values()].filter((battle) => battle.orgId === orgId);
  for (const battle of old) {
    addBattle(world, orgId, {
      name: 'Band Battle',
      settings: { iconName: 'TournamentsBlueCross', battleType: battle.battle_type },
      groups: sidesOf(world, battle),
      startTs: battle.start_ts * 1000,
      endTs: battle.end_ts * 1000,
    });
    bandBattles(world).delete(battle.id);
  }
  return old.length;
}
