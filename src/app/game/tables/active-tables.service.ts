import { inject, Service } from '@angular/core';
import { isUnjudged } from '#app/core/net/clients/answer-of';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { holdPage } from '#app/kit/state/hold-page';

/**
 * Saves the tables that a learner practises. A change in a family or with a tutor waits on the device when there is no
 * connection.
 */
@Service()
export class ActiveTablesService {
  private readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly familyStore = inject(FamilyStore);
  private readonly play2Store = inject(Play2Store);
  private last: Promise<unknown> = Promise.resolve();
  /**
   * The latest choice for each learner, by the learner's id. `at` is when it was saved, in milliseconds, and endless
   * until then.
   */
  private readonly chosen = new Map<number, { tables: number[]; at: number }>();

  /**
   * Gives whether these tables were saved; they aren't when newer ones for the same learner have been chosen meanwhile.
   * Fails when the service refuses them, and in a school also without a connection.
   */
  async save(tables: number[], learnerId: number): Promise<boolean> {
    const id = Number(learnerId);
    const choice = { tables, at: Infinity };
    this.chosen.set(id, choice);
    const isLatest = () => this.chosen.get(id) === choice;
    try {
      return await holdPage(() =>
        this.inTurn(async () => {
          if (!isLatest()) return false;
          await this.send(tables, learnerId);
          choice.at = Date.now();
          return true;
        }),
      );
    } catch (failure) {
      if (!isLatest()) return false;
      this.chosen.delete(id);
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

  private async send(tables: number[], learnerId: number): Promise<void> {
    const canWait = this.store.isFamily || this.store.isTutor;
    try {
      await this.userApi.sendTables(tables, learnerId);
    } catch (failure) {
      if (!canWait || !isUnjudged(failure)) throw failure;
      return this.keep(tables, learnerId, true);
    }
    if (canWait) await this.keep(tables, learnerId, false);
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
