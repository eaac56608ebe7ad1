/*
 * Serves class battles in their older record form: lists them by status, saves and deletes them,
 * and gives the scores of sides and players. Calls that work on one existing battle fetch it
 * through `battleOf`, which also resolves the battle's organisation. Scores come from
 * `groupScores` and `userScores`, and `sideFields` gives the rows of both the same description of
 * a side.
 */
import type { CompetitionGroup } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { type BandBattleForm, bandBattles, saveBandBattle } from '#local/play/band-battles';
import { type Battle, groupScores, userScores } from '#local/play/battles';
import { appearance } from '#local/world/classmates';
import { type World } from '#local/world/world';

type OfBattle = Call<{ battleId: number }>;

/**
 * The battle has to be found first, since it names the organisation. The result of `orgOf` is
 * dropped; the call is made for its effect alone.
 */
function battleOf({ world, orgOf }: Pick<Call, 'world' | 'orgOf'>, id: number | string | undefined): Battle {
  const battle = bandBattles(world).get(Number(id));
  if (!battle) throw new Refusal(404, { error: 'invalidId' });
  orgOf(battle.orgId);
  return battle;
}

const sideFields = (battle: Battle, side: CompetitionGroup) => ({
  battle_type: battle.settings.battleType,
  band_id: side.bandId,
  band_name: side.name,
  gender: side.gender,
  yeargroup: side.yeargroup,
  role_id: side.roleId,
});

/**
 * The id is the place in the order that `groupScores` returns, counted from 1, and not the id of a
 * class. It can change as the scores do.
 */
const groupRows = (world: World, battle: Battle) =>
  groupScores(world, battle).map((side, place) => ({
    ...sideFields(battle, side),
    id: place + 1,
    user_avg: side.userAvg,
    total: side.total,
    user_count: side.userCount,
  }));

function battleRow(world: World, battle: Battle) {
  const classes = battle.groups.filter(({ bandId }) => bandId);
  // Keeps the digits of each year group, so `Year 5` becomes `5`. A side without a year group adds
  // nothing, because `flatMap` drops the empty list.
  const years = battle.groups.flatMap(({ yeargroup }) => yeargroup?.replace(/\D/g, '') ?? []);
  const owner = world.users.get(Number(battle.ownerUserId));
  return {
    id: battle.id,
    start_ts: battle.startTs / 1000,
    end_ts: battle.endTs / 1000,
    battle_type: battle.settings.battleType,
    band1: classes[0] && { name: classes[0].name },
    band1_id: classes[0]?.bandId,
    band_ids: [...new Set(classes.map(({ bandId }) => bandId))],
    yeargroup1: years[0],
    yeargroups: [...new Set(years)],
    groupResults: groupRows(world, battle),
    owner: owner && {
      id: owner.id,
      salutation: owner.salutation,
      first_name: owner.firstName,
      last_name: owner.lastName,
    },
  };
}

/** The players of a battle. Pupils get names as the school's format allows. */
function playerRows(call: Call) {
  const { world, me } = call;
  const battle = battleOf(call, call.params['id']);
  // `groupId` is the index of the player's side in `battle.groups`, so both must come from the
  // same order of sides. The position in `userScores` becomes the place, counted from 1.
  const data = userScores(world, battle).map(({ userId, groupId, total }, place) => {
    const user = world.users.get(userId)!;
    const { first_name, last_name, vorlname, image } = appearance(call, user);
    return {
      ...sideFields(battle, battle.groups[Number(groupId)]!),
      id: place + 1,
      user_id: userId,
      bandbattle_id: battle.id,
      total,
      first_name,
      last_name: me.role === RoleId.Student ? last_name : user.lastName,
      vorlname,
      avatar: image,
      anonymise: user.anonymise,
      mathsBand: world.classOf(user, 'maths')?.name,
      pastoralBand: world.classOf(user, 'pastoral')?.name,
      user_yeargroup: user.yeargroup,
    };
  });
  return { data };
}

/** Calls about battles in their older form, which had no builder. */
export const bandBattleCalls: Calls = {
  'Battle/paginatedBotbs2': (call: Call<{ orgId: number; filter: string; limit: number; page: number }>) => {
    const { world, body } = call;
    const { id } = call.orgOf(body.orgId);
    // One time serves the whole call, so that the list and the count of future battles agree.
    const now = world.now();
    // A battle is future before its start, past after its end and present otherwise, with both
    // moments included. The latest start comes first.
    const withStatus = (status: string) =>
      [...bandBattles(world).values()]
        .filter(({ orgId }) => orgId === id)
        .filter(({ startTs, endTs }) => status === (startTs > now ? 'future' : endTs < now ? 'past' : 'present'))
        .sort((one, other) => other.startTs - one.startTs);
    // Pages count from 1: page 2 with a limit of 10 takes the indexes 10 to 19. `length` is the
    // number of battles found before the cut.
    const found = withStatus(body.filter);
    return {
      botbs: found.slice((body.page - 1) * body.limit, body.page * body.limit).map((one) => battleRow(world, one)),
      length: found.length,
      page: body.page,
      futureBattlesCount: withStatus('future').length,
    };
  },
  'Battle/editRuza': adult((call: Call<{ battle: BandBattleForm; battleId: number | null }>) => {
    const { battle, battleId } = call.body;
    // Without a `battleId` a new battle is saved; with one, `battleOf` refuses an unknown id
    // before anything is written.
    const id = battleId ? battleOf(call, battleId).id : undefined;
    return battleRow(call.world, saveBandBattle(call.world, call.me, battle, id));
  }),
  'Battle/delete': adult((call: OfBattle) => ({
    success: bandBattles(call.world).delete(battleOf(call, call.body.battleId).id),
  })),
  'Battle/groupResults': (call: OfBattle) => groupRows(call.world, battleOf(call, call.body.battleId)),
};

export const bandBattleLeaderboards: Calls = {
  'GET battle/:orgId/leaderboard/pupils/:id': playerRows,
  'GET battle/:orgId/leaderboard/teachers/:id': adult(playerRows),
};
