import { Component, computed, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DateFactory } from '#app/core/display/date-factory';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { failureText } from '#app/core/net/clients/server-text';
import { CardComponent } from '#app/kit/cards/card.component';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { keptValue } from '#app/kit/state/kept-value';
import { alertedAction } from '#app/staff/shown/alerted-action';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';
import { PlayEffortsCalendarComponent } from '#app/stats/user/effort/play-efforts-calendar.component';
import type { GameLogEntry } from '#app/stats/user/game-log/game-log.service';

/** Deletes games of a pupil, and has the statistics of the days on which they were played worked out again. */
@Component({
  selector: 'qlv-admin-user-games',
  imports: [ButtonSpinnerComponent, CardComponent, MatButton, PlayEffortsCalendarComponent],
  template: `
    <qlv-card cardTitle="Game logs" [margin]="false">
      <div class="stack">
        @if (user(); as pupil) {
          <qlv-play-efforts-calendar
            [user]="pupil"
            [orgId]="orgIdOf(pupil)"
            [timezone]="zone()"
            [removePadding]="true"
            [enableGameSelection]="true"
            [revision]="revision()"
            (selectedGameLogs)="selectedGames.set($event)"
          />
        }
        <div class="cluster actions">
          <button
            matButton="outlined"
            type="button"
            [disabled]="deleteGames.busy() || !user() || !selectedGames().length"
            [showProgress]="deleteGames.busy()"
            (click)="deleteGames()"
          >
            <qlv-button-spinner progressIndicator />
            Delete selected games
          </button>
          <button
            matButton="outlined"
            type="button"
            [disabled]="!!rebuilds() || !user() || !selectedGames().length"
            [showProgress]="!!rebuilds()"
            (click)="rebuildDaystat()"
          >
            <qlv-button-spinner progressIndicator />
            Rebuild Daystat
          </button>
        </div>
        <small class="text-dim"
          >*Note: After deleting games, it will also rebuild the user's daystat, the user's band stats, and user's org
          stats on the selected days.</small
        >
      </div>
    </qlv-card>
  `,
  styles: `
    .actions {
      justify-content: flex-end;
    }
  `,
})
export class AdminUserGamesComponent {
  private readonly api = inject(AdminApi);
  private readonly orgApi = inject(OrgApi);
  private readonly openOutcomeText = injectOpenOutcomeText();

  readonly user = input<PupilRecord | null>(null);

  /** Id of the pupil whose statistics were worked out again. */
  readonly updateUser = output<number>();

  protected readonly selectedGames = linkedSignal<number | undefined, readonly GameLogEntry[]>({
    source: () => this.user()?.id,
    computation: () => [],
  });
  /** Changes with every look-up, even of the same pupil, so that the games load again. */
  protected readonly revision = linkedSignal<PupilRecord | null, number>({
    source: this.user,
    computation: (_, before) => (before?.value ?? 0) + 1,
  });
  /** How many days' statistics are being worked out. A deletion begins its own at once, without waiting for others. */
  protected readonly rebuilds = signal(0);
  protected readonly orgIdOf = (pupil: PupilRecord) => Number(pupil.main_organisation_id);
  /** It stays for a new record of the same school's pupil, which must not turn the log back to its first page. */
  protected readonly zone = keptValue(
    resource({ params: () => this.user() ?? undefined, loader: ({ params }) => this.zoneOf(params) }),
    computed(() => this.user()?.main_organisation_id),
  );

  protected readonly deleteGames = alertedAction(
    async () => {
      const [pupil, games] = [this.user(), this.selectedGames()];
      if (!pupil) return;
      // Asks for the time zone first: if that fails after the deletion, the statistics can't be corrected any more.
      const timezone = await this.zoneOf(pupil);
      await this.api.deleteGames(
        pupil.id,
        games.map(({ id }) => id),
      );
      void this.rebuildDaystat(pupil, games, timezone);
    },
    (failure) => `Failed to delete games: ${failureText(failure) ?? 'Unknown error'}`,
  );

  /** Works out one day after the other, and stops at the first failure. */
  protected async rebuildDaystat(pupil = this.user(), games = this.selectedGames(), timezone?: string): Promise<void> {
    if (!pupil) return;
    this.rebuilds.update((count) => count + 1);
    try {
      const days = dayTimestamps(games, timezone ?? (await this.zoneOf(pupil)));
      for (const day of days) await this.api.recalcDaystatDayUser(pupil.id, day);
      this.updateUser.emit(pupil.id);
    } catch (failure) {
      alert(
        this.openOutcomeText(failure) ?? `Failed to rebuild the daystat: ${failureText(failure) ?? 'Unknown error'}`,
      );
    } finally {
      this.rebuilds.update((count) => count - 1);
    }
  }

  /** Time zone of the pupil's school. If the school has none, the service counts its days in London time. */
  private async zoneOf(pupil: PupilRecord): Promise<string> {
    const { timezone } = await answerOf(this.orgApi.details(this.orgIdOf(pupil)));
    return timezone || 'Europe/London';
  }
}

/**
 * The midnights that begin the days of these games, in the school's time zone and Unix seconds. Each comes only once.
 */
export function dayTimestamps(games: readonly Pick<GameLogEntry, 'createdAt'>[], timezone: string): number[] {
  return [...new Set(games.map(({ createdAt }) => DateFactory.unix(createdAt, timezone).startOf('day').unix()))];
}
