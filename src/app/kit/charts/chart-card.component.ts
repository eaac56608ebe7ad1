/*
 * Lays out what a page projects around a chart: a title row with a camera button, the chart
 * beneath, and on request a section with toggles and options. Nothing is drawn or saved here; a
 * press of the camera only emits, and the listening page has to act on it. Projected elements are
 * sorted by the attributes title, chart, toggles and options, so one that has none of these shows
 * up nowhere.
 */
import { Component, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Frame for a chart on the staff's pages. The page makes the picture that the camera asks for. */
@Component({
  selector: 'qlv-chart-card',
  imports: [DvIconComponent, MatTooltip, TranslatePipe],
  template: `
    <div class="top">
      <ng-content select="[title]" />
      <span class="gap"></span>
      <button
        type="button"
        class="icon-button camera"
        [matTooltip]="'table.downloadChart' | translate"
        [attr.aria-label]="'table.downloadChart' | translate"
        (click)="snapShot.emit(true)"
      >
        <dv-icon fontIcon="photo_camera" [isSolid]="true" [size]="30" />
      </button>
    </div>
    <div class="chart"><ng-content select="[chart]" /></div>
    @if (hasToggleSection()) {
      <div class="toggles">
        <div>
          <p>
            {{ toggleSectionTitle() }}
            <small>{{ 'table.clickToToggle' | translate }}</small>
          </p>
          <ng-content select="[toggles]" />
        </div>
        <span class="gap"></span>
        <ng-content select="[options]" />
      </div>
    }
  `,
  host: { class: 'bg-w' },
  styles: `
    :host {
      display: block;
      padding: var(--space-4);
      border-radius: var(--radius-lg);
    }
    .top {
      display: flex;
      align-items: center;
      margin-inline-start: var(--space-2);
      font: 700 var(--text-lg) / 1.2 var(--font-display);
    }
    .gap {
      flex: 1;
    }
    .camera {
      transition: scale var(--motion) var(--ease);
    }
    .camera:hover {
      scale: 1.1;
    }
    .chart {
      margin-block-start: var(--space-4);
    }
    .toggles {
      display: flex;
      flex-wrap: wrap;
      gap: 16px;
      margin-block-start: var(--space-4);
    }
    small {
      color: var(--on-surface-dim);
    }
  `,
})
export class ChartCardComponent {
  /**
   * Unset counts as false: the projected toggles and options then stay out of sight, though the
   * page still creates them.
   */
  readonly hasToggleSection = input<boolean>();
  /**
   * Shown as given, so a page passes it translated already; only the hint after it is translated
   * here.
   */
  readonly toggleSectionTitle = input<string>();

  readonly snapShot = output<true>();
}
