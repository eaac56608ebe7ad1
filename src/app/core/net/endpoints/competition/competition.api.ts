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

/** Battles between the groups of one school. Times are in milliseconds. Every call rejects when it fails. */
@Service()
export class CompetitionApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);

  getCompetition(id: Id): Promise<Competition> {
    return this.nest.get(this.path(id));
  }

  /**
   * Gives a battle from a list as it is now. Colleagues may have changed it meanwhile, and a change sends the whole
   * record.
   */
  async latest(listed: Competition): Promise<Competition> {
    const present = await this.getCompetition(listed.id);
    // Where the battles of a series share their id, the answer is about the first of them. A battle that was moved, with
    // its series or out of it, is still the same.
    const isFirst = ({ startTs, parentStartTs }: Competition) => startTs === (parentStartTs ?? startTs);
    const isAnother =
      listed.recurringPeriod &&
      present.recurringPeriod &&
      present.startTs !== listed.startTs &&
      isFirst(present) &&
      listed.startTs !== listed.parentStartTs;
    return isAnother ? listed : { ...listed, ...present };
  }

  createCompetition(payload: CompetitionPayload): Promise<Competition> {
    return this.nest.post('once', this.path(), payload);
  }

  updateAllRecurring(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.patch('set', this.path('updateAllRecurring', id), payload);
  }

  updateRecurringInstance(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.patch('set', this.path('updateRecurringInstance', id), payload);
  }

  /** Replaces an occurrence by another one with new dates. */
  replaceRecurringInstance(
    id: Id,
    change: { newCompetition: CompetitionPayload; deletedCompetition: CompetitionPayload },
  ): Promise<unknown> {
    return this.nest.post('once', this.path('replaceRecurringInstance', id), change);
  }

  /** @param id for a recurring battle, the id of the battle itself and not of an occurrence */
  updateCompetitionInfo(id: Id, competition: Competition): Promise<unknown> {
    return this.nest.patch('set', this.path('updateInfo', id), sent(competition));
  }

  updateRecurringCompetitionInstanceInfo(id: Id, competition: Competition): Promise<unknown> {
    return this.nest.patch('set', this.path('updateRecurringInstanceInfo', id), sent(competition));
  }

  /**
   * Loads a page of the teacher's list of battles.
   * @param page counted from 0
   * @param fresh avoids every cache
   */
  search(filter: CompetitionSearchFilter, page = 0, fresh = false): Promise<CompetitionSearchResult> {
    const { autoScrollBattleId } = filter;
    return this.nest.get(this.path('search'), {
      ...listQuery(filter, page, fresh),
      ...(autoScrollBattleId ? { autoScrollBattleId } : {}),
    });
  }

  /** Loads a page of the signed-in player's list of battles; the arguments are those of {@link search}. */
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
    return this.nest.delete('remove', this.path(id));
  }

  /** Deletes this occurrence and all later ones. */
  deleteCurrentAndUpcoming(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.delete('remove', this.path('deleteCurrentAndUpcoming', id), undefined, payload);
  }

  /** Deletes all occurrences after this one. */
  deleteAllUpcoming(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.delete('remove', this.path('deleteAllUpcoming', id), undefined, payload);
  }

  deleteAll(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.delete('remove', this.path('deleteAll', id), undefined, payload);
  }

  deleteRecurringInstance(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.post('remove', this.path('deleteRecurringInstance', id), payload);
  }

  getCustomGroups(includeAll = false): Promise<CustomGroup[]> {
    return this.nest.get(this.path('customGroups'), includeAll ? { includeAll } : undefined);
  }

  createCustomGroup(group: { name: string; userIds: number[] }): Promise<unknown> {
    return this.nest.post('once', this.path('customGroups'), group);
  }

  deleteCustomGroup(groupId: Id): Promise<unknown> {
    return this.nest.delete('remove', this.path('customGroups', groupId));
  }

  getCustomGroupUsers(groupId: Id): Promise<CustomGroupMember[]> {
    return this.nest.get(this.path('customGroups', groupId, 'users'));
  }

  renameCustomGroup(groupId: Id, change: { name: string }): Promise<unknown> {
    return this.nest.patch('set', this.path('customGroups', groupId), change);
  }

  addUsersToCustomGroup(groupId: Id, userIds: number[]): Promise<unknown> {
    return this.nest.post('set', this.path('customGroups', groupId, 'users'), { userIds });
  }

  /** Replaces all members of the group by these. */
  updateCustomGroupUsers(groupId: Id, group: { name: string; userIds: number[] }): Promise<unknown> {
    return this.nest.patch('set', this.path('customGroups', groupId, 'updateUsers'), group);
  }

  /** Loads everybody who may join a custom group. */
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
      firstName: user.firstName ?? '',
      lastName: user.lastName ?? '',
      yeargroup: yeargroup ? this.store.years.find((year) => year.db_val === yeargroup)?.value : null,
    }));
  }

  getOrgGroups(): Promise<CompetitionGroupCount[]> {
    return this.nest.get(`competitions/${this.store.org?.id}/orgGroups`);
  }

  /** Copies a battle. Gives the copy, or null where the service doesn't return it. */
  duplicate(competition: Competition): Promise<CompetitionPayload | null> {
    return this.nest.post('once', this.path('duplicate'), sent(competition));
  }

  stats(id: Id, startTs: number, endTs: number): Promise<CompetitionStats> {
    return this.nest.get(this.path('stats', id), { startTs, endTs });
  }

  bulkUpdateNames(ids: number[], name: string): Promise<unknown> {
    return this.nest.post('set', this.path('bulkUpdateNames'), { ids, name }, undefined, { silent: true });
  }

  rebuildCompetitionScores(ids: number[]): Promise<unknown> {
    return this.nest.post('once', 'competitions/admin/rebuildCompetitionScores', { ids }, undefined, { silent: true });
  }

  private path(...segments: Id[]): string {
    return ['recurringCompetitions', this.store.org?.id, ...segments].join('/');
  }

  // No screen asks for what follows yet

  updateCompetition(id: Id, payload: CompetitionPayload): Promise<unknown> {
    return this.nest.patch('set', this.path(id), payload);
  }

  addUserToCustomGroup(groupId: Id, userId: Id): Promise<unknown> {
    return this.nest.post('set', this.path('customGroups', groupId, 'users', userId), {});
  }

  removeUserFromCustomGroup(groupId: Id, userId: Id): Promise<unknown> {
    return this.nest.delete('remove', this.path('customGroups', groupId, 'users', userId));
  }

  getRecurringUserScoresCache(id: Id, startTs: number, endTs: number): Promise<ScorePage<CompetitionUserScore>> {
    return this.nest.get(this.path(id, 'recurringScores/users/cache'), { startTs, endTs });
  }

  getRecurringGroupScoresCache(id: Id, startTs: number, endTs: number): Promise<ScorePage<CompetitionGroupScore>> {
    return this.nest.get(this.path(id, 'recurringScores/groups/cache'), { startTs, endTs });
  }
}

const sent = ({ openResults: _open, ...competition }: Competition) => competition;

/** Makes the query of a list. Only a missing `battleType` asks for all types, because 0 is a type of its own. */
function listQuery({ status, battleType }: CompetitionSearchFilter, page: number, fresh: boolean) {
  return { status, offset: page, ...(fresh ? { ts: Date.now() } : {}), battleType };
}
