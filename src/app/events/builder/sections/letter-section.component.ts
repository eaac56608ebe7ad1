/*
 * Edits one of two long texts of an event. The kind picks the wording from a table, the form
 * control of the same name and the request that writes the text, so one component serves both.
 * Re-building puts the service's text into the form and then shows it, while the preview button
 * shows whatever the form holds.
 */
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, computed, DestroyRef, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { action } from '#app/kit/state/action';
import type { EventEditor } from '#app/events/builder/form/event-editor';

/**
 * Each key must also be the name of a control in the editor's form, and each call the name of a
 * ViruApi method that takes an event's id. as const keeps these as literal types, which the lookup
 * of the method needs.
 */
const letters = {
  parentLetter: {
    heading: 'Parent Letters',
    title: 'Parent Letter',
    label: 'Parent letter content',
    rebuild: 'Re-build letter from server',
    call: 'buildParentLetter',
  },
  pressRelease: {
    heading: 'Press Release',
    title: 'Press Release',
    label: 'Press release content',
    rebuild: 'Re-build press release from server',
    call: 'buildPressRelease',
  },
} as const;

/** The letter to parents, or the press release. The service can write either of them from the saved event. */
@Component({
  selector: 'qlv-letter-section',
  imports: [CdkTextareaAutosize, DvAlertComponent, MatButton, MatInputModule, ReactiveFormsModule],
  template: `
    <h3>{{ letter().heading }}</h3>
    @if (editor().rulesChanged()) {
      <dv-alert variant="warning" [messageHtml]="warning()" />
    }
    <div class="cluster">
      <button matButton type="button" [disabled]="!editor().stored().id || rebuild.busy()" (click)="rebuild()">
        {{ letter().rebuild }}
      </button>
      @if (!editor().stored().id) {
        <span class="text-dim">Save the competition first</span>
      }
    </div>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ letter().label }}</mat-label>
      <textarea matInput cdkTextareaAutosize cdkAutosizeMinRows="6" [formControl]="control()"></textarea>
    </mat-form-field>
    <div><button matButton type="button" (click)="preview()">Basic preview in popup</button></div>
  `,
  host: { class: 'stack' },
})
export class LetterSectionComponent {
  private readonly api = inject(ViruApi);
  private readonly destroyRef = inject(DestroyRef);
  private readonly message = inject(MessageService);

  readonly editor = input.required<EventEditor>();
  readonly kind = input.required<keyof typeof letters>();

  protected readonly letter = computed(() => letters[this.kind()]);
  protected readonly control = computed(() => this.editor().form.controls[this.kind()]);
  /**
   * Shown as HTML, hence the markup. The button's name comes from the same entry as its label, so
   * the two match. Saving has to come first because the service writes from the saved event.
   */
  protected readonly warning = computed(
    () =>
      `Daily minutes limit or minimum class size has changed. Click <b>${this.letter().rebuild}</b> after saving to update this text.`,
  );

  protected readonly rebuild = action(async () => {
    // Replaces the whole text, including edits made by hand. The control is looked up before the
    // wait begins, so the answer lands in the control of the kind that was asked for. The
    // assertion relies on the button being disabled without a stored id.
    this.control().setValue(await answerOf(this.api[this.letter().call](this.editor().stored().id!)));
    // The control belongs to the editor and gets its text even if this section is gone by now;
    // only the popup is held back.
    if (!this.destroyRef.destroyed) this.preview();
  });

  protected preview(): void {
    this.message.alert({ title: this.letter().title, message: this.control().value });
  }
}
