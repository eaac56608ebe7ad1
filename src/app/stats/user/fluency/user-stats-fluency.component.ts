/*
 * Loads the history of one pupil as a list of days and keeps track of which day and which table
 * are in focus. `classData` follows the pupil's id, `selectedIndex` points into its list and
 * starts at the latest day, and `peekedTables` holds the table that is pointed at or pinned. While
 * the list loads, the host has the class `waiting`, which reserves the height.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { a11yThemes } from '#app/core/display/theme/theme-records';
import { AppStore } from '#app/core/state/app.store';
import { FluencySliderComponent } from '#app/game/stats/heatmap/fluency-slider.component';
import { groupedTables } from '#app/game/stats/heatmap/grid/shown-tables';
import { HeatmapComponent } from '#app/game/stats/heatmap/heatmap.component';
import { HeatmapLegendSmComponent } from '#app/game/stats/heatmap/legend/heatmap-legend-sm.component';
import { HeatmapLegendComponent } from '#app/game/stats/heatmap/legend/heatmap-legend.component';
import { StatsService } from '#app/game/stats/stats.service';
import { Loaded } from '#app/kit/state/loaded.component';
import { StatsSubsectionComponent } from '#app/stats/user/frames/stats-subsection.component';
import { firstNameOf, type StatsUser } from '#app/stats/user/stats-user';
import { FluencyBreakdownHeadlinesComponent } from './fluency-breakdown-headlines.component';

/** Shows how quickly a pupil has answered each table and each question, on any day since they began. */
@Component({
  selector: 'qlv-user-stats-fluency',
  imports: [
    FluencyBreakdownHeadlinesComponent,
    FluencySliderComponent,
    HeatmapComponent,
    HeatmapLegendComponent,
    HeatmapLegendSmComponent,
    Loaded,
    StatsSubsectionComponent,
    TranslatePipe,
  ],
  templateUrl: './user-stats-fluency.component.html',
  styles: `
    :host {
      display: block;
      max-inline-size: 1000px;
      margin-inline: auto;
    }
    /* While this loads, the panels below stay out of sight: they would move away under the finger. On a phone it becomes
       higher than the window. */
    :host(.waiting) {
      min-block-size: max(100dvh, 1030px);
    }
    qlv-heatmap {
      min-block-size: 400px;
    }
    .no-data {
      box-shadow: none;
      text-align: center;
    }
  `,
  host: { '[class.waiting]': 'classData.isLoading()' },
})
export class UserStatsFluencyComponent {
  protected readonly store = inject(AppStore);
  private readonly stats = inject(StatsService);

  readonly user = input.required<StatsUser>();

  protected readonly tables = groupedTables;
  protected readonly name = computed(() => firstNameOf(this.user()));
  /**
   * The setting for colour blindness counts for everybody. A heatmap theme from `a11yThemes`
   * counts only if the signed-in user is a manager.
   */
  protected readonly isColourBlind = computed(() => {
    const { heatmapTheme, colourBlind } = this.store.settings;
    return !!colourBlind || (this.store.isManager && a11yThemes.some(({ themeId }) => themeId === heatmapTheme));
  });

  /**
   * The id is a computed number, so a new `user` object with the same id doesn't load the history
   * again.
   */
  protected readonly classData = resource({
    params: computed(() => Number(this.user().id)),
    loader: async ({ params }) => {
      // With a pupil's id, it doesn't matter which class is named.
      const [days] = await this.stats.classHeatmapHistory(0, params);
      return days;
    },
  });
  /**
   * Can be moved to another day, but returns to the last one when a new history arrives: 30 days
   * give index 29. While there is no value it is 0, and an empty history gives -1, so check the
   * length before using it as a place in the list.
   */
  protected readonly selectedIndex = linkedSignal(() =>
    this.classData.hasValue() ? this.classData.value().length - 1 : 0,
  );
  /**
   * A list, although `tablePeek` puts at most one table into it. Null means that no table stands
   * out.
   */
  protected readonly peekedTables = signal<readonly number[] | null>(null);

  /**
   * Null comes when the pointer leaves and no table is pinned, when a pinned table is let go, or
   * from the entry for the average. It is passed on as null and not as an empty list.
   */
  protected tablePeek(table: number | null): void {
    this.peekedTables.set(table ? [table] : null);
  }
}
