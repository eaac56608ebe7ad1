import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { EmbeddedHostService } from '#app/commerce/seats/embedding/embedded-host.service';
import { PurchaseStages } from '#app/commerce/seats/purchase/purchase-stages';
import type { EmailCheckResult } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { OrgTypeCode, PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import { ORG_TYPE_LOGIN_PATHS } from '#app/commerce/seats/seat-purchase-redirects';

const EMAIL_MAX_LENGTH = 100;
/**
 * This pattern is stricter than elsewhere, because the welcome and the first sign-in are sent to the address. It
 * refuses quoted names, domains of mere numbers, and parts of a domain that begin or end with a hyphen.
 */
export const EMAIL_PATTERN =
  /^[a-z0-9.!#$%&'*+/=?^_`{|}~-]+@[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?(\.[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?)+$/i;

const checkFailed = 'seatPurchase.steps.setup.emailCheckError';

/** Asks a new buyer for an e-mail address. Somebody who has an account already is led to the sign-in instead. */
@Component({
  selector: 'qlv-email-gate',
  imports: [
    DvIconComponent,
    DvTextInputComponent,
    FormsModule,
    MatButton,
    MatIconButton,
    MatProgressSpinner,
    TranslatePipe,
  ],
  templateUrl: './email-gate.component.html',
  styles: `
    .notice {
      display: flex;
      align-items: start;
      gap: var(--space-3);
      padding: var(--space-4);
      border-radius: var(--radius-md);
      background: var(--surface-strong);
      color: var(--on-surface-strong);
    }
    h3 {
      margin: 0;
    }
    .proceed {
      inline-size: 100%;
    }
  `,
})
export class EmailGateComponent {
  private readonly host = inject(EmbeddedHostService);
  private readonly injector = inject(Injector);
  private readonly purchase = inject(SeatPurchaseService);
  private readonly router = inject(Router);
  private readonly stages = inject(PurchaseStages);

  readonly initialEmail = input('');
  readonly disabled = input(false);

  readonly emailValidated = output<string>();

  private readonly field = viewChild.required('field', { read: ElementRef<HTMLElement> });
  private readonly proceed = viewChild('proceed', { read: ElementRef<HTMLElement> });
  private readonly signIn = viewChild('signIn', { read: ElementRef<HTMLElement> });
  protected readonly maxLength = EMAIL_MAX_LENGTH;
  protected readonly emailValue = linkedSignal(() => this.initialEmail());
  /** Key of the text that says what is wrong with the address. */
  protected readonly emailError = signal<string | null>(null);
  protected readonly emailChecking = signal(false);
  protected readonly accountExists = signal(false);
  private readonly accountOrgType = signal<OrgTypeCode | undefined>(undefined);
  private lastCheckedEmail?: EmailCheckResult & { email: string };

  private readonly email = computed(() => this.emailValue().trim());
  protected readonly canContinue = computed(
    () =>
      !this.disabled() &&
      !this.emailChecking() &&
      !this.accountExists() &&
      (!this.emailError() || this.emailError() === checkFailed) &&
      problemWith(this.email()) === null,
  );

  protected onType(text: string): void {
    this.emailValue.set(text);
    this.emailError.set(null);
    this.accountExists.set(false);
  }

  protected onBlur({ relatedTarget }: FocusEvent): void {
    // Pressing the button that clears the box doesn't count as leaving it.
    if (this.field().nativeElement.contains(relatedTarget as Node | null)) return;
    if (!this.emailChecking() && this.checkForm()) void this.checkExistence(this.email());
  }

  protected async onContinue(): Promise<void> {
    const email = this.email();
    if (this.disabled() || this.emailChecking() || !this.checkForm()) return;
    if (email !== this.purchase.formData().email && (await this.checkExistence(email)) !== false) return;
    this.emailValidated.emit(email);
  }

  protected clear(): void {
    this.onType('');
    this.accountOrgType.set(undefined);
    this.field().nativeElement.querySelector('input')?.focus();
  }

  protected logIn(): void {
    const email = this.email();
    const code = this.accountOrgType();
    if (this.purchase.embedded() && this.host.isFramed) {
      this.host.notifyLoginRequested({ orgType: buyerOf(code), email });
      return;
    }
    const [returnTo] = this.router.url.split('?');
    const path = (code && ORG_TYPE_LOGIN_PATHS[code]) ?? '/auth';
    void this.router.navigate([path], { queryParams: { email, returnTo } });
  }

  private checkForm(): boolean {
    const problem = problemWith(this.email());
    if (problem) this.emailError.set(problem);
    return !problem;
  }

  /** @returns whether the address has an account; undefined when the check failed */
  private async checkExistence(email: string): Promise<boolean | undefined> {
    if (email === this.lastCheckedEmail?.email) return this.applyCheck(this.lastCheckedEmail);
    this.emailChecking.set(true);
    this.emailError.set(null);
    try {
      this.lastCheckedEmail = { ...(await this.purchase.checkEmail(email)), email };
      return this.applyCheck(this.lastCheckedEmail);
    } catch (error) {
      this.stages.report(error, 'check-email', { email });
      this.emailError.set(checkFailed);
      return undefined;
    } finally {
      this.emailChecking.set(false);
    }
  }

  private applyCheck({ exists, orgTypeCode }: EmailCheckResult): boolean {
    // The button that leads on is replaced by the one that leads to the sign-in, which takes over the focus.
    if (exists && this.proceed()?.nativeElement === document.activeElement) {
      afterNextRender(() => this.signIn()?.nativeElement.focus(), { injector: this.injector });
    }
    this.accountExists.set(exists);
    this.accountOrgType.set(orgTypeCode);
    return exists;
  }
}

/** Key of the text that says what is wrong with an address; null when nothing is. */
function problemWith(email: string): string | null {
  if (!email) return 'seatPurchase.steps.setup.emailRequired';
  return EMAIL_PATTERN.test(email) ? null : 'seatPurchase.steps.setup.emailInvalidFormat';
}

function buyerOf(code?: OrgTypeCode): PurchaseOrgType | null {
  if (code === OrgTypeCode.FAMILY) return PurchaseOrgType.FAMILY;
  return code === OrgTypeCode.TUTOR ? PurchaseOrgType.TUTOR : null;
}
