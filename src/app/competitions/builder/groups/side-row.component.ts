/*
 * Shows one group as a row with a switch, its number of members and, on request, their names. The
 * host owns whether the group is chosen: the switch reflects `chosen` and reports a flip through
 * `chosenChange`. Only the opened or closed state of the list of names lives here. The number
 * derived from `count` decides whether the switch can be turned on, whether the name is dimmed and
 * which text stands beside it.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CompetitionGroupCount } from '#app/core/net/endpoints/competition/competition-records';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';

/** A class, a year group or a custom group that can be made a side of a battle. */
@Component({
  selector: 'qlv-side-row',
  imports: [DvIconComponent, DvSlideToggleComponent, TranslatePipe],
  template: `
    <div class="line">
      <!-- A side that has lost its members can still be taken out. -->
      <!-- eslint-disable-next-line @angular-eslint/template/label-has-associated-control -- the switch is a button -->
      <label>
        <dv-slide-toggle
          [ariaLabel]="name()"
          [checked]="chosen()"
          [disabled]="!userCount() && !chosen()"
          (change)="chosenChange.emit($event.checked)"
        />
        @if (favourite()) {
          <dv-icon svgIcon="star" [size]="20" />
        }
        <span [class.text-dim]="!userCount()">{{ name() }}</span>
      </label>
      @if (!userCount()) {
        <span class="count text-dim">{{ 'competition.groupHasNoUsers' | translate }}</span>
      } @else if (showCount()) {
        <span class="count text-dim">{{ 'competition.users' | translate: { count: userCount() } }}</span>
      }
      @if (expandable()) {
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'competitionBuilder.membersOf' | translate: { name: name() }"
          [attr.aria-expanded]="expanded()"
          (click)="expanded.set(!expanded())"
        >
          <dv-icon [fontIcon]="expanded() ? 'keyboard_arrow_up' : 'keyboard_arrow_down'" />
        </button>
      }
    </div>
    @if (expanded()) {
      <ul>
        @for (member of members(); track $index) {
          <li>{{ member }}</li>
        }
      </ul>
    }
  `,
  styles: `
    :host {
      display: block;
      border-block-end: 1px solid var(--line);
    }
    .line,
    label {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-block-size: var(--touch);
    }
    label {
      margin-inline-end: auto;
      overflow-wrap: anywhere;
    }
    label:has(:enabled) {
      cursor: pointer;
    }
    .count {
      flex: none;
      font-size: var(--text-sm);
    }
    ul {
      margin: 0 0 var(--space-3);
      padding-inline-start: var(--space-8);
      list-style: none;
    }
  `,
})
export class SideRowComponent {
  readonly name = input.required<string>();
  /**
   * Also decides whether an empty group's switch works: with 0 members it is enabled while this is
   * true, and disabled once the host sets it to false.
   */
  readonly chosen = input.required<boolean>();
  readonly favourite = input(false);
  /** How many belong to the group, and their names. Missing for a group without members. */
  readonly count = input<CompetitionGroupCount>();
  /**
   * Has no effect on a group without members, which shows the text saying so either way.
   */
  readonly showCount = input(false);
  /** Adds a button that shows the members' names. */
  readonly expandable = input(false);
  readonly chosenChange = output<boolean>();

  protected readonly expanded = signal(false);
  /**
   * A missing count and a count of 0 both give 0, so the row treats them alike.
   */
  protected readonly userCount = computed(() => Number(this.count()?.userCount ?? 0));
  /**
   * Turns the comma-separated names into a list, so "Ann, Bob," becomes "Ann" and "Bob". The
   * filter is needed even without names, since splitting an empty string gives one empty entry,
   * which would show as a blank line. Equal names are kept, which is why the template tracks them
   * by index.
   */
  protected readonly members = computed(() =>
    (this.count()?.userNames ?? '')
      .split(',')
      .map((name) => name.trim())
      .filter(Boolean),
  );
}
