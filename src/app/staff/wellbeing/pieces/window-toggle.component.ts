/*
 * Offers the periods as toggle buttons and writes the chosen number of days straight into the
 * two-way bound signal of the parent.
 */
import { Component, model } from '@angular/core';
import { MatButtonToggleModule } from '@angular/material/button-toggle';

/** How many days the figures can look back. */
const windows = [30, 60, 90] as const;
/**
 * Used elsewhere as the first choice, so it must be one of `windows`; otherwise no button would be
 * shown as chosen.
 */
export const widestWindow = 90;

@Component({
  selector: 'qlv-window-toggle',
  imports: [MatButtonToggleModule],
  template: `
    <mat-button-toggle-group
      aria-label="Time window"
      hideSingleSelectionIndicator
      [value]="windowDays()"
      (change)="windowDays.set($event.value)"
    >
      @for (days of windows; track days) {
        <mat-button-toggle [value]="days">{{ days }} days</mat-button-toggle>
      }
    </mat-button-toggle-group>
  `,
})
export class WindowToggleComponent {
  readonly windowDays = model.required<number>();

  protected readonly windows = windows;
}
