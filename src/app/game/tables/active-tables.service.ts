import { inject, Service } from '@angular/core';
import { isUnreachable } from '#app/core/net/clients/answer-of';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { holdPage } from '#app/kit/state/hold-page';
import { hasSameContent } from '#app/kit/state/same-content';

/**
 * Saves the tables that a learner practises. A change in a family or with a tutor waits on the device when there is no
 * connection.
 */
@Service()
export class ActiveTablesService {
  private readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly familyApi = inject(FamilyApi);
  private readonly familyStore = inject(FamilyStore);
  private readonly play2Store = inject(Play2Store);
  private last: Promise<unknown> = Promise.resolve();
  /**
   * The latest choice for each learner, by the learner's id. `at` is when it was saved, in milliseconds, and endless
   * until then.
   */
  private readonly chosen = new Map<number, { tables: number[]; at: number }>();

  /**
   * Fails when the service refuses the tables, and in a school also without a connection.
   * @param tables as the user sees them
   * @param make sends what to save, once it is told which tables the service has by then; null if that isn't known
   */
  async save(
    tables: number[],
    learnerId: number,
    make: (latest: number[] | null, send: (tables: number[]) => Promise<void>) => Promise<void> = (_latest, send) =>
      send(tables),
  ): Promise<void> {
    const id = Number(learnerId);
    const choice = { tables, at: Infinity };
    this.chosen.set(id, choice);
    const isShared = this.store.isFamily || this.store.isTutor;
    try {
      const save = async () =>
        make(isShared ? await this.latest(id) : null, async (made) => {
          await this.send(made, learnerId, isShared);
          if (!hasSameContent(made, tables)) choice.tables = made;
        });
      await holdPage(() => this.inTurn(save));
      choice.at = Date.now();
    } catch (failure) {
      if (this.chosen.get(id) === choice) this.chosen.delete(id);
      throw failure;
    }
  }

  /** What has been chosen for the learner since that time. A list that was requested then may not contain it yet. */
  chosenSince(time: number, learnerId: number): number[] | null {
    const choice = this.chosen.get(Number(learnerId));
    return choice && choice.at >= time ? choice.tables : null;
  }

  /**
   * Sends the change that waits for this learner, and gives its tables; null when none waits. After a failure it goes
   * on waiting.
   */
  sendWaiting(memberId: number): Promise<number[] | null> {
    return this.inTurn(async () => {
      const tables = await this.waiting(memberId);
      if (!tables) return null;
      await this.userApi.sendTables(tables, memberId);
      await this.keep(tables, memberId, false);
      return tables;
    });
  }

  async waiting(memberId: number): Promise<number[] | null> {
    const isFlagged = await this.familyStore.pendingUpdates(memberId, 'setTables');
    return isFlagged ? this.play2Store.getUserActiveTables(memberId) : null;
  }

  private async send(tables: number[], learnerId: number, canWait: boolean): Promise<void> {
    try {
      await this.userApi.sendTables(tables, learnerId);
    } catch (failure) {
      if (!canWait || !isUnreachable(failure)) throw failure;
      return this.keep(tables, learnerId, true);
    }
    if (canWait) await this.keep(tables, learnerId, false);
  }

  /**
   * The tables that the service has for a member of this family or tutor's account, where another device may have
   * changed them. Null when they can't be read, which only adults may, or when a newer change still waits on this device.
   */
  private async latest(memberId: number): Promise<number[] | null> {
    const { isManager, offline, org } = this.store;
    if (!isManager || offline || !org || (await this.waiting(memberId))) return null;
    const lists = [this.familyApi.children(org.id), this.familyApi.adults(org.id)];
    const members = await Promise.all(lists).catch(() => []);
    return members.flat().find(({ id }) => Number(id) === memberId)?.activeTables ?? null;
  }

  private async keep(activeTables: number[], memberId: number, isWaiting: boolean): Promise<void> {
    this.play2Store.setUserActiveTables(activeTables, memberId);
    const member = await this.familyStore.user(memberId);
    if (member) await this.familyStore.user(memberId, { ...member, activeTables });
    await this.familyStore.pendingUpdates(memberId, 'setTables', isWaiting);
  }

  /** Sends one list after the other, so that the service ends up with the latest one. */
  private inTurn<T>(send: () => Promise<T>): Promise<T> {
    const result = this.last.then(send);
    this.last = result.catch(() => undefined);
    return result;
  }
}
