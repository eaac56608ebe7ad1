import { Component, inject, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DateFactory } from '#app/core/display/date-factory';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { CardComponent } from '#app/kit/cards/card.component';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { alertedAction } from '#app/staff/shown/alerted-action';
import { failureText } from '#app/staff/shown/failure-text';
import { PlayEffortsCalendarComponent } from '#app/stats/user/effort/play-efforts-calendar.component';
import type { GameLogEntry } from '#app/stats/user/game-log/game-log.service';

/** Deletes games of a pupil, and has the figures of the days on which they were played worked out again. */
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

  readonly user = input<PupilRecord | null>(null);

  /** The figures of this pupil are new. */
  readonly updateUser = output<number>();

  protected readonly selectedGames = linkedSignal<number | undefined, readonly GameLogEntry[]>({
    source: () => this.user()?.id,
    computation: () => [],
  });
  /** Whoever is looked up again is shown as they are now. */
  protected readonly revision = linkedSignal<PupilRecord | null, number>({
    source: this.user,
    computation: (_, before) => (before?.value ?? 0) + 1,
  });
  /** How many run: the one after a deletion doesn't wait for another. */
  protected readonly rebuilds = signal(0);
  protected readonly orgIdOf = (pupil: PupilRecord) => Number(pupil.main_organisation_id);

  protected readonly deleteGames = alertedAction(
    async () => {
      const [pupil, games] = [this.user(), this.selectedGames()];
      if (!pupil) return;
      // Without it the days couldn't be rebuilt once the games are gone.
      const timezone = await this.zoneOf(pupil);
      await this.api.deleteGames(
        pupil.id,
        games.map(({ id }) => id),
      );
      void this.rebuildDaystat(pupil, games, timezone);
    },
    (failure) => `Failed to delete games: ${failureText(failure) ?? 'Unknown error'}`,
  );

  /** One day after the other; the first that fails is the last. */
  protected async rebuildDaystat(pupil = this.user(), games = this.selectedGames(), timezone?: string): Promise<void> {
    if (!pupil) return;
    this.rebuilds.update((count) => count + 1);
    try {
      const days = dayTimestamps(games, timezone ?? (await this.zoneOf(pupil)));
      for (const day of days) await this.api.recalcDaystatDayUser(pupil.id, day);
      this.updateUser.emit(pupil.id);
    } catch (failure) {
      alert(`Failed to rebuild the daystat: ${failureText(failure) ?? 'Unknown error'}`);
    } finally {
      this.rebuilds.update((count) => count - 1);
    }
  }

  /** The service counts the days of a school without a zone as it does its own. */
  private async zoneOf(pupil: PupilRecord): Promise<string> {
    const { timezone } = await answerOf(this.orgApi.details(this.orgIdOf(pupil)));
    return timezone || 'Europe/London';
  }
}

/** The midnights before these games, each once, on the clocks of the pupil's school. */
export function dayTimestamps(games: readonly Pick<GameLogEntry, 'createdAt'>[], timezone: string): number[] {
  return [...new Set(games.map(({ createdAt }) => DateFactory.unix(createdAt, timezone).startOf('day').unix()))];
}
