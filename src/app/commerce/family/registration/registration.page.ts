import {
  afterNextRender,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatStepper, MatStepperModule } from '@angular/material/stepper';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { A11yService } from '#app/core/display/a11y.service';
import { asText } from '#app/core/display/wording';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { DvCookieNotificationComponent } from '#app/kit/cookies/dv-cookie-notification.component';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action } from '#app/kit/state/action';
import { isEdited } from '#app/kit/state/is-edited';
import { Loaded } from '#app/kit/state/loaded.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { registrationFailure } from '#app/commerce/family/payment/process-error';
import { RegistrationPaymentComponent } from '#app/commerce/family/payment/registration-payment.component';
import { taxTypeOf } from '#app/commerce/family/plan/family-plan';
import { RegistrationSubscriptionsComponent } from '#app/commerce/family/plan/registration-subscriptions.component';
import { FamilySubscriptionApi, type PlanType } from '#app/commerce/subscriptions/api/family-subscription.api';
import { notSoldTo } from '#app/commerce/subscriptions/form/school/refusals';
import { NewAccountService } from './new-account.service';
import { RegistrationBillingComponent } from './registration-billing.component';
import { RegistrationConfirmationComponent } from './registration-confirmation.component';
import { bannedFamilyCountryIds, countryOptions } from './registration-countries';
import { RegistrationFamilyDetailsComponent } from './registration-family-details.component';
import { registrationForm, RegistrationStep } from './registration-form';

/**
 * The older sign-up of families and tutors. After the country it has five steps, which end with a paid plan and the
 * first sign-in.
 */
@Component({
  selector: 'page-registration',
  imports: [
    DvCookieNotificationComponent,
    DvIconComponent,
    Loaded,
    MatAutocompleteModule,
    MatButton,
    MatInputModule,
    MatStepperModule,
    ReactiveFormsModule,
    RegistrationBillingComponent,
    RegistrationConfirmationComponent,
    RegistrationFamilyDetailsComponent,
    RegistrationPaymentComponent,
    RegistrationSubscriptionsComponent,
    RouterLink,
    SplashComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './registration.page.html',
  styleUrl: './registration.page.scss',
})
export class RegistrationPage {
  private readonly account = inject(NewAccountService);
  private readonly api = inject(FamilySubscriptionApi);
  private readonly appInfo = inject(AppInfoService);
  private readonly injector = inject(Injector);
  private readonly message = inject(MessageService);
  private readonly router = inject(Router);
  private readonly tellIfLeft = injectTellIfLeft();
  private readonly translate = inject(TranslateService);
  protected readonly store = inject(AppStore);
  private readonly route = inject(ActivatedRoute).snapshot;

  protected readonly type = this.route.data['type'] as PlanType;
  protected readonly homeUrl = this.appInfo.appType === 'mobileApp' ? '/' : '/register';
  protected readonly Step = RegistrationStep;
  protected readonly form = registrationForm();
  private readonly isOffline = this.store.offline;

  protected readonly countries = resource({
    params: () => (this.isOffline ? undefined : true),
    loader: async () => {
      const countryVats = await this.api.countries();
      return { countryVats, options: await countryOptions(countryVats, this.translate) };
    },
  });
  private readonly value = rawValueOf(() => this.form);
  /** The country that has been chosen from the list, or whose name is typed in full. */
  protected readonly country = computed(() => {
    const text = this.value().OrgDetails.country;
    const typed = text.trim().toLowerCase();
    const options = this.countries.hasValue() ? this.countries.value().options : [];
    return options.find(({ value, translatedText }) => value === text || translatedText.toLowerCase() === typed);
  });
  /** The text that narrows down the list of countries; empty once a country has been chosen. */
  protected readonly typed = signal('');
  protected readonly filteredCountries = computed(() => {
    const typed = this.typed().toLowerCase();
    const options = this.countries.hasValue() ? this.countries.value().options : [];
    return options.filter(({ translatedText }) => translatedText.toLowerCase().includes(typed));
  });
  protected readonly countryVat = computed(() => this.entryOf(this.country()?.value));
  /**
   * Country of the company that sells. Tutors have none: they pay into the provider's usual account, under the British
   * terms.
   */
  protected readonly countryCode = computed(() =>
    this.type === 'family' ? this.countryVat()?.countryCode : undefined,
  );
  protected readonly taxType = computed(() => taxTypeOf(this.countryVat()?.countryCode));

  /** True once the country is chosen, so that the steps are shown. */
  protected readonly registrationInfoViewed = signal(false);
  /** Whether each step is completed, in the order of the steps. */
  protected readonly completed = signal<readonly boolean[]>([]);
  protected readonly activeStep = signal<number>(RegistrationStep.SUBSCRIPTIONS);
  private readonly stepper = viewChild(MatStepper);
  private readonly steps = viewChild<ElementRef<HTMLElement>>('steps');
  private readonly card = viewChild(RegistrationPaymentComponent);
  /** True from the press that pays until a failure; after a charge it stays true, so that nobody pays twice. */
  protected readonly locked = computed(() => !!this.card()?.locked());

  /** While this is true, the route doesn't let the user leave the page. */
  readonly isCharging = computed(() => !!this.card()?.charging());

  protected readonly errors = signal('');
  protected readonly pay = action(async () => {
    this.errors.set('');
    const refusal = await this.account.open(this.form.getRawValue());
    if (!refusal) return;
    const reason = registrationFailure(refusal);
    this.errors.set(asText(this.translate, reason));
    const isPaid = 'StripeTokenV2' in this.form.getRawValue();
    const paid = { key: 'registrationPayment.info1', params: { email: environment.supportEmail } };
    this.tellIfLeft(refusal, isPaid ? paid : reason);
  });
  protected readonly endpointAfterPayment = `${this.appInfo.config.qlvoAPI}/apiV3/a/e/Subscription/f/subscribeFamily`;

  protected readonly nameOf = (value: string): string =>
    this.countries.value()?.options.find((option) => option.value === value)?.translatedText ?? value;

  constructor() {
    if (this.type !== 'family' && this.type !== 'tutor') void this.router.navigateByUrl('/subscription');
    if (this.isOffline) {
      void inject(OfflineModeService).formOfflineMessage('registration');
      return;
    }
    guardUnsaved(() => !this.isCharging() && !this.pay.busy() && isEdited(this.form.controls.Parent));
    // The page has its usual look, whatever is set on this device. What is stored there stays.
    const display = inject(A11yService);
    display.declutterToggle(false, false);
    display.colourBlindToggle(false, false);
    display.lexieFontToggle(false, false);
    display.hugeFontToggle(false, false);
    effect(() => {
      if (this.countries.hasValue()) untracked(() => this.takeCountryOfAddress());
    });
  }

  /** Clears the field if nothing is sold to the chosen country. */
  protected countrySelected(name: string): boolean {
    const isSoldTo = !bannedFamilyCountryIds.includes(Number(this.entryOf(name)?.id));
    this.form.controls.OrgDetails.controls.country.setValue(isSoldTo ? name : '');
    if (!isSoldTo) this.message.warn({ ...notSoldTo(name), styling: { 'min-width': '200px', 'max-width': '300px' } });
    return isSoldTo;
  }

  protected toggleViewedRegistration(): void {
    const country = this.country();
    if (!country || !this.countrySelected(country.value)) return;
    this.registrationInfoViewed.set(true);
    this.beginAtTop();
  }

  protected nextStep(step: RegistrationStep): void {
    this.completed.update((completed) => Object.assign([...completed], { [step]: true }));
    afterNextRender(() => this.stepper()?.next(), { injector: this.injector });
  }

  /** Somebody who has gone back passes the steps in between once more, so that what was changed there is checked. */
  protected stepperChange(step: number): void {
    if (step < this.activeStep()) this.completed.update((completed) => completed.slice(0, step));
    this.activeStep.set(step);
    this.errors.set('');
    this.beginAtTop();
  }

  protected goBack(): void {
    if (this.isCharging()) return;
    if (this.activeStep() === RegistrationStep.SUBSCRIPTIONS || this.locked()) this.goHome();
    else this.stepper()?.previous();
  }

  /** The button that led to this step is gone: scrolls to the step's beginning and puts the focus there. */
  private beginAtTop(): void {
    const steps = this.steps()?.nativeElement;
    steps?.focus({ preventScroll: true });
    afterNextRender(() => steps?.scrollIntoView(), { injector: this.injector });
  }

  private goHome(): void {
    void this.router.navigateByUrl(this.homeUrl);
  }

  private entryOf(name = '') {
    return this.countries.hasValue() ? this.countries.value().countryVats[name] : undefined;
  }

  private takeCountryOfAddress(): void {
    const id = Number(this.route.queryParamMap.get('cid'));
    const { countryVats, options } = this.countries.value()!;
    const option = id ? options.find(({ value }) => Number(countryVats[value].id) === id) : undefined;
    if (option && this.countrySelected(option.value)) this.registrationInfoViewed.set(true);
  }
}
