/*
 * Loads the report on one pupil for the chosen number of days and turns it into tiles, notes and
 * charts. The pupil's id and the period are the parameters of the resource, so a change of either
 * starts a new request. The charts and the note on days are computed from the current report,
 * while the header line reads the kept one. The tile methods instead take a report as their
 * argument.
 */
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { UserWellbeingReport } from '#app/core/net/endpoints/staff/wellbeing-records';
import { counted } from '#app/staff/shown/counted';
import { perWeek } from '#app/staff/wellbeing/classes/comparison-summary';
import { FigureTileComponent, type TileTone } from '#app/staff/wellbeing/pieces/figure-tile.component';
import { keptValue } from '#app/kit/state/kept-value';
import { LoadStatusComponent } from '#app/staff/wellbeing/pieces/load-status.component';
import { cappedDays } from '#app/staff/wellbeing/pieces/national-event';
import { SavedChartComponent } from '#app/staff/wellbeing/pieces/saved-chart.component';
import { widestWindow, WindowToggleComponent } from '#app/staff/wellbeing/pieces/window-toggle.component';
import { gameMixChart, hourChart, periodChart, playRhythmChart, purchasesChart } from './user-charts';

/**
 * Has the same fields as the inputs of the figure tile that can be filled from a report. `figure`
 * may be text, for a percentage or a dash.
 */
interface Tile {
  figure: string | number;
  caption: string;
  detail?: string;
  tone?: TileTone;
}

/** Shows how much one pupil plays, when and what. */
@Component({
  selector: 'qlv-admin-digital-wellbeing-panels',
  imports: [FigureTileComponent, LoadStatusComponent, SavedChartComponent, WindowToggleComponent],
  templateUrl: './admin-digital-wellbeing-panels.component.html',
  styles: `
    .tiles {
      --column-width: 150px;
      align-items: stretch;
      gap: var(--space-3);
    }
    .charts {
      --column-width: max(340px, 34%);
    }
    p {
      margin: 0;
    }
  `,
  host: { class: 'stack' },
})
export class AdminDigitalWellbeingPanelsComponent {
  private readonly api = inject(AdminApi);

  readonly userId = input.required<number>();

  protected readonly counted = counted;
  protected readonly windowDays = signal(widestWindow);
  /**
   * Both signals must be read in `params`, because signals read inside the loader aren't tracked
   * and wouldn't cause a new request.
   */
  protected readonly report = resource({
    params: () => ({ userId: this.userId(), days: this.windowDays() }),
    loader: ({ params: { userId, days } }) => this.api.getDigitalWellbeing(userId, days),
  });
  private readonly kept = keptValue(this.report, this.userId);
  /**
   * `hasValue()` is asked first because reading the value of a failed resource throws. After a
   * change of pupil or period this is null until the new report arrives, so old minutes are never
   * divided by a new number of days in the charts.
   */
  protected readonly shown = computed(() => (this.report.hasValue() ? this.report.value() : null));

  /**
   * The empty object lets the fields be taken apart while there is no report. Any source other
   * than `org` is worded as the default hours.
   */
  protected readonly headerLine = computed(() => {
    const { schoolHours, timezone = '' } = this.kept() ?? {};
    const hours = schoolHours?.source === 'org' ? 'school-configured' : 'default (Mon–Fri 08:30–15:30)';
    return `School hours: ${hours} · timezone ${timezone}`;
  });

  /**
   * Tiles that warn about habits. A count above 0 gives a tile its tone, so 0 late-night games
   * stay plain and 1 turns the tile to `alert`. The dwell ratio is different: its tone comes from
   * a flag in the report, not from a limit here, and a missing ratio is shown as a dash.
   */
  protected headlines({ flags, dwell }: UserWellbeingReport): Tile[] {
    const toneOf = (flagged: boolean, tone: TileTone) => (flagged ? tone : 'plain');
    return [
      {
        figure: flags.heavyInSchoolDays,
        caption: 'days >30 min in school',
        detail: 'directed practice',
        tone: toneOf(flags.heavyInSchoolDays > 0, 'warning'),
      },
      {
        figure: flags.heavyOutOfSchoolDays,
        caption: 'days >30 min out of school',
        detail: 'self-driven heavy play',
        tone: toneOf(flags.heavyOutOfSchoolDays > 0, 'alert'),
      },
      {
        figure: flags.lateNightGames,
        caption: 'late-night games',
        detail: '21:00–06:00 local',
        tone: toneOf(flags.lateNightGames > 0, 'alert'),
      },
      {
        figure: dwell.spanToPlayRatio ?? '–',
        caption: 'dwell span:play ratio',
        detail: 'time on site vs in games',
        tone: toneOf(flags.highDwellRatio, 'warning'),
      },
      { figure: `${flags.weekendSharePct}%`, caption: 'weekend share of play', detail: 'informational' },
    ];
  }

  /**
   * Totals are converted to weekly figures with the chosen period, so the report passed in must
   * cover that same period. Sessions and the median are shown as the report gives them.
   */
  protected dwellTiles({ dwell }: UserWellbeingReport): Tile[] {
    return [
      { figure: dwell.sessions, caption: 'sessions (>1h gap = new)' },
      { figure: perWeek(dwell.playMins, this.windowDays()), caption: 'minutes in games /week' },
      { figure: perWeek(dwell.spanMins, this.windowDays()), caption: 'minutes on site (span) /week' },
      { figure: dwell.medianSessionSpanMins ?? '–', caption: 'median session span (min)' },
    ];
  }

  /**
   * Joins up to three sentences. A type of day without statistics yields undefined, which the
   * filter drops, so no gap or stray space remains. Without a report only the sentence about
   * capped days is left.
   */
  protected readonly dayNote = computed(() => {
    const statsOf = (type: string) => this.shown()?.perDayStats.find(({ dayType }) => dayType === type);
    const [school, weekend] = [statsOf('school_day'), statsOf('weekend')];
    return [
      school &&
        `School days: median ${school.median} min/active day (middle 50%: ${school.p25}–${school.p75} min, ${counted(school.activeDays, 'active day')}).`,
      weekend && `Weekends: median ${weekend.median} min (${counted(weekend.activeDays, 'active day')}).`,
      cappedDays,
    ]
      .filter(Boolean)
      .join(' ');
  });
  /**
   * Being computed, the configurations stay the same objects until the report or the period
   * changes, so the chart components aren't given new inputs at each check.
   */
  protected readonly charts = computed(() => {
    const report = this.shown();
    return (
      report && {
        playRhythm: playRhythmChart(report),
        timeOfDay: periodChart(report, this.windowDays()),
        hourProfile: hourChart(report),
        gameMix: gameMixChart(report),
        shop: purchasesChart(report),
      }
    );
  });
}
