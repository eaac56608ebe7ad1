/*
 * Provides the form group for a person, helpers to fill it, and the fields that show it. A step
 * creates the group with its barred words, turns stored answers into a full person with personOf,
 * and sets them with takeUp. The component only binds inputs to the controls of the group it
 * receives, so the step that owns the group sees each keystroke directly.
 */
import { Component, input } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { emailValidator } from '#app/core/platform/email-validator';
import { filled, isTooLong, textControl } from '#app/commerce/subscriptions/form/address-fields.component';
import type { Person } from '#app/commerce/subscriptions/model/subscription-form';
import { type BarredEmails, personalEmailValidator } from './barred-emails';

/**
 * The e-mail validator looks up the barred words on every check, because they load after the group
 * is created; until then none are barred. The arrival of the list doesn't trigger a check by
 * itself, so a step should wait for it before it fills the group.
 */
export const personGroup = (barred: BarredEmails) =>
  new FormGroup({
    salutation: textControl(filled),
    firstName: textControl(filled),
    lastName: textControl(filled),
    email: textControl(filled, emailValidator(), (control) =>
      personalEmailValidator(barred.hasValue() ? barred.value() : [])(control),
    ),
  });

/**
 * Copies just these four fields, so the other properties of a richer record, such as a teacher,
 * don't leak into the answers. Gaps become empty texts, and since all four keys are present,
 * patchValue overwrites every field instead of leaving old text in some.
 */
export const personOf = (who?: Partial<Person> | null): Person => ({
  salutation: who?.salutation ?? '',
  firstName: who?.firstName ?? '',
  lastName: who?.lastName ?? '',
  email: who?.email ?? '',
});

/**
 * Fills the fields with stored answers. If the step wasn't completed, they are checked as if they had just been typed.
 */
export function takeUp<Group extends FormGroup>(
  group: Group,
  value: Parameters<Group['patchValue']>[0],
  isDone: boolean,
) {
  // Must come before the values are set: the check for private addresses skips pristine controls,
  // and it runs during patchValue. The other way round, a stored private address would pass until
  // the next edit.
  if (!isDone) group.markAllAsDirty();
  // Validators still run, but valueChanges stays silent. Otherwise filling the form would count as
  // an edit, and the steps would emit their answers without the mark of completion.
  group.patchValue(value, { emitEvent: false });
}

/** Asks for title, names and work address of a member of staff. */
@Component({
  selector: 'qlv-person-fields',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    @let fields = group().controls;
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'COMMON.title' | translate }}</mat-label>
      <input matInput autocomplete="honorific-prefix" [formControl]="fields.salutation" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'COMMON.firstName' | translate }}</mat-label>
      <input matInput autocomplete="given-name" [formControl]="fields.firstName" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'COMMON.lastName' | translate }}</mat-label>
      <input matInput autocomplete="family-name" [formControl]="fields.lastName" />
    </mat-form-field>
    <mat-form-field class="line" subscriptSizing="dynamic">
      <mat-label>{{ emailLabel() || ('subscriptionTeacherDetails.workEmailAddress2' | translate) }}</mat-label>
      <input matInput type="email" autocomplete="work email" [formControl]="fields.email" />
    </mat-form-field>
    @if (fields.email.hasError('personalEmail')) {
      <p class="line text-danger" role="alert">
        {{ 'subscriptionTeacherDetails.personalEmailAddressesAreNotAllowed' | translate }}
      </p>
    }
    @if (isTooLong(group())) {
      <p class="line text-danger" role="alert">{{ 'subscriptionRenew.errors.entryIsTooLong' | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4) var(--space-3);
    }
    .line {
      grid-column: 1 / -1;
    }
    @media (width > 600px) {
      :host {
        grid-template-columns: minmax(0, 1fr) repeat(2, minmax(0, 2fr));
      }
    }
  `,
})
export class PersonFieldsComponent {
  /**
   * Shared with the parent, not copied: typing here changes the parent's own group.
   */
  readonly group = input.required<ReturnType<typeof personGroup>>();
  /**
   * If it is left out, the template uses the general label for a work address.
   */
  readonly emailLabel = input('');

  /**
   * Makes the imported function reachable from the template, which sees only members of the class.
   */
  protected readonly isTooLong = isTooLong;
}
