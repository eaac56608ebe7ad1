/*
 * Shows the form for title, names and password and keeps what is entered in the purchase's shared
 * form data. The form is filled from that data when the component is created, and each change
 * writes the names back. Submitting a valid form stores the full details together with the e-mail
 * address, and only then tells the parent that the step is complete. The address itself can't be
 * edited here; the link beside it merely asks the parent for a change.
 */
import { Component, inject, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { latinTextValidator } from '#app/commerce/seats/latin-text';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { StepCardComponent } from '#app/commerce/seats/step-card.component';
import { StepContinueComponent } from '#app/commerce/seats/step-continue.component';
import { filled } from '#app/commerce/subscriptions/form/address-fields.component';
import { PasswordInputComponent } from './password-input.component';

/** The most characters that each field takes. */
const FIELD_LIMITS = { title: 10, firstName: 30, lastName: 30 };

/** The step that asks a new buyer for name and password. */
@Component({
  selector: 'qlv-step-account',
  imports: [
    DvLinkComponent,
    MatInputModule,
    PasswordInputComponent,
    ReactiveFormsModule,
    StepCardComponent,
    StepContinueComponent,
    TranslatePipe,
  ],
  template: `
    <form [formGroup]="form" (ngSubmit)="onSubmit()">
      <qlv-step-card
        icon="person"
        [cardTitle]="'seatPurchase.steps.account.title.' + orgType | translate"
        [subtitle]="'seatPurchase.steps.account.subtitle' | translate"
      >
        <div class="email">
          <div>
            <span class="text-dim">{{ 'seatPurchase.steps.account.emailLabel' | translate }}</span>
            <strong>{{ email() }}</strong>
          </div>
          <dv-link
            display="inline"
            [text]="'seatPurchase.steps.account.changeEmail' | translate"
            (onClick)="changeEmail.emit()"
          />
        </div>
        @for (field of fields; track field.name) {
          @let control = form.controls[field.name];
          <mat-form-field hideRequiredMarker subscriptSizing="dynamic">
            <mat-label>{{ 'seatPurchase.steps.account.' + field.label | translate }}</mat-label>
            <input
              matInput
              [autocomplete]="field.autofill"
              [maxlength]="limits[field.name]"
              [formControl]="control"
              [attr.data-cy]="'seat-' + field.name"
            />
            @if (control.hasError('required')) {
              <mat-error>{{ 'seatPurchase.steps.account.required' | translate }}</mat-error>
            } @else if (control.hasError('maxlength')) {
              <mat-error>{{ 'seatPurchase.steps.account.errors.maxLength' | translate }}</mat-error>
            } @else if (control.hasError('invalidCharacters')) {
              <mat-error>{{ 'seatPurchase.steps.account.errors.invalidCharacters' | translate }}</mat-error>
            }
          </mat-form-field>
        }
        <qlv-password-input [formControl]="form.controls.password" />
        <qlv-step-continue [missing]="missing()">
          {{ 'seatPurchase.steps.account.continue' | translate }}
        </qlv-step-continue>
      </qlv-step-card>
    </form>
  `,
  styles: `
    .email {
      --link: var(--on-surface-soft);
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      padding: var(--space-3) var(--space-4);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
      color: var(--on-surface-soft);
    }
    strong {
      display: block;
      overflow-wrap: anywhere;
    }
  `,
})
export class StepAccountComponent {
  /**
   * Must stay above `orgType` and `form`, whose initial values already read from it.
   */
  private readonly purchase = inject(SeatPurchaseService);
  private readonly translate = inject(TranslateService);

  readonly complete = output<void>();
  readonly changeEmail = output<void>();

  protected readonly limits = FIELD_LIMITS;
  /**
   * `name` picks the control and the length limit, `label` the translation; the two differ for the
   * title. The order is that of the page and of the list in `missing`.
   */
  protected readonly fields = [
    { name: 'title', label: 'titleLabel', autofill: 'honorific-prefix' },
    { name: 'firstName', label: 'firstName', autofill: 'given-name' },
    { name: 'lastName', label: 'lastName', autofill: 'family-name' },
  ] as const;
  /**
   * Read once, when the component is created; without a configuration the texts for families are
   * used.
   */
  protected readonly orgType = this.purchase.config()?.orgType ?? 'family';
  /**
   * A function rather than a fixed value, so the address shown and the one submitted are those in
   * the form data at that moment.
   */
  protected readonly email = () => this.purchase.formData().email;

  protected readonly form = this.buildForm();

  constructor() {
    // Whoever goes a step back finds the names again. The password is asked for anew.
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      // Takes the password out, so that typing one doesn't write it to the form data. The names
      // are laid over the details already there, so whatever else those hold, such as the e-mail
      // address from an earlier submit, is kept.
      const { password: _, ...names } = this.form.getRawValue();
      this.purchase.updateFormData({ accountDetails: { ...this.purchase.formData().accountDetails, ...names } });
    });
  }

  /** The names of the fields that keep the button from being pressed. */
  protected missing(): string {
    // The password isn't in `fields`, because the page draws it with a component of its own, so it
    // is added here at the end. With only the first name and the password invalid, the result is
    // those two labels, joined by a comma.
    const fields = [...this.fields, { name: 'password', label: 'password' } as const];
    return fields
      .filter(({ name }) => this.form.controls[name].invalid)
      .map(({ label }) => this.translate.instant(`seatPurchase.steps.account.${label}`))
      .join(', ');
  }

  onSubmit(): void {
    // Errors appear at fields that were never visited too, so a press on the button shows what is
    // still wrong.
    this.form.markAllAsTouched();
    if (this.form.invalid) return;
    // The details are stored before the event goes out, so whoever handles `complete` finds them
    // in the form data. This is the one place where the password is written there.
    this.purchase.updateFormData({ accountDetails: { ...this.form.getRawValue(), email: this.email() } });
    this.complete.emit();
  }

  /**
   * Runs while the fields of the class are being set up, so it may use only what is declared above
   * `form`.
   */
  private buildForm() {
    const entered = this.purchase.formData().accountDetails;
    // Makes a control for one of the three names, with the earlier entry or an empty text. The
    // length is validated as well as limited in the input, because the `maxlength` attribute
    // restrains typing but not a value set by code. A title of 11 characters from earlier data
    // therefore fails, as its limit is 10.
    const control = (name: keyof typeof FIELD_LIMITS) =>
      new FormControl(entered?.[name] ?? '', {
        nonNullable: true,
        validators: [latinTextValidator(), Validators.required, filled, Validators.maxLength(FIELD_LIMITS[name])],
      });
    // The password starts empty even if the names are filled in again. Besides `required`, the
    // control gets the errors that the password component reports through its own `validate`.
    return new FormGroup({
      title: control('title'),
      firstName: control('firstName'),
      lastName: control('lastName'),
      password: new FormControl('', { nonNullable: true, validators: Validators.required }),
    });
  }
}
