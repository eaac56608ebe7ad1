import { booleanAttribute, Component, computed, effect, inject, input, output, signal } from '@angular/core';
import type { AbstractControl, FormControlStatus } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { ChosenFocusDirective } from './chosen-focus.directive';
import { DialogTextDirective } from './dialog-text.directive';
import { DialogToolbarComponent } from './dialog-toolbar.component';

/**
 * The frame of dialogs that edit a form. Saving is a real submission: the native event rises to this element, where the
 * owner listens to `submit` or to its form group's `ngSubmit`. The owner saves and closes.
 */
@Component({
  selector: 'qlv-dialog-form',
  imports: [
    DialogTextDirective,
    DialogToolbarComponent,
    MatButton,
    MatDialogTitle,
    MatProgressBar,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  templateUrl: './dialog-form.component.html',
  styleUrl: './dialog-form.component.scss',
  hostDirectives: [ChosenFocusDirective],
  host: { '[class.cogwick]': 'isCogwick()' },
})
export class DialogFormComponent {
  private readonly dialog = inject(MatDialogRef, { optional: true });

  /** The form to save. While it isn't valid, the save button is disabled. */
  readonly formGroup = input<AbstractControl | null>();
  /** The same form by another name; it counts only while `formGroup` has given none. */
  readonly form = input<AbstractControl | null>();
  /** Unless null, this alone decides whether saving is possible. */
  readonly buttonValidity = input<boolean | null>(null);
  /** A condition of the screen's own: unless it holds too, nothing can be saved. */
  readonly customValidator = input(true);
  readonly loading = input(false);
  /** Text of a button for another action, which takes the place of saving. */
  readonly action2Text = input<string>();
  readonly noActions = input(false);
  readonly removeClose = input(false);
  readonly hideTitle = input(false);
  readonly cancelDescription = input<string>();
  readonly cancelDisabled = input(false);
  readonly white = input(false, { transform: booleanAttribute });
  readonly transparentBackground = input(false);
  readonly withoutMargin = input(false);
  /** Names for the guided tours of the help chat. */
  readonly saveIntercomAtt = input('');
  readonly actionsIntercomAtt = input('');
  readonly isCogwick = input(false);

  // Screens may pass these too; they change nothing. No style sheet knows the class that the first one sets.
  readonly displayBlock = input(false);
  readonly maxHeight = input<unknown>();
  readonly noHolder = input(false);

  readonly closing = output<true>();
  readonly action2 = output<void>();

  private readonly lateGroup = signal<AbstractControl | null>(null);
  protected readonly group = computed(() => this.formGroup() ?? this.lateGroup());
  private readonly status = signal<FormControlStatus | null>(null);
  protected readonly showProgress = computed(() => this.status() === 'DISABLED' || this.loading());
  protected readonly canSave = computed(
    () => this.buttonValidity() ?? (!!this.group() && this.status() === 'VALID' && this.customValidator()),
  );

  constructor() {
    effect(() => {
      const form = this.form();
      if (form && !this.group()) this.lateGroup.set(form);
    });
    effect((onCleanup) => {
      const group = this.group();
      this.status.set(group?.status ?? null);
      const changes = group?.statusChanges.subscribe(() => this.status.set(group.status));
      onCleanup(() => changes?.unsubscribe());
    });
  }

  protected submitted(event: Event): void {
    event.preventDefault();
    // Enter in a lone field submits even where there is no save button.
    if (!this.noActions() && (this.action2Text() || !this.canSave())) event.stopPropagation();
  }

  protected cancel(): void {
    this.dialog?.close();
    this.closing.emit(true);
  }
}
