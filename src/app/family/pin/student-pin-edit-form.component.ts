/*
 * Shows a learner's PIN on a button that opens the PIN dialog, and tells the parent when a new one
 * was set. The boxes show the PIN chosen here, or that of the draft as long as none was chosen.
 * The draft isn't written to: a new PIN leaves through the output, and storing it is up to the
 * parent.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import type { MemberDraft } from '#app/family/data/member-draft';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { ManagePinEditDialogComponent } from './manage-pin-edit-dialog.component';
import { PinBoxesComponent } from './pin-boxes.component';

/** The PIN in the form of a learner. It is saved with that form. */
@Component({
  selector: 'qlv-student-pin-edit-form',
  imports: [PinBoxesComponent, TranslatePipe],
  template: `
    <button type="button" aria-haspopup="dialog" (click)="edit()">
      <span>
        <b>{{ 'studentEdit.pin' | translate }}*</b>&ngsp;
        <small class="text-dim">{{ 'studentEdit.edit' | translate }}</small>
      </span>
      <qlv-pin-boxes [pin]="pin()" />
    </button>
  `,
  styles: `
    button {
      display: grid;
      gap: var(--space-2);
      padding: var(--space-3);
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-md);
      background: none;
      color: inherit;
      font: inherit;
      text-align: var(--line-start);
      cursor: pointer;
    }
  `,
})
export class StudentPinEditFormComponent {
  private readonly store = inject(AppStore);
  private readonly dialog = inject(DialogService);

  readonly user = input.required<MemberDraft>();
  readonly update = output<string>();

  /**
   * Null means that no PIN was set here yet, so the computed below falls back to the draft.
   */
  private readonly chosen = signal<string | null>(null);
  /** The chosen PIN is shown even if the record is loaded anew before it was saved. */
  protected readonly pin = computed(() => this.chosen() ?? this.user().pin);

  protected async edit(): Promise<void> {
    // The dialog's template drops its own padding in the mobile build too, so the panel classes
    // and that template belong together.
    const dialog = this.dialog.open<ManagePinEditDialogComponent, unknown, string>(ManagePinEditDialogComponent, {
      data: { user: this.user() },
      panelClass: this.store.isMobileBuild ? ['padding-0', 'auto-width'] : [],
    });
    const pin = await firstValueFrom(dialog.afterClosed());
    // Cancel closes with undefined, as does a click beside the dialog. Then the boxes stay as they
    // were and the parent hears nothing.
    if (!pin) return;
    this.chosen.set(pin);
    this.update.emit(pin);
  }
}
