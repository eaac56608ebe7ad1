import { Location } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormField, readonly, required, validate } from '@angular/forms/signals';
import { CdkAutofill } from '@angular/cdk/text-field';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, throttleTime, timeout } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { NoticesService } from '#app/core/display/notices.service';
import { OrgService } from '#app/core/domain/org.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { Auth3Service, type SignInOrgKind } from '#app/core/session/auth3.service';
import { AuthService } from '#app/core/session/auth.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { type KeypadKey, pinKeys } from '#app/core/state/picture-keys';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { whenUncovered } from '#app/kit/focus/when-uncovered';
import { action } from '#app/kit/state/action';
import { LanguageService } from '#app/shell/i18n/language.service';
import { routePaths } from '#app/shell/routes/route-paths';
import { AuthCache } from '#app/auth/org-search/auth-cache';
import type { OrgSearchResult } from '#app/auth/org-search/org-api2';
import { OrgAutocompleteComponent } from '#app/auth/org-search/org-autocomplete.component';
import { plainText } from '#app/auth/org-search/plain-text';
import type { OutsideService } from '#app/auth/outside/outside-service';
import { HighlightDirective } from './highlight.directive';
import { type LoginFailure, LoginErrorTextsService } from './login-error-texts.service';
import { PinNumpadComponent } from './pin-numpad.component';
import { type PwdType, RememberedLoginService } from './remembered-login.service';

/** The parts of the form, of which the calm display shows one at a time. */
type Step = 'username' | 'passwordType' | 'pin' | 'password';

interface Refusal {
  title: string;
  /** HTML. */
  reason: string;
  isCurfew: boolean;
}

const PIN_LENGTH = 4;
const TOO_MANY_REQUESTS = 429;
/** A second press on "Back" within this time is taken for the first. */
const BACK_EVERY_MS = 1000;
/** How long the note shows that an account was connected. */
const CONNECTED_MS = 5000;
const ORG_PATIENCE_MS = 10_000;

/**
 * Signs in pupils and tutees by organisation, user name and password or picture PIN, and adults by e-mail address.
 * Where the user goes then is the session's business. The address follows the choices, so that it can be kept as a
 * bookmark.
 */
@Component({
  selector: 'qlv-login-form',
  imports: [
    CdkAutofill,
    DvIconComponent,
    FormField,
    HighlightDirective,
    LoadingComponent,
    MatButton,
    MatFormField,
    MatIcon,
    MatInput,
    MatLabel,
    MatTooltip,
    OrgAutocompleteComponent,
    PinNumpadComponent,
    RouterLink,
    TranslatePipe,
    MatSuffix,
  ],
  templateUrl: './login-form.component.html',
  styleUrl: './login-form.component.scss',
})
export class LoginFormComponent implements OnInit {
  protected readonly store = inject(AppStore);
  protected readonly language = inject(LanguageService);
  private readonly appInfo = inject(AppInfoService);
  private readonly auth3 = inject(Auth3Service);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly orgs = inject(OrgService);
  private readonly notices = inject(NoticesService);
  private readonly authCache = inject(AuthCache);
  private readonly remembered = inject(RememberedLoginService);
  private readonly errorTexts = inject(LoginErrorTextsService);
  private readonly translate = inject(TranslateService);
  private readonly dialog = inject(DialogService);
  private readonly snackBar = injectAsync(() =>
    import('@angular/material/snack-bar').then((module) => module.MatSnackBar),
  );
  private readonly location = inject(Location);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  readonly orgType = input<SignInOrgKind>('school');
  /** The organisation and the type of password, as the address names them. */
  readonly orgId = input<string | number | null>();
  readonly pwdType = input<PwdType | null>();
  readonly userType = input('student');
  readonly preFillEmail = input<string | null>();
  /** Shows a link to the page that says whether a service is down. */
  readonly showStatus = input(false);
  /** Leaves out the form's own frame, for a host that has put it into a card. */
  readonly reducedStyles = input(false, { transform: booleanAttribute });
  /** The outside service to which the account is joined, and the connection token that it gave. */
  readonly connectWithService = input<OutsideService>();
  readonly connectWithToken = input<string>();

  readonly back = output<void>();
  /** The chosen type of password; null when it is to be chosen again. */
  readonly pwdModeChanged = output<PwdType | null>();

  protected readonly isTutee = computed(() => this.userType() === 'tutee');
  protected readonly isPupil = computed(() => this.orgType() === 'school' && this.userType() === 'student');
  protected readonly adultLogin = computed(() => this.userType() !== 'student' && !this.isTutee());

  /** Who signs in here, as the device remembers it. */
  private readonly place = computed(() => ({ org: this.orgType(), user: this.userType() }));

  protected readonly selectedOrg = signal<OrgSearchResult | null>(null);
  /** Name of the chosen organisation; empty until it is known. */
  protected readonly orgName = computed(() => plainText(this.selectedOrg()?.name ?? ''));
  /** True for the picture PIN, false for a password, null while nothing is chosen. */
  protected readonly pinMode = signal<boolean | null>(null);
  protected readonly showPass = signal(false);
  protected readonly refusal = signal<Refusal | null>(null);
  /** Whether the server has refused these very entries. */
  private readonly isRefused = signal(false);

  /** The type of password that the page was opened with. It holds until the user changes the school. */
  private namedPwdType?: PwdType | null;

  private readonly entries = signal({ username: '', password: '', pin: '' });
  protected readonly fields = form(this.entries, (path) => {
    required(path.username);
    // In the calm display, a name that came with the address or the outside service can't be changed.
    readonly(path.username, () => this.declutter() && !!this.preFillEmail());
    required(path.password, { when: () => !this.pinMode() });
    validate(path.pin, ({ value }) =>
      this.pinMode() && value().length !== PIN_LENGTH ? { kind: 'incomplete' } : undefined,
    );
  });

  protected readonly pins = computed(() => {
    const keys = pinKeys(this.entries().pin);
    return Array.from({ length: PIN_LENGTH }, (_, slot): KeypadKey | undefined => keys[slot]);
  });
  protected readonly isPinValid = computed(() => this.entries().pin.length === PIN_LENGTH);
  /** Whether the browser has filled the fields in. It tells what they hold only once the page is used. */
  protected readonly isAutofilled = signal(false);
  protected readonly canSubmit = computed(
    () => (this.fields().valid() || this.isAutofilled()) && !this.isRefused() && !this.submit.busy(),
  );

  protected readonly declutter = computed(() => !!this.store.settings.declutter);
  protected readonly focusedField = signal<Step>('username');
  protected readonly shows = computed(() => {
    const [calm, step, pinMode] = [this.declutter(), this.focusedField(), this.pinMode()];
    return {
      username: !calm || step === 'username',
      passwordType: this.isPupil() && (calm ? step === 'passwordType' : pinMode === null),
      pin: pinMode === true && (!calm || step === 'pin'),
      password: pinMode !== true && (calm ? step === 'password' : this.adultLogin() || pinMode === false),
    };
  });

  /** The address at which this organisation's pupils come straight to this form. */
  protected readonly shortcutUrl = computed(() => {
    const id = this.selectedOrg()?.id;
    if (!id || this.appInfo.appType !== 'webApp' || this.appInfo.embed) return null;
    const site = this.appInfo.config.hostUrl;
    return this.isTutee() ? `${site}${routePaths.auth.tutorTutee}/${id}` : `${site}/login/${id}`;
  });

  private readonly usernameField = viewChild<ElementRef<HTMLInputElement>>('usernameField');
  private readonly passwordField = viewChild<ElementRef<HTMLInputElement>>('passwordField');
  private readonly firstType = viewChild<ElementRef<HTMLElement>>('firstType');
  private readonly pinGroup = viewChild<ElementRef<HTMLElement>>('pinGroup');

  constructor() {
    inject(AuthService)
      .loginPageBackPressed$.pipe(throttleTime(BACK_EVERY_MS), takeUntilDestroyed())
      .subscribe(() => this.goBack());
  }

  ngOnInit(): void {
    this.namedPwdType = this.pwdType();
    if (this.isTutee()) this.pinMode.set(true);
    void this.restore();
    void this.offlineMode.checkOfflineState();
  }

  protected chooseOrg(org: OrgSearchResult): void {
    if (!org.id) return;
    // Keeping the organisation only saves the search next time, so a failure doesn't matter.
    this.authCache.setOrg(org, this.orgType()).catch(() => undefined);
    if (this.isPupil() && this.namedPwdType) {
      this.setPinMode(this.namedPwdType === 'pin');
      this.pwdModeChanged.emit(this.namedPwdType);
    }
    this.selectOrg(org);
  }

  selectOrg(org: OrgSearchResult): void {
    this.selectedOrg.set(org);
    this.setUrl();
    this.focus('username');
  }

  clearOrg(): void {
    this.selectedOrg.set(null);
    this.namedPwdType = null;
    this.authCache.clearOrg().catch(() => undefined);
    this.setPinMode(this.isTutee() ? true : null);
    this.focusedField.set('username');
    this.pwdModeChanged.emit(null);
  }

  togglePinMode(usesPin: boolean): void {
    const { username } = this.entries();
    const pwdType: PwdType = usesPin ? 'pin' : 'password';
    void this.remembered.update(this.place(), { pwdType, ...(username && { username }) });
    this.setPinMode(usesPin);
    this.focusField(usesPin ? 'pin' : 'password');
    this.pwdModeChanged.emit(pwdType);
  }

  addPin({ num }: KeypadKey): void {
    if (!this.isPinValid()) this.setPin(this.entries().pin + num);
  }

  deletePin(): void {
    this.setPin(this.entries().pin.slice(0, -1));
  }

  protected edited(): void {
    this.isRefused.set(false);
  }

  /** Straightens the curly quotes that phones put into names, since no account has them. */
  protected onUsernameChange(event: Event): void {
    // Enter has sent the form: why it was refused stays to be read.
    if (event instanceof KeyboardEvent && event.key === 'Enter') return;
    const typed = this.entries().username;
    const username = typed.replace(/[‘’]/g, "'").replace(/[“”]/g, '"');
    if (username !== typed) this.entries.update((entries) => ({ ...entries, username }));
    this.refusal.set(null);
  }

  protected nextField(): Step {
    if (this.focusedField() === 'username' && this.isPupil()) return 'passwordType';
    return this.pinMode() ? 'pin' : 'password';
  }

  protected focusField(step: Step): void {
    this.focusedField.set(step);
    this.focus(step);
  }

  /** In the calm display Enter leads to the next part, until everything is there. */
  protected async submitted(event: Event): Promise<void> {
    event.preventDefault();
    if (this.declutter() && this.focusedField() === 'username') {
      if (this.entries().username) this.focusField(this.nextField());
      return;
    }
    if (this.canSubmit()) await this.submit();
  }

  protected readonly submit = action(async () => {
    this.takeAutofilled();
    if (!this.fields().valid()) return;
    this.refusal.set(null);
    try {
      await this.signIn();
    } catch (failure) {
      await this.showFailure(failure as LoginFailure);
      this.focus(this.pinMode() ? 'pin' : 'password');
    }
  });

  protected async forgottenPassword(): Promise<void> {
    const { ForgottenPwDialogComponent } = await import('#app/auth/password/forgotten-pw-dialog.component');
    this.dialog.open(ForgottenPwDialogComponent, { panelClass: 'forgotten-pw-dialog' });
  }

  private takeAutofilled(): void {
    const username = this.usernameField()?.nativeElement.value;
    const password = this.passwordField()?.nativeElement.value;
    this.entries.update((entries) => ({
      ...entries,
      username: entries.username || username || '',
      password: entries.password || password || '',
    }));
  }

  private async signIn(): Promise<void> {
    const { password, pin } = this.entries();
    // Phones put a blank behind a word that they have suggested.
    const username = this.entries().username.trim();
    if (!this.adultLogin()) {
      const org = this.selectedOrg()!;
      const [secret, kind] = this.pinMode() ? ([pin, 'pin'] as const) : ([password, 'pw'] as const);
      await this.auth3.loginToOrg(Number(org.id), username, secret, kind, this.orgType());
      void this.remembered.rename(this.place(), username);
      // An organisation that a bookmark has named is kept, too: without a connection no other can be found.
      if (org.name) this.authCache.setOrg(org, this.orgType()).catch(() => undefined);
      return;
    }
    const service = this.connectWithService();
    if (!service) return this.auth3.loginWithEmail(username, password);
    await this.auth3.loginWithEmailAndConnect(
      username,
      password,
      service.service ?? service.id,
      this.connectWithToken() ?? '',
    );
    const text: string = this.translate.instant('LOGIN.accountConnected', { service: service.name ?? service.id });
    const action: string = this.translate.instant('LOGIN.accountConnectedTitle');
    // The user is signed in, whether or not the note can be shown.
    this.snackBar().then((bar) => bar.open(text, action, { duration: CONNECTED_MS }), console.warn);
  }

  private async showFailure(failure: LoginFailure): Promise<void> {
    const { status = 0 } = failure;
    // Only the service itself judges the entries. One that is away, in trouble or asked too often hasn't, nor has a filter
    // on the way to it: the same entries may then be sent again.
    const isJudged = typeof failure.error === 'object' && !!failure.error;
    if (!status) void this.offlineMode.checkOfflineState();
    const [title, reason] = await Promise.all([
      this.errorTexts.getErrorTitle(failure),
      this.errorTexts.getErrorMessage(
        failure,
        this.pinMode() ? 'pin' : 'password',
        this.orgType() === 'school' ? 'school' : 'home',
      ),
    ]);
    const mayTryAgain = reason === this.translate.instant('LOGIN.connect.failed');
    this.isRefused.set(isJudged && !mayTryAgain && status > 0 && status < 500 && status !== TOO_MANY_REQUESTS);
    this.refusal.set({ title, reason, isCurfew: failure.error?.error === 'outsideCurfew' });
  }

  /** Fills in the choices of the last visit; those in the address come first. */
  protected readonly restore = action(async () => {
    const login = await this.remembered.get();
    const org = this.adultLogin() ? null : await this.findOrg();
    const { org: orgType, user } = this.place();
    const isSameUser = login?.org === orgType && login.user === user;
    const username = this.preFillEmail() || (isSameUser && login.username) || '';
    if (username) this.entries.update((entries) => ({ ...entries, username }));
    // This comes before the type of password, since each choice writes the address anew.
    this.selectedOrg.set(org);
    const pwdType = this.pwdType() || (isSameUser && login.pwdType);
    if (this.isPupil() && pwdType) this.setPinMode(pwdType === 'pin');
    if (this.preFillEmail()) this.focusField('password');
    else if (this.adultLogin()) this.focus('username');
    else if (org) this.selectOrg(org);
    if (org && !org.name) void this.nameOrg(Number(org.id));
  });

  /**
   * The organisation that the address names, else the one chosen last. It has no name yet, which signing in doesn't
   * need.
   */
  private async findOrg(): Promise<OrgSearchResult | null> {
    const id = Number(this.orgId()) || null;
    const known = await this.authCache.getOrg(this.orgType()).catch(() => null);
    return !id || Number(known?.id) === id ? known : { id, name: '' };
  }

  /** Finds the name of an organisation. If the service doesn't know it, the user has to search for another one. */
  private async nameOrg(id: number): Promise<void> {
    const isAsked = () => !this.destroyRef.destroyed && Number(this.selectedOrg()?.id) === id;
    try {
      const org = await firstValueFrom(this.orgs.getOrgBasic(id).pipe(timeout(ORG_PATIENCE_MS)));
      if (org?.id && isAsked()) this.selectedOrg.set({ ...org, id, name: org.name ?? '' });
    } catch (failure) {
      // The legacy client names a refusal so.
      const isRefused = (failure as { name?: string }).name === 'ERROR';
      if (!isRefused || !isAsked()) return;
      this.selectedOrg.set(null);
      this.setUrl();
      await this.notices.alert({
        title: { key: 'serviceMessage.getOrgBasic' },
        message: { key: 'serviceMessage.getOrgBasicError' },
      });
    }
  }

  private goBack(): void {
    if (this.pinMode() === null || this.orgType() !== 'school') {
      this.back.emit();
      return;
    }
    void this.remembered.update(this.place(), { pwdType: null });
    this.setPinMode(null);
    this.focusedField.set('passwordType');
    this.pwdModeChanged.emit(null);
  }

  private setPinMode(usesPin: boolean | null): void {
    this.pinMode.set(usesPin);
    this.entries.update((entries) => ({ ...entries, password: '', pin: '' }));
    this.refusal.set(null);
    this.edited();
    this.setUrl();
  }

  private setPin(pin: string): void {
    this.entries.update((entries) => ({ ...entries, pin }));
    this.edited();
  }

  /** Shows the choices in the address, without a step in the history; a page to return to stays in the query. */
  private setUrl(): void {
    // A late answer may find the user on another page, whose address stays as it is.
    if (this.adultLogin() || this.destroyRef.destroyed) return;
    const id = this.selectedOrg()?.id;
    const mode = this.pinMode();
    const choices = id ? [id, ...(mode === null ? [] : [mode ? 'pin' : 'password'])] : [];
    const [, query = ''] = this.location.path().split('?');
    this.location.replaceState([routePaths.auth.root, this.orgType(), this.userType(), ...choices].join('/'), query);
  }

  private focus(step: Step): void {
    if (this.destroyRef.destroyed) return;
    afterNextRender(
      () => {
        const places = {
          username: this.usernameField,
          passwordType: this.firstType,
          pin: this.pinGroup,
          password: this.passwordField,
        };
        const place = places[step]()?.nativeElement;
        if (!place) return;
        whenUncovered(place, () => {
          place.focus();
          if (place instanceof HTMLInputElement) place.select();
        });
      },
      { injector: this.injector },
    );
  }
}
