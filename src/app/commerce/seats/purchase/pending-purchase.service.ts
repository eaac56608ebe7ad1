import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { lock } from '#app/core/storage/tab-lock';
import { lookForMoney } from '#app/commerce/seats/payment/load-stripe';
import { PurchaseIntent, PurchaseStatus } from '#app/commerce/seats/seat-purchase-codes';
import { BegunPayments, UNPAID_LIFETIME_MS } from './begun-payments';
import { InterruptedOrder } from './interrupted-order';
import { afterProvider, afterService, isTaken, type PaymentProgress, type ProviderAnswer } from './payment-progress';
import type { PaymentResponse, PendingPurchaseRecord, PurchaseStatusResponse } from './seat-purchase-records';
import { never, SeatPurchaseState } from './seat-purchase-state';

const mostRequests = 60;
const pauseMs = 2000;
/** After this many milliseconds without an answer the service is asked again. */
const answerMs = 5000;
/** The provider charges a card within this many milliseconds after getting it, or not at all. */
const chargeMs = 10_000;

/** What the address says when the provider's own page leads back to ours. */
export interface WayBack {
  /** The provider's name for the payment, as in `PendingPurchaseRecord`. */
  reference?: string;
  answer: ProviderAnswer;
}

interface Known {
  record: PendingPurchaseRecord;
  status: PurchaseStatusResponse;
}

/**
 * Finds out what has become of a payment, even after a reload or in another tab. It keeps buyers from paying twice:
 * nobody is asked for money while another payment for the same purchase has brought it or may still do so.
 */
@Service()
export class PendingPurchaseService {
  private readonly begun = inject(BegunPayments);
  private readonly interrupted = inject(InterruptedOrder);
  private readonly nest = inject(NestService);
  private readonly state = inject(SeatPurchaseState);
  private readonly store = inject(AppStore);
  private latestPoll = {};
  /**
   * When the buyer was last in a checkout that doesn't say when it charges a card: milliseconds, or `Infinity` while in
   * there.
   */
  private lastInCheckout = 0;

  /** @param key says whose purchase it is: see `PendingPurchaseRecord.email` */
  async begin(key: string, { lookupToken, stripeClientSecret }: PaymentResponse): Promise<void> {
    const now = Date.now();
    const record: PendingPurchaseRecord = {
      email: key,
      service: this.state.serviceType(),
      lookupToken,
      createdAt: now,
      changedAt: now,
      progress: 'open',
      reference: stripeClientSecret?.split('_secret_')[0],
    };
    this.state.setPayment(record);
    this.state.setPaidBefore(false);
    await this.begun.keep(record);
  }

  /** The key of a purchase for an existing organisation, under which its payments are remembered. */
  keyOf(intent: PurchaseIntent, orgId: number | null): string {
    return `${intent === PurchaseIntent.ADD_SEATS ? 'seat-addition' : intent}-${orgId}`;
  }

  noteInCheckout(isInside: boolean): void {
    this.lastInCheckout = isInside ? Infinity : Math.min(this.lastInCheckout, Date.now());
  }

  /** @param reference the provider's name for the payment, in case it wasn't known before */
  async noteAnswer(answer: ProviderAnswer, reference?: string): Promise<void> {
    const record = this.state.payment();
    if (!record) return;
    await this.note({ ...record, reference: record.reference ?? reference }, afterProvider(record.progress, answer));
  }

  /** Notes that the buyer is finished with this purchase, so that it isn't shown again by itself. */
  async leave(record: PendingPurchaseRecord): Promise<void> {
    this.interrupted.drop(record);
    await this.begun.keep({ ...record, left: true });
  }

  /**
   * Call this last before a card goes to the provider.
   * @returns whether this page may charge the card; if not, it follows the payment that was found instead
   */
  async claim(): Promise<boolean> {
    const own = this.state.payment();
    return !own || !(await this.followFound(this.inTurn(own)));
  }

  /**
   * Looks for another payment for the same purchase that has brought the money or may still do so, and follows it.
   * @param own payment of this page, which isn't looked at: the provider charges it only once
   * @returns whether there is such a payment
   */
  async followOther(own?: PendingPurchaseRecord | null): Promise<boolean> {
    return this.followFound(this.findOther(own));
  }

  /** Takes up a purchase that was begun earlier in this kind of wizard and may have been paid. */
  checkAndResume(back?: WayBack): Promise<PurchaseStatusResponse | null> {
    const find = async () => {
      const records = await this.ownRecords();
      const named = records.findIndex(({ reference }) => !!reference && reference === back?.reference);
      if (back && named >= 0) {
        records[named] = await this.note(records[named], afterProvider(records[named].progress, back.answer));
      }
      // A finished sign-up counts as left once its page closes. Its buyer has an account by then, and on coming back is
      // shown it all the same.
      const isShown = ({ progress, changedAt, left, email }: PendingPurchaseRecord) =>
        (!left || email === this.store.user?.email) &&
        (progress !== 'done' || Date.now() - changedAt <= UNPAID_LIFETIME_MS);
      return this.findMoney(records.filter(isShown));
    };
    return this.follow(find());
  }

  /**
   * Asks how the purchase is going until the answer is final. If a question gets no answer, the next one follows. When
   * the purchase has been left or another poll has begun, this one stops, and its promise never settles.
   */
  async pollPurchaseStatus(onStatus?: (status: PurchaseStatusResponse) => void): Promise<PurchaseStatusResponse> {
    const lookupToken = this.state.paymentResponse()?.lookupToken;
    if (!lookupToken) throw new Error('No pending purchase to check');
    const poll = (this.latestPoll = {});
    const isOver = () => poll !== this.latestPoll || this.state.paymentResponse()?.lookupToken !== lookupToken;
    const tell = (status: PurchaseStatusResponse): PurchaseStatusResponse => {
      this.state.setPurchaseStatus(status);
      onStatus?.(status);
      return status;
    };

    this.state.setStatusPolling(true);
    const end = Date.now() + mostRequests * pauseMs;
    for (let request = 0; request < mostRequests && Date.now() < end; request++) {
      if (request > 0) await new Promise((resolve) => setTimeout(resolve, pauseMs));
      if (isOver()) return never();
      const status = await this.ask(lookupToken).catch(() => null);
      const record = this.state.payment();
      const isDeclined = await this.isDeclinedElsewhere(record);
      if (isOver()) return never();
      if (!status) continue;
      if (record) void this.learn(record, status);
      if (isDeclined && status.status === PurchaseStatus.PENDING) status.status = PurchaseStatus.FAILED;
      tell(status);
      if (!isFinal(status)) continue;
      this.state.setStatusPolling(false);
      return status;
    }
    this.state.setStatusPolling(false);
    return tell({ status: PurchaseStatus.FAILED, timedOut: true });
  }

  /**
   * Asks the service once more about the payment.
   * @returns true only if the service says that no money has come or is on its way
   */
  async isUnpaid(): Promise<boolean> {
    const record = this.state.payment();
    if (!record) return true;
    const status = await this.state.unlessReset(this.ask(record.lookupToken).catch(() => null));
    if (!status) return false;
    const heard = await this.heardByProvider(record, status).catch(() => null);
    if (!heard) return false;
    const now = await this.learn(heard, status);
    if (now && now.progress !== 'open' && now.progress !== 'sent') return false;
    if (now) await this.note(now, 'open');
    return true;
  }

  /**
   * Whether a payment is for what this wizard sells and by its buyer. Until new buyers have given their address, any
   * sign-up counts as theirs.
   */
  isOwn(record: PendingPurchaseRecord): boolean {
    return this.own()(record);
  }

  /**
   * The test behind `isOwn`. It keeps the wizard of this moment in mind, even if another one opens while records are
   * loading.
   */
  private own(): (record: PendingPurchaseRecord) => boolean {
    const [intent, serviceType] = [this.state.intent(), this.state.serviceType()];
    const buyer = this.state.formData().accountDetails?.email?.toLowerCase();
    const orgId = this.state.renewalOrgId();
    const keys: (string | undefined)[] = [this.keyOf(intent, orgId)];
    if (intent === PurchaseIntent.ADD_PRODUCT) {
      // Once the old plan has ended, its next year is sold here, though a renewal may still be under way. And somebody
      // who has just signed up has an account on coming back, but the payment is remembered under the e-mail address.
      keys.push(this.keyOf(PurchaseIntent.RENEWAL, orgId), this.store.user?.email);
    }
    return ({ email, service }) => {
      if (service && service !== serviceType) return false;
      if (intent !== PurchaseIntent.SIGNUP) return keys.includes(email);
      return buyer ? email.toLowerCase() === buyer : email.includes('@');
    };
  }

  private async ownRecords(): Promise<PendingPurchaseRecord[]> {
    const isOwn = this.own();
    return (await this.begun.all()).filter(isOwn);
  }

  /** Looks for another payment and marks this one as sent. A lock makes tabs do so one after the other. */
  private async inTurn(own: PendingPurchaseRecord): Promise<Known | undefined> {
    const unlock = await lock(`seat purchase ${own.email}`, 2 * answerMs);
    try {
      const other = await this.findOther(own);
      if (!other && own.progress === 'open') await this.note(own, 'sent');
      return other;
    } finally {
      unlock?.();
    }
  }

  private async findOther(own?: PendingPurchaseRecord | null): Promise<Known | undefined> {
    const { loadedAt } = this.state;
    const records = await this.ownRecords();
    return this.findMoney(
      records.filter(
        ({ lookupToken, progress, changedAt }) =>
          lookupToken !== own?.lookupToken && (progress !== 'done' || changedAt > loadedAt),
      ),
    );
  }

  /**
   * Asks the service about all these payments.
   * @returns the newest that has brought the money or may still do so
   */
  private async findMoney(records: readonly PendingPurchaseRecord[]): Promise<Known | undefined> {
    const answers = await Promise.all(records.map((record) => this.standingOf(record)));
    return answers.find((known) => !!known && known.record.progress !== 'open') ?? undefined;
  }

  private async followFound(search: Promise<Known | undefined>): Promise<boolean> {
    const isFound = !!(await this.follow(search));
    if (isFound) this.state.setPaidBefore(true);
    return isFound;
  }

  private async follow(search: Promise<Known | undefined>): Promise<PurchaseStatusResponse | null> {
    const found = await this.state.unlessReset(search);
    if (!found) return null;
    const { record, status } = found;
    this.state.setPayment(record);
    this.state.setPaymentResponse({ lookupToken: record.lookupToken });
    this.state.setPurchaseStatus(status);
    if (this.state.intent() === PurchaseIntent.SIGNUP) this.state.updateFormData({ email: record.email });
    return status;
  }

  /** How a payment stands; null if it is over without any money. */
  private async standingOf(record: PendingPurchaseRecord): Promise<Known | null> {
    const unanswered: PurchaseStatusResponse = { status: PurchaseStatus.PENDING };
    try {
      let status = await this.ask(record.lookupToken);
      while (status.status === PurchaseStatus.PENDING && record.progress === 'open' && this.mayBeCharging()) {
        await new Promise((resolve) => setTimeout(resolve, pauseMs));
        status = await this.ask(record.lookupToken);
      }
      const now = await this.learn(await this.heardByProvider(record, status), status);
      return now && { record: now, status };
    } catch (failure) {
      const isUnknown = failure instanceof HttpErrorResponse && failure.status === 404;
      if (!isUnknown) return { record, status: unanswered };
      await this.begun.forget(record);
      return null;
    }
  }

  /**
   * Asks the provider itself, if this tab has given the card: the service may hear of the money later. Rejects without
   * an answer, because then nobody knows whether the money was taken.
   */
  private async heardByProvider(
    record: PendingPurchaseRecord,
    { status }: PurchaseStatusResponse,
  ): Promise<PendingPurchaseRecord> {
    const order = this.interrupted.get();
    const isAsked = status === PurchaseStatus.PENDING && order?.record.lookupToken === record.lookupToken;
    if (!isAsked || !order.session) return record;
    const answer = await withTimeout(lookForMoney(order.session), 'The card provider', answerMs);
    return answer ? this.note(record, afterProvider(record.progress, answer)) : record;
  }

  /**
   * Notes what the service says of a payment.
   * @returns the updated record; null if the payment is over without any money
   */
  private async learn(
    record: PendingPurchaseRecord,
    { status }: PurchaseStatusResponse,
  ): Promise<PendingPurchaseRecord | null> {
    const progress = afterService(record.progress, status);
    const isUnpaid = status === PurchaseStatus.PENDING && progress === 'sent';
    const isTooLate = isUnpaid && Date.now() - record.changedAt > UNPAID_LIFETIME_MS;
    if (isUnpaid && hasComeBack(record)) return this.note(record, 'open');
    if (progress && !isTooLate) return this.note(record, progress);
    if (this.isFollowed(record)) this.state.setPayment(null);
    this.interrupted.endSession(record);
    await this.begun.forget(record);
    return null;
  }

  /** Notes how far a payment has come. This page knows it at once, other tabs when the promise resolves. */
  private async note(record: PendingPurchaseRecord, progress: PaymentProgress): Promise<PendingPurchaseRecord> {
    if (isTaken(progress)) this.interrupted.drop(record);
    if (progress === record.progress) return record;
    const next = { ...record, progress, changedAt: Date.now() };
    if (this.isFollowed(record)) this.state.setPayment(next);
    await this.begun.keep(next);
    return next;
  }

  /** Whether the card was declined in another tab, which then knows more than this one. */
  private async isDeclinedElsewhere(record: PendingPurchaseRecord | null): Promise<boolean> {
    if (record?.progress !== 'sent') return false;
    const known = (await this.begun.all()).find(({ lookupToken }) => lookupToken === record.lookupToken);
    return known?.progress === 'open';
  }

  private isFollowed({ lookupToken }: PendingPurchaseRecord): boolean {
    return this.state.payment()?.lookupToken === lookupToken;
  }

  private mayBeCharging(): boolean {
    return Date.now() - this.lastInCheckout < chargeMs;
  }

  private ask(lookupToken: string): Promise<PurchaseStatusResponse> {
    const path = `seat-purchase/status/${this.nest.sanitizeUrlSegment(lookupToken)}`;
    return this.nest.get(path, undefined, answerMs);
  }
}

/** Whether the service's word is its last. A status after which the client gave up asking isn't. */
const isFinal = ({ status, timedOut }: PurchaseStatusResponse): boolean =>
  !timedOut && (status === PurchaseStatus.READY || status === PurchaseStatus.FAILED);

/** The older word for it, of `performance.navigation`. */
const BACK_FORWARD = 2;

/** Whether the browser's Back button has led here from the bank's page, so that nothing is being charged any more. */
function hasComeBack({ changedAt }: PendingPurchaseRecord): boolean {
  const [arrival] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  // Safari 14 tells it in the older way alone.
  const isBack = arrival ? arrival.type === 'back_forward' : performance.navigation?.type === BACK_FORWARD;
  return isBack && changedAt < performance.timeOrigin;
}
