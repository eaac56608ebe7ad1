/*
 * Edits subject and body of an event's two e-mails, one for active and one for inactive users.
 * emailKinds leads from a kind to the names of its two form controls, and both the template and
 * the preview go through it, so they can't end up on different fields. The editor fills in the
 * default texts by kind. For a preview the service gets the texts now in the form together with
 * the id of the stored event.
 */
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, DestroyRef, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import { EmailPreviewDialogComponent } from '#app/events/builder/dialogs/email-preview-dialog.component';
import { ViruBuilderEmailCodesDialogComponent } from '#app/events/builder/dialogs/viru-builder-email-codes-dialog.component';
import { type EmailKind, emailKinds, type EventEditor } from '#app/events/builder/form/event-editor';

/**
 * Both kinds share one set of codes, so the button for them stands in the first group only.
 * Re-building depends on the loaded e-mail settings and works for a new event as well, while a
 * preview depends on a stored id.
 */
@Component({
  selector: 'qlv-emails-section',
  imports: [CdkTextareaAutosize, MatButton, MatInputModule, ReactiveFormsModule],
  template: `
    @for (email of emails; track email) {
      <div class="stack" role="group" [attr.aria-label]="email.heading" [formGroup]="editor().form">
        <div class="page-head">
          <h3>{{ email.heading }}</h3>
          @if ($first) {
            <button matButton="outlined" type="button" (click)="showEmailCodes()">Show Email Codes</button>
          }
        </div>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Subject Line</mat-label>
          <input matInput autocomplete="off" [formControlName]="controls[email.kind].title" />
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Body</mat-label>
          <textarea
            matInput
            cdkTextareaAutosize
            cdkAutosizeMinRows="6"
            [formControlName]="controls[email.kind].body"
          ></textarea>
        </mat-form-field>
        <div class="cluster">
          <button
            matButton
            type="button"
            [disabled]="!editor().choices().emailSettings || editor().saving()"
            (click)="editor().loadDefaultEmailTmpl(email.kind)"
          >
            Re-build letter
          </button>
          <button matButton type="button" [disabled]="!editor().stored().id" (click)="preview(email.kind)">
            Preview
          </button>
          @if (!editor().stored().id) {
            <span class="text-dim">Save the competition first</span>
          }
        </div>
      </div>
    }
  `,
  host: { class: 'stack' },
})
export class EmailsSectionComponent {
  private readonly api = inject(ViruApi);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);
  private readonly store = inject(AppStore);

  readonly editor = input.required<EventEditor>();

  protected readonly controls = emailKinds;
  /**
   * The order here is the order on the page, and it decides which group carries the button for the
   * codes. The objects are made once, so tracking by identity keeps the rendered groups.
   */
  protected readonly emails: { kind: EmailKind; heading: string }[] = [
    { kind: 'existing', heading: 'Active Users Email' },
    { kind: 'expired', heading: 'Inactive Users Email' },
  ];

  /** The service returns the finished e-mail without sending it. */
  protected readonly preview = action(
    async (kind: EmailKind) => {
      const { title, body } = emailKinds[kind];
      // Read from the form and not from the stored event, so the preview shows edits that aren't
      // saved yet.
      const value = this.editor().value();
      // The Preview button is disabled until the event has an id, and the assertion relies on
      // that.
      const id = this.editor().stored().id!;
      // Also needs a user in the store, whose id goes along with the request.
      const data = await answerOf(this.api.sendTestEmail(value[title], value[body], id, this.store.user!.id, true));
      // The answer may arrive after the section has left the page. Without this check the dialog
      // would open over whatever the user is looking at by then.
      if (this.destroyRef.destroyed) return;
      this.dialog.open(EmailPreviewDialogComponent, { data, width: '720px' });
    },
    { opens: true },
  );

  protected showEmailCodes(): void {
    const data = this.editor().choices().emailSettings;
    this.dialog.open(ViruBuilderEmailCodesDialogComponent, { data, width: '560px' });
  }
}
