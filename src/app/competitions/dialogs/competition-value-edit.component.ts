import { Component, computed, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';
import { CompetitionsDialogComponent } from './competitions-dialog.component';

/** The frame of a dialog that changes one thing of a battle, or of its whole series. */
@Component({
  selector: 'qlv-competition-value-edit',
  imports: [CompetitionsDialogComponent, DvButtonComponent, DvRadioGroupComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="title()">
      <ng-content />
      <div class="foot">
        @if (recurring()) {
          @let label = 'competition.applyTo' | translate;
          <strong>{{ label }}</strong>
          <dv-radio-group
            [ariaLabel]="label"
            [options]="[
              { value: false, label: ('competition.currentOnly2' | translate) },
              { value: true, label: ('competition.allRecurring' | translate) },
            ]"
            [(value)]="changeAll"
          />
        }
        @if (recurring() && copiesRules()) {
          <!-- Its place is kept free, so that the button stays where it is. -->
          <p role="status" [style.visibility]="changeAll() ? null : 'hidden'">
            {{ 'competition.seriesTakesRules' | translate }}
          </p>
        }
        <dv-button [text]="saveText() | translate" [disabled]="!canSave()" (onClick)="save()" />
      </div>
    </qlv-competitions-dialog>
  `,
  styles: `
    .foot {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2) var(--space-3);
      margin-block-start: var(--space-4);
    }
    p {
      flex: 1 1 16rem;
      margin: 0;
    }
    dv-button {
      margin-inline-start: auto;
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class CompetitionValueEditComponent {
  /** The translated title. */
  readonly title = input<string>();
  /** Key of the button's text. */
  readonly saveText = input('COMMON.saveChanges');
  readonly disabled = input(false);
  readonly recurring = input(false);
  /** Whether a change of the series gives its battles everything else of this one as well. */
  readonly copiesRules = input(false);

  /**
   * True when the change is for the whole series, false when it is for this battle only, and undefined when the battle
   * doesn't recur.
   */
  readonly onSave = output<boolean | undefined>();

  protected readonly changeAll = signal<boolean | undefined>(undefined);
  protected readonly canSave = computed(
    () => !this.disabled() && (!this.recurring() || this.changeAll() !== undefined),
  );

  /** Does what a press of the button does; hosts call it when Enter is pressed in a field. */
  save(): void {
    if (this.canSave()) this.onSave.emit(this.recurring() ? this.changeAll() : undefined);
  }
}
