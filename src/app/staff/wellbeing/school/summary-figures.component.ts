/*
 * Derives tiles, a percentile range and two chart configurations from one summary. Everything is
 * computed from that input, so a new summary updates the whole view together. The component holds
 * no state of its own: the parent passes in the active flag and hears about a choice through the
 * flagged output.
 */
import { Component, computed, input, output } from '@angular/core';
import type { OrgWellbeingSummary } from '#app/core/net/endpoints/staff/wellbeing-records';
import { FigureTileComponent } from '#app/staff/wellbeing/pieces/figure-tile.component';
import { SavedChartComponent } from '#app/staff/wellbeing/pieces/saved-chart.component';
import { trendChartConfig, yearGroupChartConfig } from './org-charts';
import type { PupilFlagFilter } from './pupil-flags';

interface FlaggedTile {
  count: number;
  caption: string;
  detail?: string;
  /** If this is set, pressing the number lists the pupils behind it. */
  flag?: PupilFlagFilter;
}

/** Shows the most important figures and the charts of a school or a trust. */
@Component({
  selector: 'qlv-summary-figures',
  imports: [FigureTileComponent, SavedChartComponent],
  templateUrl: './summary-figures.component.html',
  styles: `
    .tiles {
      --column-width: 150px;
      align-items: stretch;
      gap: var(--space-3);
    }
    .mark {
      padding: 0 var(--space-2);
      border: 1px solid currentcolor;
      border-radius: var(--radius-full);
      font-size: var(--text-sm);
      font-weight: 500;
    }
    .charts {
      --column-width: max(340px, 34%);
    }
  `,
  host: { class: 'stack' },
})
export class SummaryFiguresComponent {
  readonly summary = input.required<OrgWellbeingSummary>();
  readonly activeFlag = input<PupilFlagFilter | null>(null);

  readonly flagged = output<PupilFlagFilter>();

  /**
   * With a p25 of 20 and a p75 of 75 this reads "20–75 (p25–p75)".
   */
  protected readonly range = computed(() => {
    const { p25MinsPerWeek, p75MinsPerWeek } = this.summary().distribution;
    return `${p25MinsPerWeek}–${p75MinsPerWeek} (p25–p75)`;
  });
  /**
   * A tile without a flag only shows its number.
   */
  protected readonly tiles = computed((): FlaggedTile[] => {
    const { flags, detailAvailable } = this.summary();
    const heavy = { count: flags.heavyUsagePupils, caption: 'Heavy-usage pupils' };
    const outliers = {
      count: flags.statisticalOutliers,
      caption: 'Statistical outliers',
      detail: `> ${flags.statThresholdMinsPerWeek} mins/week`,
    };
    // Without details about pupils there is no list to open, so only two tiles remain and neither
    // has a flag. A trust summary that lacks detailAvailable ends here.
    if (!detailAvailable) return [heavy, outliers];
    return [
      { ...heavy, flag: 'heavyTotal' },
      outliers,
      { count: flags.lateNightPupils ?? 0, caption: 'Late-night pupils', flag: 'lateNight' },
      { count: flags.heavyOutOfSchoolPupils ?? 0, caption: 'Heavy out-of-school pupils', flag: 'heavyOut' },
    ];
  });
  protected readonly pooled = computed(() => (this.summary().kind === 'trust' ? ', pooled across the trust' : ''));
  protected readonly yearGroupChart = computed(() => yearGroupChartConfig(this.summary().byYearGroup));
  protected readonly trendChart = computed(() => trendChartConfig(this.summary().trend));

  /**
   * With a flag, the label names the action: 3 gives "Show 3 heavy-usage pupils". Without one it
   * states the figure: 2 gives "Statistical outliers: 2 (flagged)", while 0 gets no suffix.
   */
  protected labelOf({ count, caption, flag }: FlaggedTile): string {
    if (flag) return `Show ${count} ${caption.toLowerCase()}`;
    return `${caption}: ${count}${count > 0 ? ' (flagged)' : ''}`;
  }
}
