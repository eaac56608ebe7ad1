import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSelectModule } from '@angular/material/select';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { FluencySliderComponent } from '#app/game/stats/heatmap/fluency-slider.component';
import { HeatmapComponent } from '#app/game/stats/heatmap/heatmap.component';
import { StatsService } from '#app/game/stats/stats.service';
import { CardComponent } from '#app/kit/cards/card.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { firstNameOf } from '#app/stats/user/stats-user';

/** Shown after every failure of that call. */
const tookTooLong =
  'Rebuilding the user heatmaps took too long to process, please check again later to see the rebuilt heatmap history.';

/** Shows a pupil's heatmap on any day. It can be worked out again, and cleared for tables that Jamming withholds. */
@Component({
  selector: 'qlv-admin-user-heatmap',
  imports: [
    CardComponent,
    FluencySliderComponent,
    HeatmapComponent,
    Loaded,
    LoadingComponent,
    MatButton,
    MatSelectModule,
  ],
  templateUrl: './admin-user-heatmap.component.html',
  styles: `
    .actions {
      justify-content: flex-end;
    }
    p {
      margin: 0;
      white-space: pre-line;
    }
  `,
})
export class AdminUserHeatmapComponent {
  private readonly api = inject(AdminApi);
  private readonly stats = inject(StatsService);

  readonly user = input<PupilRecord | null>(null);

  /** The pupil asked for. Each load makes a new object, so that the old heatmaps don't stay on the screen. */
  private readonly asked = linkedSignal<PupilRecord | null, { id: number } | undefined>({
    source: this.user,
    computation: (pupil) => (pupil ? { id: pupil.id } : undefined),
  });
  protected readonly history = resource({
    params: this.asked,
    loader: async ({ params }) => {
      // With the id of a pupil, that of the class doesn't matter.
      const [days] = await this.stats.classHeatmapHistory(0, params.id);
      return days;
    },
  });
  protected readonly name = computed(() => firstNameOf(this.user() ?? { id: 0 }));
  protected readonly selectedIndex = linkedSignal(() =>
    this.history.hasValue() ? this.history.value().length - 1 : 0,
  );

  /** The only tables that can be unblocked. */
  protected readonly jammingTables = [2, 5, 10, 11];
  protected readonly tablesToResetHeats = linkedSignal<number | undefined, number[]>({
    source: () => this.user()?.id,
    computation: () => [],
  });
  /** Result of the last attempt to work the heatmap out again. Loading another history clears it. */
  protected readonly outcome = linkedSignal<unknown, { info?: string; result?: string }>({
    source: this.asked,
    computation: () => ({}),
  });

  protected readonly rebuildUserHeatmaps = action(async ({ id }: PupilRecord) => {
    const outcome = await this.api.rebuildUserHeatmaps(id).then(
      (result) => ({ result }),
      () => ({ ...this.outcome(), info: tookTooLong }),
    );
    if (this.user()?.id === id) this.outcome.set(outcome);
  });

  protected readonly unblockJammingTables = action(async ({ id }: PupilRecord) => {
    const tables = this.jammingTables.filter((table) => this.tablesToResetHeats().includes(table));
    await this.api.unblockJammingGames(tables, id);
    if (this.user()?.id === id) this.asked.set({ id });
  });

  protected readonly busy = computed(() => this.rebuildUserHeatmaps.busy() || this.unblockJammingTables.busy());
}
