/*
 * Collects a parent's details, up to three children and a chosen school, and sends them to that
 * school as one request. The form, the school and the consent are held apart, and a computed value
 * joins them into the first thing that is still missing; sending goes ahead only when nothing is.
 * Choosing another school takes the consent back. After a successful request the form is marked as
 * pristine, a dialog confirms the sending, and closing it leads to the home page.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { action } from '#app/kit/state/action';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { routePaths } from '#app/shell/routes/route-paths';
import type { OrgSearchResult } from '#app/auth/org-search/org-api2';
import { OrgAutocompleteComponent } from '#app/auth/org-search/org-autocomplete.component';
import { plainText } from '#app/auth/org-search/plain-text';
import { RegistrationLoginDetailsRequestDialogComponent } from './registration-login-details-request-dialog.component';
import { SwearWordDirective } from './swear-word.directive';

/**
 * These names become parts of the form's keys and of the request's keys, as in child2_surname, and
 * also make up the request's type. Renaming one therefore changes what is sent.
 */
const childFields = ['first_name', 'surname', 'teacher_name'] as const;
const parentFields = ['first_name', 'surname', 'email', 'tel'] as const;

/** What a parent sends; empty fields stay out. */
type LoginDetailsRequest = { orgId?: number | string } & Partial<
  Record<`child${1 | 2 | 3}_${(typeof childFields)[number]}` | `parent_${(typeof parentFields)[number]}`, string>
>;

/** An empty field passes, unless it is required; blanks are no name and no number. */
const notBlank = Validators.pattern(/\S/);
/**
 * Validators.pattern lets an empty value pass, so an optional field may stay empty, but one that
 * holds only blanks is invalid. Being non-nullable, a control goes back to an empty string on
 * reset and not to null, which the trim() in onSubmit relies on.
 */
const text = (...validators: (typeof Validators.required)[]) =>
  new FormControl('', { nonNullable: true, validators: [notBlank, ...validators] });

/** A parent asks the child's school for the child's login details. */
@Component({
  selector: 'qlv-registration-login-details-request',
  imports: [
    CenterPageComponent,
    MatButton,
    MatCheckbox,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatProgressBar,
    OrgAutocompleteComponent,
    PageComponent,
    ReactiveFormsModule,
    SwearWordDirective,
    TranslatePipe,
  ],
  templateUrl: './registration-login-details-request.component.html',
  styleUrl: './registration-login-details-request.component.scss',
})
export class RegistrationLoginDetailsRequestComponent {
  private readonly orgs = inject(OrgApi);
  private readonly dialog = inject(DialogService);
  private readonly router = inject(Router);

  /**
   * Has to stand above the form, whose initializer reads it. The request's type spells out 1, 2
   * and 3 as well, so another child needs a change in both places.
   */
  protected readonly children = [1, 2, 3];
  protected readonly childFields = childFields;

  /**
   * Builds 13 controls: three for each of the three children and four for the parent. Seven are
   * required, namely those of child 1 and of the parent; children 2 and 3 may stay empty. As the
   * keys are put together at run time and typed as plain strings, the compiler can't catch a
   * misspelt one.
   */
  protected readonly requestLoginDetailsForm = new FormGroup<Record<string, FormControl<string>>>(
    Object.fromEntries([
      ...this.children.flatMap((child) =>
        childFields.map((field) => [`child${child}_${field}`, child === 1 ? text(Validators.required) : text()]),
      ),
      ...parentFields.map((field) => [
        `parent_${field}`,
        field === 'email' ? text(Validators.required, Validators.email) : text(Validators.required),
      ]),
    ]) as Record<string, FormControl<string>>,
  );
  /**
   * The consent is no control of the form, so ticking it changes neither the form's status nor
   * whether it is dirty.
   */
  protected readonly isAdult = signal(false);
  private readonly school = signal<OrgSearchResult | null>(null);
  protected readonly schoolName = computed(() => plainText(this.school()?.name ?? ''));
  /** The fields' status, for what is said beside the button. */
  private readonly status = toSignal(this.requestLoginDetailsForm.statusChanges, {
    initialValue: this.requestLoginDetailsForm.status,
  });
  /** What is still to be done before the request can be sent. */
  protected readonly missing = computed(() => {
    // The order decides which hint comes first. With no school, an invalid form and no consent the
    // result is 'school'; once a school is chosen it becomes 'fields', then 'consent', and null
    // when the request may go. Consent comes last because it refers to the school.
    if (!this.school()) return 'school';
    if (this.status() !== 'VALID') return 'fields';
    return this.isAdult() ? null : 'consent';
  });
  protected readonly send = action((request: LoginDetailsRequest) => answerOf(this.orgs.requestLoginDetails(request)), {
    failureKey: 'LOGIN.detailsRequest.failed',
    inline: true,
  });

  constructor() {
    // The check is passed as a function, so that the form is looked at when the guard asks and not
    // now, while it is still untouched.
    guardUnsaved(() => this.requestLoginDetailsForm.dirty, this.send);
  }

  /** Typing again drops the school that was chosen, and with it the consent, which names that school. */
  protected schoolSelected(org: OrgSearchResult): void {
    // Choosing the same school again keeps the consent. The line also ends the call when no school
    // is set and the new value has no id either.
    if (org.id === this.school()?.id) return;
    // A value without an id is typed text and no school, so it is stored as null, and missing()
    // reports 'school' again.
    this.school.set(org.id ? org : null);
    this.isAdult.set(false);
  }

  /**
   * Repeats the check of missing() itself, so a submit that gets past the button, such as by the
   * Enter key, sends nothing incomplete.
   */
  protected async onSubmit(): Promise<void> {
    const orgId = this.school()?.id;
    if (!orgId || this.missing()) return;
    // Drops the empty fields, so that their keys are absent from the request instead of holding
    // empty strings. Only the test trims: a value with blanks around it is sent as typed.
    const filled = Object.entries(this.requestLoginDetailsForm.getRawValue()).filter(([, value]) => value.trim());
    // Without a truthy result the method ends here, and the form keeps its input and stays dirty
    // for another try.
    if (!(await this.send({ orgId, ...Object.fromEntries(filled) }))) return;
    // Has to come before the navigation below: the guard set up in the constructor goes by the
    // dirty flag and would still see unsaved input.
    this.requestLoginDetailsForm.markAsPristine();
    const data = { schoolName: this.schoolName() };
    const dialog = this.dialog.open(RegistrationLoginDetailsRequestDialogComponent, { data });
    // Waits until the dialog is closed, in whatever way. The default value keeps firstValueFrom
    // from rejecting if the stream completes without a value.
    await firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
    await this.router.navigateByUrl(routePaths.home);
  }
}
