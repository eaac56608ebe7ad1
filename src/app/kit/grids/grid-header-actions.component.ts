/*
 * Draws a strip with filter buttons at the start and action buttons at the end, from lists that
 * the parent passes in. The component keeps no selection of its own: a click on a filter only
 * emits its value, and the highlight moves once the parent passes that value back as the selected
 * one. Actions need no output, since each brings its own function to call.
 */
import { Component, input, output } from '@angular/core';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvSegmentedButtonComponent } from '#app/kit/dv/chips/dv-segmented-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

export interface GridHeaderAction {
  label: string;
  disabled?: boolean;
  /** A symbol of the icon font, and its size in pixels. */
  icon?: string;
  /**
   * Counts only together with an icon; without a size the icon gets 20.
   */
  iconSize?: number;
  onClick: () => void;
}

export interface GridHeaderFilter<Value = unknown> {
  label: string;
  /**
   * Compared with === against the selected filter, so an object has to be the same instance to
   * show as selected.
   */
  value: Value;
}

/** Filters and actions between the top row of a grid and the grid itself. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ag-grid-header-actions',
  imports: [DvButtonOutlinedComponent, DvIconComponent, DvSegmentedButtonComponent],
  template: `
    @if (filters().length) {
      <div class="filters" role="group">
        @for (filter of filters(); track $index) {
          <dv-segmented-button
            [label]="filter.label"
            [customClass]="filter.value === selectedFilter() ? 'filter-selected' : 'filter-unselected'"
            [ariaPressed]="filter.value === selectedFilter()"
            (clicked)="filterChange.emit(filter.value)"
          />
        }
      </div>
    }
    <span class="gap"></span>
    @for (action of actions(); track $index) {
      <dv-button-outlined
        size="sm"
        iconGap="sm"
        [text]="action.label"
        [disabled]="!!action.disabled"
        (onClick)="action.onClick()"
      >
        @if (action.icon) {
          <dv-icon leftIcon [fontIcon]="action.icon" [size]="action.iconSize ?? 20" />
        }
      </dv-button-outlined>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2);
      padding: var(--space-2) var(--space-3) var(--space-3);
    }
    .filters {
      display: flex;
      border: 1px solid var(--line-strong);
      border-radius: var(--space-3);
      overflow: hidden;
    }
    .gap {
      flex: 1;
    }
  `,
})
export class GridHeaderActionsComponent {
  readonly actions = input<readonly GridHeaderAction[]>([]);
  readonly filters = input<readonly GridHeaderFilter[]>([]);
  readonly selectedFilter = input<unknown>('');

  /**
   * Emits on each reported click, without checking whether that filter is already selected.
   */
  readonly filterChange = output<unknown>();
}
