import { inject, Service } from '@angular/core';
import { isUnreachable } from '#app/core/net/clients/answer-of';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { Play2Store } from '#app/core/storage/play2.store';

/** Saves the tables that a learner practises. In a family or with a tutor, a change without a connection waits on the device. */
@Service()
export class ActiveTablesService {
  private readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly familyStore = inject(FamilyStore);
  private readonly play2Store = inject(Play2Store);
  private last: Promise<unknown> = Promise.resolve();
  /** The newest choice for each learner, with its time in milliseconds. */
  private readonly chosen = new Map<number, { tables: number[]; at: number }>();

  /** Rejects when the service refuses. */
  save(tables: number[], learnerId: number): Promise<void> {
    this.chosen.set(Number(learnerId), { tables, at: Date.now() });
    const canWait = this.store.isFamily || this.store.isTutor;
    return this.inTurn(async () => {
      if (!canWait) return void (await this.userApi.setTables(tables, learnerId));
      try {
        await this.userApi.sendTables(tables, learnerId);
      } catch (failure) {
        if (!isUnreachable(failure)) throw failure;
        return this.keep(tables, learnerId, true);
      }
      await this.keep(tables, learnerId, false);
    });
  }

  /** What was chosen for the learner from that time on: a list that was asked for then may not know it. */
  chosenSince(time: number, learnerId: number): number[] | null {
    const choice = this.chosen.get(Number(learnerId));
    return choice && choice.at >= time ? choice.tables : null;
  }

  /** Sends the member's change that waits, and gives it; none when nothing waits. After a failure it waits on. */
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

  private async keep(activeTables: number[], memberId: number, isWaiting: boolean): Promise<void> {
    this.play2Store.setUserActiveTables(activeTables, memberId);
    const member = await this.familyStore.user(memberId);
    if (member) await this.familyStore.user(memberId, { ...member, activeTables });
    await this.familyStore.pendingUpdates(memberId, 'setTables', isWaiting);
  }

  /** The service gets one list after the other, so that the newest is there in the end. */
  private inTurn<T>(send: () => Promise<T>): Promise<T> {
    const result = this.last.then(send);
    this.last = result.catch(() => undefined);
    return result;
  }
}
