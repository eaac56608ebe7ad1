/*
 * Holds the form for one marketing code and saves it. A save starts by reading the current list,
 * which serves both cases: an edit takes the code's latest values from it, and an addition uses it
 * to tell codes that were there before from the one just made. After that the opener's callback
 * runs and the dialog closes; on a failure it stays open with the form usable again.
 */
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { failureText, serverText } from '#app/core/net/clients/server-text';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { takeLatest } from '#app/kit/state/untouched-values';
import { MarketingApi, type MarketingCode } from '#app/commerce/subscriptions/api/marketing.api';

/** "Webinar" stands here for any marketing code. */
export interface WebinarEditData {
  /** The code to change; undefined to add one. */
  webinar?: MarketingCode;
  /** Called once the code is saved, even if the dialog was closed meanwhile. */
  saved: () => Promise<void>;
}

/** Adds or changes a marketing code. It closes with true once the code is saved. */
@Component({
  selector: 'qlv-admin-webinar-edit',
  imports: [CdkTextareaAutosize, DialogFormComponent, MatInputModule, ReactiveFormsModule],
  template: `
    <qlv-dialog-form white [formGroup]="form" [loading]="save.busy()" (submit)="save()">
      <span title>{{ data.webinar ? 'Edit Code' : 'New Code' }}</span>
      <div class="stack">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Marketing Code</mat-label>
          <input matInput formControlName="code" autocomplete="off" />
          @if (form.controls.code.hasError('maxlength')) {
            <mat-error>A code has at most 100 characters.</mat-error>
          }
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Description</mat-label>
          <textarea matInput cdkTextareaAutosize formControlName="description"></textarea>
        </mat-form-field>
      </div>
      <span save>Save</span>
    </qlv-dialog-form>
  `,
})
export class AdminWebinarEditComponent {
  protected readonly data = inject<WebinarEditData>(MAT_DIALOG_DATA);
  private readonly api = inject(MarketingApi);
  private readonly dialog = inject(MatDialogRef);

  protected readonly form = inject(NonNullableFormBuilder).group({
    code: [this.data.webinar?.code ?? '', [Validators.required, Validators.maxLength(100)]],
    description: this.data.webinar?.description ?? '',
  });

  protected readonly save = action(async () => {
    const id = this.data.webinar?.id;
    // Keeps the fields from being changed while the requests run.
    this.form.disable();
    try {
      // Nothing has been sent for saving yet, so this message holds whatever the reason was. The
      // save stops here, because both cases need the list.
      const before = await this.api.listCodes().catch((cause: unknown) => {
        throw new Error('The code was not saved.', { cause });
      });
      // Finds nothing for a new code, whose id is undefined, nor for one deleted in the meantime.
      const latest = before.find((code) => code.id === id);
      if (latest) takeLatest(this.form, latest);
      // Has to follow `takeLatest`, so that whatever it sets in the form is sent too.
      // `getRawValue` includes controls that are disabled, as these are now.
      const typed = this.form.getRawValue();
      await (id ? this.api.editCode(id, typed) : this.create(typed, before));
      await this.data.saved();
      this.dialog.close(true);
    } catch (failure) {
      // The service's own words about a save have been shown already; those about the list come as a cause, and haven't.
      if (!serverText(failure)) window.alert(failureText(failure) ?? 'The code was not saved.');
    } finally {
      // Runs after a failure as well, so the user can correct the code and save again.
      this.form.enable();
    }
  });

  private create(typed: Pick<MarketingCode, 'code' | 'description'>, before: MarketingCode[]): Promise<unknown> {
    // The text alone proves nothing, as an older code may have the same. If "SPRING" was there
    // with id 4 and the list now has it with ids 4 and 9, only 9 counts as new.
    const isNew = ({ id, code }: MarketingCode) => code === typed.code && !before.some((known) => known.id === id);
    // The check reads the list anew, since `before` dates from ahead of the request. It gives
    // undefined when no new code with this text is there.
    return despiteLostAnswer<unknown>(
      () => this.api.createCode(typed),
      async () => (await this.api.listCodes()).find(isNew),
    );
  }
}
