import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { DateFactory } from '#app/core/display/date-factory';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { asText } from '#app/core/display/wording';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { isRefusal } from '#app/core/net/clients/server-text';
import { AppStore } from '#app/core/state/app.store';
import { PAID_RENEWAL_KEY } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { expiryFormat } from '#app/commerce/family/basket/legacy-basket';
import { PurchaseService } from '#app/commerce/family/basket/purchase.service';
import { holdPage } from '#app/kit/state/hold-page';
import { requestFailure, renewalFailure } from '#app/commerce/family/payment/process-error';
import type { PurchaseForm } from '#app/commerce/family/plan/family-plan';
import { PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import { billingPathFor } from '#app/commerce/seats/seat-purchase-redirects';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';

interface Renewal {
  /** The filled-in form; its `StripeTokenV2` names the payment. */
  form: { StripeTokenV2?: string; Purchase?: unknown };
  /** The plan's last day before the renewal; missing if nobody could tell. Once it differs, the plan is renewed. */
  lastDay?: string | null;
}

export const renewalDays = 365;

/** The last day of a plan that is renewed today: a year after the present one ends, so that no paid day is lost. */
export function renewedUntil(expiryDate?: string | null): string {
  const now = DateFactory.atService();
  const expiry = expiryDate ? DateFactory.new(expiryDate, expiryFormat) : now;
  return (now.isAfter(expiry) ? now : expiry).add(renewalDays, 'day').format(expiryFormat);
}

/** Renews a plan once it is paid for. */
@Service()
export class RenewalService {
  private readonly api = inject(FamilySubscriptionApi);
  private readonly message = inject(MessageService);
  private readonly plans = inject(PurchaseService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /** Address that the card provider calls once the card is charged. */
  readonly endpointAfterPayment = `${inject(AppInfoService).config.qlvoAPI}/apiV3/a/e/Subscription/f/extendFamily`;

  /** The plan's last day, as soon as the form has found it. */
  private lastDayBefore?: string | null;

  get billingPath(): string {
    return billingPathFor(this.store.isTutor ? PurchaseOrgType.TUTOR : PurchaseOrgType.FAMILY);
  }

  /**
   * Notes the plan's last day while the form opens, so that after the payment nothing keeps the order waiting. A renewal
   * that is paid for and never reached the service, because the session was over, goes out now. Rejects if it must wait
   * further: the form would have it paid for twice.
   */
  async begin(orgId?: number): Promise<void> {
    this.lastDayBefore = undefined;
    this.lastDay(orgId).then(
      (lastDay) => (this.lastDayBefore = lastDay),
      () => undefined,
    );
    const key = PAID_RENEWAL_KEY + orgId;
    const paid = await this.storage.getJson<Renewal>(key).catch(() => null);
    if (!paid) return;
    await this.send(paid);
    if (await this.storage.getItem(key)) throw new Error('The service has not taken the renewal that is paid for');
  }

  /** Renews the plan and leads to the billing page. If that fails, it tells the user why and gives the same text. */
  renew(form: PurchaseForm): Promise<string> {
    return this.send({ form: form.getRawValue(), lastDay: this.lastDayBefore });
  }

  private async send(renewal: Renewal): Promise<string> {
    const { id } = this.store.org!;
    const { form, lastDay } = renewal;
    const key = PAID_RENEWAL_KEY + id;
    if (form.StripeTokenV2) void this.storage.storeJsonAtOnce(key, renewal).catch(() => undefined);
    /** Finds out whether the plan is renewed, although the order failed or its answer was lost. */
    const find = async (): Promise<{ success: boolean; errors?: unknown } | undefined> => {
      if (lastDay === undefined) throw new Error('Nobody knows when the plan ended before');
      return (await this.lastDay(id)) === lastDay ? undefined : { success: true };
    };
    const extend = async () => {
      const reply = await this.api.extendFamily(id, form);
      // The card provider tells the service of the payment too. If it was quicker, this order is refused, as a payment
      // counts only once, but the plan is renewed.
      return reply.success ? reply : ((await find().catch(() => undefined)) ?? reply);
    };
    const order = async () => {
      const reply = await despiteLostAnswer(extend, find).catch(async (failure: { status?: unknown }) => {
        // Whoever isn't signed in any more can order after the next sign-in.
        if (isRefusal(failure) && failure.status !== 401) return { success: false, errors: requestFailure(failure) };
        // If the service goes on failing, support renews the plan by hand, which the plan's last day tells.
        const found = await find().catch(() => undefined);
        if (!found) throw failure;
        return found;
      });
      await this.storage.removeItem(key).catch(() => undefined);
      return reply;
    };
    const reply = await holdPage(order).catch((error: unknown) => {
      console.warn('A plan was not renewed:', errorToText(error));
      return { success: false, errors: requestFailure(error) };
    });
    if (reply.success) {
      const thanks = this.message.notification({
        titleIcon: 'notifications',
        title: { key: 'registrationPayment.renewed.title' },
        message: { key: 'registrationPayment.renewed.text' },
      });
      const page = this.router.url;
      await firstValueFrom(thanks.afterClosed());
      if (this.router.url === page) await this.router.navigateByUrl(this.billingPath);
      return '';
    }
    const reason = renewalFailure(reply.errors as Parameters<typeof renewalFailure>[0]);
    this.message.alert({
      title: { key: 'seatPurchase.steps.payment.errorTitle' },
      message: typeof reason === 'string' ? escapeMarkup(reason) : reason,
    });
    return asText(this.translate, reason);
  }

  private async lastDay(orgId?: number): Promise<string | null> {
    return (await this.plans.getFamilySubscription(orgId))?.expiry_date ?? null;
  }
}
