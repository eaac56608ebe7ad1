/*
 * Shows the groups of a school as checkboxes and keeps the keys of the ticked ones in a model that
 * it shares with its parent. The options come from the loaded groups, and a box counts as ticked
 * when its key is in the model. A change of a box goes through toggle(), which either writes a new
 * list to the model or takes the tick back once the limit is reached. Pupils without a standard
 * year are shown as a count that can't be ticked.
 */
import { Component, computed, input, model } from '@angular/core';
import { type MatCheckboxChange, MatCheckboxModule } from '@angular/material/checkbox';
import type { WellbeingGroups } from '#app/core/net/endpoints/staff/wellbeing-records';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { counted } from '#app/staff/shown/counted';
import { groupOptions } from './group-keys';

/** The text above the list names this number too. */
const compareGroupLimit = 4;

/** Lists the classes, year groups and houses of a school, of which a few can be ticked. */
@Component({
  selector: 'qlv-group-picker',
  imports: [MatCheckboxModule, ReasonDirective],
  template: `
    <div class="stack" role="group" aria-labelledby="group-picker-title">
      <p id="group-picker-title">
        Pick up to 4 groups to compare.
        @if (maxReached()) {
          <strong class="limit">Limit reached - untick one to swap.</strong>
        }
      </p>
      <div class="cluster">
        @for (option of options(); track option.key) {
          <mat-checkbox
            class="chip"
            [class.chosen]="selected().includes(option.key)"
            [checked]="selected().includes(option.key)"
            (change)="toggle(option.key, $event)"
          >
            {{ option.name }} <small class="tag">{{ option.tag }}</small>
            <small class="text-dim">{{ counted(option.pupilCount, 'pupil') }}</small>
          </mat-checkbox>
        }
        @if (groups().unspecifiedYearPupils > 0) {
          <span
            class="chip unspecified"
            tabindex="0"
            qlvReason="Pupils whose year group isn't a standard Year 0–12 value; not selectable"
          >
            Unspecified year <small>{{ counted(groups().unspecifiedYearPupils, 'pupil') }}</small>
          </span>
        }
      </div>
    </div>
  `,
  styles: `
    p {
      margin: 0;
    }
    .limit {
      /* --warning is too light for text. */
      color: color-mix(in srgb, #92400e 80%, var(--on-surface));
    }
    .chip {
      padding-inline-end: var(--space-4);
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-full);
    }
    .chosen {
      border-color: var(--info);
      background: color-mix(in srgb, var(--info) 12%, var(--surface));
    }
    .tag {
      padding: 1px var(--space-2);
      border-radius: var(--radius-full);
      background: var(--surface-strong);
    }
    .unspecified {
      padding: var(--space-2) var(--space-4);
      border-style: dashed;
      color: var(--text-dim);
    }
  `,
})
export class GroupPickerComponent {
  readonly groups = input.required<WellbeingGroups>();
  /** Keys of the ticked groups, in the order in which they were ticked. */
  readonly selected = model.required<readonly string[]>();

  protected readonly counted = counted;
  /**
   * The keys made here are the ones that the model holds, so both must come from the same school
   * for a tick to show.
   */
  protected readonly options = computed(() => groupOptions(this.groups()));
  /**
   * Boxes stay enabled at the limit, so that a ticked one can still be unticked; the refusal
   * happens in toggle().
   */
  protected readonly maxReached = computed(() => this.selected().length >= compareGroupLimit);

  protected toggle(key: string, { source }: MatCheckboxChange): void {
    // The list is never changed in place: a signal compares by reference, so pushing to the same
    // array would go unnoticed.
    const selected = this.selected();
    // Removing comes before the limit is checked, otherwise four ticked groups could not be
    // swapped. With four ticked, a fifth box has already ticked itself by the time this runs. Its
    // key isn't added, so the bound value stays false and Angular has no change to write; the tick
    // therefore has to be taken back by hand.
    if (selected.includes(key)) this.selected.set(selected.filter((other) => other !== key));
    else if (!this.maxReached()) this.selected.set([...selected, key]);
    else source.checked = false;
  }
}
