import { inject, Service } from '@angular/core';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { ProductId } from '#app/core/state/codes';
import type { UserSettings } from '#app/core/state/user-settings';
import { FamilyStore } from '#app/core/storage/family.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import type {
  DayMinutes,
  FamilyAdultForm,
  FamilyMember,
  PracticeGoal,
  PracticeGoalResults,
  PracticeMonth,
} from './family-records';

/** The members of a family or of a tutor's account, and their daily practice. Every call rejects when it fails. */
@Service()
export class FamilyApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly dvApi = inject(DvApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly storage = inject(StorageService);
  private readonly familyStore = inject(FamilyStore);
  private readonly play2Store = inject(Play2Store);

  /** Loads the learners who use this product. */
  async children(orgId: number): Promise<FamilyMember[]> {
    const learners = await this.nest.get<FamilyMember[]>(`family/${orgId}/children`);
    return learners.filter(({ qlvo }) => qlvo);
  }

  adults(orgId: number): Promise<FamilyMember[]> {
    return this.nest.get(`family/${orgId}/parents`);
  }

  /**
   * Reads a member's practice goal or, with both further arguments, saves it; null where there is none. The copy on the
   * device follows, but a read doesn't replace a change there that is still to be sent. Where the service has no goal of
   * the signed-in user, this device's copy serves.
   */
  async practiceGoal(memberId: number, enabled?: boolean, minsPerDay?: number): Promise<PracticeGoal | null> {
    const settings = enabled == null || minsPerDay == null ? undefined : { enabled, mins_per_day: minsPerDay };
    const answer = await this.legacy<PracticeGoal | null>(settings ? 'set' : 'read', 'practiceGoal', {
      childId: memberId,
      settings,
    });
    const waiting = await this.familyStore.pendingUpdates(memberId, 'practiceSettings');
    const goal = answer ?? settings;
    if (goal && (settings || !waiting)) this.familyStore.setPracticeSettings(memberId, goal);
    if (settings && waiting) await this.familyStore.pendingUpdates(memberId, 'practiceSettings', false);

    if (answer || Number(memberId) !== Number(this.store.user?.id)) return answer;
    return settings ?? ((await this.play2Store.practiceSettings) as PracticeGoal | null);
  }

  /** @param month as a number, such as 202609 */
  async practiceGoalResults(memberId: number, month: number): Promise<PracticeGoalResults | null> {
    const payload = { childId: memberId, month };
    return (
      (await this.legacy<{ results?: PracticeGoalResults } | null>('read', 'practiceGoalResults', payload))?.results ??
      null
    );
  }

  /**
   * Saves a learner's minutes of one month.
   * @param month as a text, such as "202609"
   * @param keepPending counts the minutes as unsaved until the service has answered
   */
  async practiceGoalResultsSave(
    memberId: number,
    month: string,
    dayMinutes: DayMinutes,
    keepPending = true,
  ): Promise<void> {
    const entry: PracticeMonth = { childId: memberId, month, results: dayMinutes };
    if (keepPending) this.storePendingPracticeGoalResultsSave(entry);
    await this.legacy('set', 'practiceGoalResultsSave', entry);
    this.deletePendingPracticeGoalResultsSave(entry);
  }

  storePendingPracticeGoalResultsSave({ childId, month, results }: PracticeMonth): void {
    const pending = { ...this.store.pendingPracticeGoalResultsSave, [month]: results };
    this.store.pendingPracticeGoalResultsSave = pending;
    this.storage
      .setItem(`${childId}_practicegoalresultssave`, pending)
      .catch((failure) => console.warn('Practice minutes not kept on the device:', errorToText(failure)));
  }

  deletePendingPracticeGoalResultsSave({ month }: PracticeMonth): void {
    const { [month]: _sent, ...others } = this.store.pendingPracticeGoalResultsSave;
    this.store.pendingPracticeGoalResultsSave = others;
  }

  /**
   * Invites another adult. The caller tells the user of a failure: the adult may have been invited, and only the answer
   * lost.
   */
  async invite({ email, salutation, first_name, last_name }: FamilyAdultForm, orgId: number): Promise<void> {
    const adult = { email, salutation, firstName: first_name, lastName: last_name, qlvo: true, cogwick: false };
    await this.nest.post('once', `family2/${orgId}/teacher`, adult, undefined, { silent: true });
  }

  /** Makes the service send a learner's sign-in details to this address, once. */
  shareLogin(orgId: number, learnerId: number, email: string, product: ProductId = ProductId.Qlvo): Promise<void> {
    return this.dvApi.call('once', 'POST', `family2/${orgId}/student/${learnerId}/shareLogin`, {
      body: { email, product },
    });
  }

  private legacy<T = void>(effect: Effect, func: string, payload: object): Promise<T> {
    return this.qlvoApi.call(effect, 'Family', func, payload);
  }

  // No screen asks for what follows yet

  uninvite(userId: number, orgId: number): Promise<void> {
    return this.dvApi.call('remove', 'POST', `family/${orgId}/parent/uninvite/${userId}`, {
      legacy: { namespace: 'Family', func: 'uninvite', payload: { userIds: [userId], orgId } },
    });
  }

  /** Makes the service send a learner's sign-in details to the signed-in adult. */
  emailLoginDetails(orgId: number, userId: number, starredPassword: string): Promise<void> {
    return this.legacy('once', 'emailLoginDetails', { orgId, userId, starredPassword });
  }

  saveSettings(orgId: number, learnerId: number, settings: Partial<UserSettings>): Promise<void> {
    return this.dvApi.call('set', 'POST', `family2/${orgId}/student/${learnerId}/saveSettings`, { body: settings });
  }
}
