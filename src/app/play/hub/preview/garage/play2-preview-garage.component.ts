import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { AutoSchedule } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { GameService } from '#app/game/engine/game.service';
import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { extraTables } from '#app/game/stats/facts/question-cache';
import { groupedTables } from '#app/game/stats/heatmap/grid/shown-tables';
import { HeatmapComponent } from '#app/game/stats/heatmap/heatmap.component';
import { StatsService } from '#app/game/stats/stats.service';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { TimestablesEditComponent } from '#app/game/tables/timestables-edit.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { TablesListComponent } from './tables-list.component';

/** What the next Garage game asks: the tables that were set, and the facts in them that the pupil needs most. */
@Component({
  selector: 'qlv-play2-preview-garage',
  imports: [
    HeatmapComponent,
    LoadingComponent,
    NotLoadedComponent,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    TablesListComponent,
    TimestablesEditComponent,
    TranslatePipe,
  ],
  templateUrl: './play2-preview-garage.component.html',
  styleUrl: './play2-preview-garage.component.scss',
  host: { '(window:online)': 'savePendingMinutes()' },
})
export class Play2PreviewGarageComponent {
  protected readonly store = inject(AppStore);
  private readonly userStats = inject(UserStatsService);
  private readonly stats = inject(StatsService);
  private readonly gameService = inject(GameService);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly autoSchedule = input<AutoSchedule>();
  readonly gameStarted = output<GameModeSettings>();

  protected readonly minuteChoices = [1, 2, 3];
  protected readonly gameMinutes = computed(() => Number(this.store.settings.garageTime) || 1);
  protected readonly matrix = signal<HeatmapMatrix | null>(null);
  protected readonly facts = computed(() => {
    const { scheduledTables } = this.store.userStats;
    return this.userStats.lowestHeatmapTableFacts(scheduledTables, this.matrix(), true);
  });
  private readonly factors = computed(() => this.facts().flatMap(({ left, right }) => [left, right]));
  /** Whether the heatmap has to show the tables up to 20, and not only those up to 12. */
  protected readonly showTwentyTables = computed(() => this.factors().some((factor) => factor > 12 && factor < 20));
  /**
   * The tables of the heatmap where a fact is as large as 20: of the large tables only those that are set. Null for the
   * usual ones.
   */
  protected readonly tablesToShowInHeatmap = computed(() => {
    if (this.showTwentyTables() || !this.factors().some((factor) => factor >= 20)) return null;
    return [...groupedTables, ...(this.store.userStats.scheduledTables ?? []).filter((table) => table >= 20)];
  });
  protected readonly setOwnTables = computed(() => {
    const { isManager, isTutor, isFamily, settings } = this.store;
    return isManager || (!!settings.setOwnTables && (isTutor || isFamily));
  });

  /** Minutes that were chosen without a connection, until they can be saved. */
  private pendingMinutes: number | null = null;

  constructor() {
    void this.loadHeatmap();
  }

  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }

  protected updateMinutes(minutes: number): void {
    this.store.settings = { ...this.store.settings, garageTime: minutes };
    this.selectedGame().length = minutes * 60;
    this.pendingMinutes = minutes;
    this.savePendingMinutes();
  }

  protected savePendingMinutes(): void {
    if (this.pendingMinutes === null || !navigator.onLine) return;
    const minutes = this.pendingMinutes;
    this.pendingMinutes = null;
    this.gameService.updateGarageTime$(minutes).subscribe({
      error: (failure) => console.warn('The length of the game was not saved', failure),
    });
  }

  /** Loads the pupil's answer times. Without them every fact counts as unanswered, as it does in the game. */
  private async loadHeatmap(): Promise<void> {
    const cache = await this.userStats.getLiveQuestionCache(this.store.user?.id ?? 0).catch(() => null);
    this.matrix.set(this.stats.createMatrixForHeatmapDay(cache ?? {}, [], extraTables));
  }
}
