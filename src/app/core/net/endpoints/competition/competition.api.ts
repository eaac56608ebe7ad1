import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';
import type {
  Competition,
  CompetitionGroup,
  CompetitionGroupCount,
  CompetitionGroupScore,
  CompetitionPayload,
  CompetitionSearchFilter,
  CompetitionSearchResult,
  CompetitionStats,
  CompetitionUserScore,
  CustomGroup,
  CustomGroupMember,
  ScorePage,
  UngenderedUser,
} from './competition-records';

type Id = number | string;

/** Battles between the groups of one school. Times are in milliseconds; every failure reaches the caller. */
@Service()
export class CompetitionApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);

  getCompetition(id: Id): Promise<Competition> {
    return this.nest.get(this.path(id));
  }

  /**
   * A listed battle with the name, the icon and the hiding of the leaderboards that the service has now: colleagues change
   * them too, and a change sends the whole record.
   */
  async latest(listed: Competition): Promise<Competition> {
    const { name, settings, hideResults, startTs } = await this.getCompetition(listed.id);
    // Occurrences of a series may share their id: this is the one that was asked for only if it starts then.
    return startTs === listed.startTs ? { ...listed, name, settings, hideResults } : listed;
  }

  createCompetition(payload: CompetitionPayload): Promise<Competition> {
    return this.nest.post(this.path(), payload);
  }

  updateAllRecurring(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.patch(this.path('updateAllRecurring', id), payload);
  }

  updateRecurringInstance(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.patch(this.path('updateRecurringInstance', id), payload);
  }

  /** Puts an occurrence with new dates in the place of the present one. */
  replaceRecurringInstance(
    id: Id,
    change: { newCompetition: CompetitionPayload; deletedCompetition: CompetitionPayload },
  ): Promise<unknown> {
    return this.nest.post(this.path('replaceRecurringInstance', id), change);
  }

  /** @param id of the recurring battle itself, for one that recurs */
  updateCompetitionInfo(id: Id, competition: Competition): Promise<unknown> {
    return this.nest.patch(this.path('updateInfo', id), sent(competition));
  }

  updateRecurringCompetitionInstanceInfo(id: Id, competition: Competition): Promise<unknown> {
    return this.nest.patch(this.path('updateRecurringInstanceInfo', id), sent(competition));
  }

  /**
   * The teacher's list.
   * @param page counted from 0
   * @param fresh past every cache
   */
  search(filter: CompetitionSearchFilter, page = 0, fresh = false): Promise<CompetitionSearchResult> {
    const { autoScrollBattleId } = filter;
    return this.nest.get(this.path('search'), {
      ...listQuery(filter, page, fresh),
      ...(autoScrollBattleId ? { autoScrollBattleId } : {}),
    });
  }

  /** The signed-in player's list; otherwise as {@link search}. */
  searchForUser(filter: CompetitionSearchFilter, page = 0, fresh = false): Promise<CompetitionSearchResult> {
    const { startTs, endTs } = filter;
    return this.nest.get(this.path('searchForUser'), {
      ...listQuery(filter, page, fresh),
      ...(startTs ? { startTs } : {}),
      ...(endTs ? { endTs } : {}),
    });
  }

  getCompetitionGroups(id: Id): Promise<CompetitionGroup[]> {
    return this.nest.get(this.path(id, 'groups'));
  }

  deleteCompetition(id: Id): Promise<unknown> {
    return this.nest.delete(this.path(id));
  }

  /** This occurrence and the later ones. */
  deleteCurrentAndUpcoming(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.delete(this.path('deleteCurrentAndUpcoming', id), undefined, payload);
  }

  /** The occurrences after this one. */
  deleteAllUpcoming(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.delete(this.path('deleteAllUpcoming', id), undefined, payload);
  }

  deleteAll(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.delete(this.path('deleteAll', id), undefined, payload);
  }

  deleteRecurringInstance(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.post(this.path('deleteRecurringInstance', id), payload);
  }

  getCustomGroups(includeAll = false): Promise<CustomGroup[]> {
    return this.nest.get(this.path('customGroups'), includeAll ? { includeAll } : undefined);
  }

  createCustomGroup(group: { name: string; userIds: number[] }): Promise<unknown> {
    return this.nest.post(this.path('customGroups'), group);
  }

  deleteCustomGroup(groupId: Id): Promise<unknown> {
    return this.nest.delete(this.path('customGroups', groupId));
  }

  getCustomGroupUsers(groupId: Id): Promise<CustomGroupMember[]> {
    return this.nest.get(this.path('customGroups', groupId, 'users'));
  }

  renameCustomGroup(groupId: Id, change: { name: string }): Promise<unknown> {
    return this.nest.patch(this.path('customGroups', groupId), change);
  }

  addUsersToCustomGroup(groupId: Id, userIds: number[]): Promise<unknown> {
    return this.nest.post(this.path('customGroups', groupId, 'users'), { userIds });
  }

  /** The group then has exactly these members. */
  updateCustomGroupUsers(groupId: Id, group: { name: string; userIds: number[] }): Promise<unknown> {
    return this.nest.patch(this.path('customGroups', groupId, 'updateUsers'), group);
  }

  /** Everybody who may join a custom group. */
  orgUsers(): Promise<CustomGroupMember[]> {
    return this.nest.get(this.path('customGroups', 'orgUsers'));
  }

  getRecurringUserScores(id: Id, startTs: number, endTs: number): Promise<ScorePage<CompetitionUserScore>> {
    return this.nest.get(this.path(id, 'recurringScores/users'), { startTs, endTs });
  }

  getRecurringGroupScores(id: Id, startTs: number, endTs: number): Promise<ScorePage<CompetitionGroupScore>> {
    return this.nest.get(this.path(id, 'recurringScores/groups'), { startTs, endTs });
  }

  async getUngenderedUsers(): Promise<UngenderedUser[]> {
    const users = await this.nest.get<(Omit<UngenderedUser, 'yeargroup'> & { yeargroup?: string | null })[]>(
      this.path('ungenderedUsers'),
    );
    return users.map(({ yeargroup, ...user }) => ({
      ...user,
      yeargroup: yeargroup ? this.store.years.find((year) => year.db_val === yeargroup)?.value : null,
    }));
  }

  getOrgGroups(): Promise<CompetitionGroupCount[]> {
    return this.nest.get(`competitions/${this.store.org?.id}/orgGroups`);
  }

  /** The copy, where the service tells it. */
  duplicate(competition: Competition): Promise<CompetitionPayload | null> {
    return this.nest.post(this.path('duplicate'), sent(competition));
  }

  stats(id: Id, startTs: number, endTs: number): Promise<CompetitionStats> {
    return this.nest.get(this.path('stats', id), { startTs, endTs });
  }

  bulkUpdateNames(ids: number[], name: string): Promise<unknown> {
    return this.nest.post(this.path('bulkUpdateNames'), { ids, name });
  }

  rebuildCompetitionScores(ids: number[]): Promise<unknown> {
    return this.nest.post('competitions/admin/rebuildCompetitionScores', { ids });
  }

  private path(...segments: Id[]): string {
    return ['recurringCompetitions', this.store.org?.id, ...segments].join('/');
  }

  // No screen asks for what follows yet

  updateCompetition(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.patch(this.path(id), payload);
  }

  addUserToCustomGroup(groupId: Id, userId: Id): Promise<unknown> {
    return this.nest.post(this.path('customGroups', groupId, 'users', userId), {});
  }

  removeUserFromCustomGroup(groupId: Id, userId: Id): Promise<unknown> {
    return this.nest.delete(this.path('customGroups', groupId, 'users', userId));
  }

  getRecurringUserScoresCache(id: Id, startTs: number, endTs: number): Promise<ScorePage<CompetitionUserScore>> {
    return this.nest.get(this.path(id, 'recurringScores/users/cache'), { startTs, endTs });
  }

  getRecurringGroupScoresCache(id: Id, startTs: number, endTs: number): Promise<ScorePage<CompetitionGroupScore>> {
    return this.nest.get(this.path(id, 'recurringScores/groups/cache'), { startTs, endTs });
  }
}

const sent = ({ openResults: _open, ...competition }: Competition) => competition;

/** `battleType` 0 is a type of its own; only a missing one asks for all. */
function listQuery({ status, battleType }: CompetitionSearchFilter, page: number, fresh: boolean) {
  return { status, offset: page, ...(fresh ? { ts: Date.now() } : {}), battleType };
}
