import { Location, NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, inject, linkedSignal, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { ActivatedRoute, type ParamMap, Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { DvCookieNotificationComponent } from '#app/kit/cookies/dv-cookie-notification.component';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { CogwickToolbarComponent } from '#app/kit/frames/cogwick-toolbar.component';
import { routePaths } from '#app/shell/routes/route-paths';
import { SPLASH_BACKDROP_ACTIVE } from '#app/shell/splash/splash-backdrop-active';
import { notSoldTo } from '#app/commerce/subscriptions/form/school/refusals';
import { SentOrdersService } from '#app/commerce/subscriptions/form/submit/sent-orders.service';
import { trialOnly } from '#app/commerce/subscriptions/model/form-rules';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { type FormStart, FormStartService } from './form-start.service';
import { type FormSections, openedAt } from './form-state';
import { StoredFormService } from './stored-form.service';
import { SubscriptionStepsComponent } from './subscription-steps.component';
import { initIntercom } from './visitor-chat';

/** Tells this logout from others, as its reason "not_student" does, which stands for all who aren't managers. */
const notManagerCode = 47;
/** State of a navigation by this page. It tells a later reload that the card checkout hasn't led here. */
const byItself = { byItself: true };

/** The page on which a school buys or asks for a trial. It finds out with what the form begins, and shows the steps. */
@Component({
  selector: 'qlv-subscription',
  imports: [
    CogwickToolbarComponent,
    DvCookieNotificationComponent,
    Loaded,
    MatButton,
    MatIcon,
    NgTemplateOutlet,
    RouterLink,
    SubscriptionStepsComponent,
    TranslatePipe,
  ],
  templateUrl: './subscription.component.html',
  styleUrl: './subscription.component.scss',
  host: { '[class.on-paper]': '!store.org && !hasBackdrop?.()', '[class.on-backdrop]': 'hasBackdrop?.()' },
})
export class SubscriptionComponent {
  protected readonly store = inject(AppStore);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly starts = inject(FormStartService);
  private readonly stored = inject(StoredFormService);
  private readonly orders = inject(SentOrdersService);
  private readonly message = inject(MessageService);
  private readonly logoutService = inject(LogoutService);
  private readonly isPhoneApp = inject(AppInfoService).appType === 'mobileApp';

  protected readonly hasBackdrop = inject(SPLASH_BACKDROP_ACTIVE, { optional: true });
  protected readonly theme = this.store.appInfo.build.service === 'cogwick' ? 'cogwick' : 'qlvo';
  protected readonly overview = routePaths.teacher.manage.subscriptionsOverview;
  protected readonly query = this.route.snapshot.queryParamMap;
  protected readonly params = toSignal(this.route.paramMap, { requireSync: true });
  /**
   * Set if the form is to begin anew at this address, with the answers in `kept`; without any it asks for the country
   * again.
   */
  protected readonly anew = linkedSignal<ParamMap, { kept: FormSections | null } | null>({
    source: this.params,
    computation: () => null,
  });

  /** What the form begins with; null while the page is being left. */
  protected readonly start = resource({
    params: () => ({ params: this.params(), anew: this.anew() }),
    loader: ({ params: { params, anew }, abortSignal }) => this.init(params, anew, abortSignal),
  });

  protected readonly clearForm = action(async () => {
    await Promise.all([this.stored.clear(), this.orders.forget(({ placed }) => !!placed)]);
    if (this.params().get('type') !== 'success') this.anew.set({ kept: null });
    else {
      const { unsure, sections } = (this.start.hasValue() && this.start.value()) || {};
      const isTrial = trialOnly(sections?.products.productSelection);
      // An order that may be a colleague's must go as well, or the form would lead back to the news of it.
      await this.turnTo(unsure ? 'cancelled' : isTrial ? 'trial' : 'purchase');
    }
  });

  constructor() {
    const reports = inject(ErrorReportService);
    const subscriptions = inject(SubscriptionService);
    reports.setEnabled(true);
    inject(DestroyRef).onDestroy(() => {
      reports.setEnabled(false);
      this.stored.forgetInTab();
      // If a request for bolt-ons stayed, it would hide the plans in every later form.
      subscriptions.requestedProducts = null;
    });
    void this.stored.saveVia(this.query.get('via'));
    initIntercom();
  }

  protected goHome(replaceUrl = false): Promise<boolean> {
    const forVisitors = this.isPhoneApp ? routePaths.home : '/register';
    return this.router.navigateByUrl(this.store.org?.id ? this.overview : forVisitors, { replaceUrl });
  }

  protected lookAgain(): void {
    this.start.reload();
  }

  /**
   * @param type what to show: a type of form, "success" for the placed order, or "cancelled" for the form after an
   * unpaid order
   */
  protected turnTo(type: string): Promise<boolean> {
    return this.router.navigate([type], { relativeTo: this.route.parent, replaceUrl: true, state: byItself });
  }

  private async init(
    params: ParamMap,
    anew: { kept: FormSections | null } | null,
    dropped: AbortSignal,
  ): Promise<FormStart | null> {
    await firstValueFrom(this.store.appReady$.pipe(filter(Boolean)));
    if (dropped.aborted || (await this.turnAway())) return null;
    this.store.fullHeight = false;

    const type = params.get('type');
    if (type === 'success') {
      const { byItself: isUnasked } = (this.location.getState() ?? {}) as Partial<typeof byItself>;
      const ordered = await this.starts.initCompletedForm(!isUnasked);
      if (!ordered && !dropped.aborted) await this.goHome(true);
      return ordered;
    }
    if (type === 'cancelled') {
      await this.orders.forget(({ form, placed }) => form.payment?.type === 'card' && !placed);
      await this.turnTo('purchase');
      return null;
    }
    if (!anew && (await this.starts.hasNews())) {
      if (!dropped.aborted) await this.turnTo('success');
      return null;
    }

    const signedInId = this.store.org?.id;
    const orgId = anew && !anew.kept ? undefined : parseInt(params.get('orgid') ?? '', 10);
    // "cf" asks for a cleared form.
    if (orgId && this.route.snapshot.queryParamMap.has('cf')) {
      await this.stored.clear();
      await this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
    }
    const kept = anew ? anew.kept : await this.stored.loadFormFromStorage();
    const start = await (signedInId ? this.starts.loggedInOrg(kept, signedInId) : this.starts.visitor(kept, orgId));
    if (start.refused && !dropped.aborted) {
      this.message.warn({ ...notSoldTo(start.refused), styling: { 'min-width': '200px', 'max-width': '300px' } });
    }
    const link = { type, mcode: this.query.get('mcode') };
    return { ...start, sections: openedAt(link, start.sections) };
  }

  /** Leads away users of the phone app, and signs out whoever isn't a manager: this page sells to neither. */
  private async turnAway(): Promise<boolean> {
    if (this.isPhoneApp) {
      await this.router.navigateByUrl('/register/family', { replaceUrl: true });
      return true;
    }
    if (!this.store.user || this.store.isManager) return false;
    await this.logoutService.logout(notManagerCode, 'not_student', false);
    await this.router.navigateByUrl(routePaths.home, { replaceUrl: true });
    return true;
  }
}
