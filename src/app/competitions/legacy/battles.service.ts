/*
 * Turns the battles that `BattlesApi` has cleaned into the flat records that lists show, with a
 * status, sorted groups and, for past battles, winners. Pages, whole lists and single battles go
 * through `cleanCompetitionListData`, which asks `battleStatus` first because the status decides
 * how the groups are treated. The service keeps no battles itself. Several helpers change the rows
 * they are given, so a caller that needs the old order or values must copy them first.
 */
import { inject, Service } from '@angular/core';
import { teacherKinds } from '#app/competitions/builder/groups/battle-sides';
import { TimeService } from '#app/core/display/time.service';
import type { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import {
  type BandBattle,
  type BandBattlePage,
  type BattleStatus,
  type Numeric,
  type RawBattle,
  type ResultRow,
} from './band-battle';
import { BattlesApi } from './battles.api';

type WithResults = Pick<RawBattle, 'results'>;

/**
 * A group without an average counts as 0, both in the sorting and in the search for the winner.
 */
const average = (row: ResultRow) => row.user_avg ?? 0;

type BattleCopy = Pick<
  BandBattle,
  'start' | 'end' | 'restricted_start_time' | 'restricted_end_time' | 'restrictedTimes' | 'battleType'
>;

/** Fetches band battles and prepares them for lists. Only screens that are shown nowhere yet use it. */
@Service()
export class BattlesService {
  private readonly battlesApi = inject(BattlesApi);
  private readonly playStore = inject(Play2Store);
  private readonly store = inject(AppStore);
  private readonly time = inject(TimeService);

  /** Gives one page of battles. If the call fails, it gives the list that this device has stored, if there is one. */
  async getPaginatedBotbs(
    filter: BattleStatus,
    limit: number,
    page: number,
    showResults = false,
  ): Promise<BandBattlePage | unknown[] | null> {
    // The caller must tell the results apart: a page object on success, but a bare list or null
    // from the device's store on failure. An error while the records are prepared leads there too.
    try {
      const answer = await this.battlesApi.paginatedBotbs2(filter, limit, page, showResults);
      return { ...answer, botbs: this.cleanCompetitionListData(answer.botbs) };
    } catch {
      return this.playStore.battles;
    }
  }

  /** @param battles as `BattlesApi.processBotbs` leaves them */
  cleanCompetitionListData(battles: readonly RawBattle[]): BandBattle[] {
    // The fields named here are taken out so that `asSent` doesn't carry them along under their
    // raw names.
    return battles.map(({ start_ts, end_ts, title = '', battle_type, owner, groupResults = [], ...asSent }) => {
      const [start, end] = [Number(start_ts), Number(end_ts)];
      const status = this.battleStatus(start, end);
      // `asSent` comes first, so that the converted fields below win over the raw ones of the same
      // name.
      return {
        ...asSent,
        id: Number(asSent.id),
        start,
        end,
        name: title,
        groupResults: status === 'past' ? this.setWinner(groupResults) : this.sortByHighestAvg(groupResults),
        status,
        hideResults: Number(asSent.hideResults ?? 0),
        dailyLimitSetting: Number(asSent.dailyLimitSetting ?? 0),
        dailyLimitMinutes: Number(asSent.dailyLimitMinutes ?? 0),
        battleType: Number(battle_type) as BattleType,
        ownerUserId: owner ? Number(owner.id) : null,
        ownerUserSalutation: owner?.salutation ?? null,
        ownerUserFirstname: owner?.first_name ?? null,
        ownerUserLastname: owner?.last_name ?? null,
        ownerUserAvatar: owner?.avatar ?? null,
        ownerUserEmail: owner?.email ?? null,
        hasPoster: false,
      };
    });
  }

  /** Marks the groups with the best average as winners. Groups with the same average all win. */
  setWinner(rows: ResultRow[]): ResultRow[] {
    // The 0 gives an empty list a finite maximum. With averages of 71, 64 and 71 the top is 71,
    // and the first and third rows win.
    const top = Math.max(0, ...rows.map(average));
    // Other rows get no `winner` at all rather than false.
    for (const row of rows) if (average(row) === top) row.winner = true;
    return this.sortByHighestAvg(rows);
  }

  /** Sorts the rows in place, the best average first. */
  sortByHighestAvg(rows: ResultRow[]): ResultRow[] {
    // The sort is stable: groups with equal averages keep the order in which they came.
    return rows.sort((one, other) => average(other) - average(one));
  }

  /** The times are in unix seconds. The first and the last second belong to the battle. */
  battleStatus(start: number, end: number): BattleStatus {
    const now = this.time.serverNew().unix();
    // For a battle from 1000 to 2000, 999 is before it, 1000 and 2000 are within it, and 2001 is
    // after it. A time that isn't a number makes both comparisons false, which gives "present".
    if (start > now) return 'future';
    return end < now ? 'past' : 'present';
  }

  // No screen asks for what follows yet

  duplicate(battle: BandBattle): BattleCopy {
    // Takes over the times and the kind alone. The id, the name and the groups stay behind.
    const { start, end, restricted_start_time, restricted_end_time, restrictedTimes, battleType } = battle;
    return { start, end, restricted_start_time, restricted_end_time, restrictedTimes, battleType };
  }

  async getBotbs(filter: BattleStatus = 'present', showResults = false): Promise<BandBattle[]> {
    // "present" and "future" send the same request, and the answer isn't narrowed down here.
    // Unlike `getPaginatedBotbs`, a failure reaches the caller.
    return this.cleanCompetitionListData(await this.battlesApi.botbs(filter !== 'past', showResults));
  }

  async getBattleSummary(battleId: number): Promise<BandBattle> {
    return this.cleanCompetitionListData([await this.battlesApi.battleSummary(battleId)])[0];
  }

  getActiveBattles(): Promise<unknown[]> {
    return this.battlesApi.active();
  }

  getOldBattles(): Promise<unknown[]> {
    return this.battlesApi.finished();
  }

  isTeacherBattle({ battle_type, battleType }: { battle_type?: Numeric; battleType?: number }): boolean {
    // Accepts raw records, which have `battle_type`, and prepared ones, which have `battleType`.
    // The one that is missing becomes NaN and matches no kind.
    return teacherKinds.includes(Number(battle_type)) || teacherKinds.includes(Number(battleType));
  }

  convertDashesToZeros<T extends WithResults>(battles: T[]): T[] {
    // Builds new lists but of the same score objects, so the change below reaches the battles.
    const scores = battles.flatMap(({ results }) => [...(results?.home ?? []), ...(results?.away ?? [])]);
    // Anything that isn't a number, such as "-", becomes 0, while a text like "12" stays a text.
    for (const score of scores) if (!Number(score.c)) score.c = 0;
    return battles;
  }

  removeDashedUsers<T extends WithResults>(battles: T[]): T[] {
    for (const { results } of battles) {
      if (!results) continue;
      // Must run before `convertDashesToZeros`, if both are wanted, because that leaves no dashes
      // to find. A side without a list stays undefined.
      results.home = results.home?.filter(({ c }) => c !== '-');
      results.away = results.away?.filter(({ c }) => c !== '-');
    }
    return battles;
  }
}
