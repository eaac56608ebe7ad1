/*
 * Asks for an organisation's Jamming games and hands one row per pupil to the table. Signals carry
 * the control: submitting the form sets `asked`, which makes `games` load, which rebuilds
 * `pupils`, which starts the effect that fetches tables pupil by pupil. That slow part reports
 * back through a writable signal inside the row, so the list stays the same while its cells fill
 * in.
 */
import { Component, computed, effect, inject, resource, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { createMatrixForGarageQuestions } from '#app/game/stats/facts/heatmap-matrix';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { CardComponent } from '#app/kit/cards/card.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { type JammingPupil, JammingTableComponent } from './jamming-table.component';
import { tableSpeeds } from './jamming-speeds';

/**
 * Shows how much an organisation's pupils play Jamming, and how fast they answer in the tables that they choose there.
 */
@Component({
  selector: 'qlv-admin-jamming-games',
  imports: [
    CardComponent,
    CenterPageComponent,
    FigurePipe,
    FormsModule,
    JammingTableComponent,
    Loaded,
    MatButton,
    MatInputModule,
    TableComponent,
  ],
  template: `
    <qlv-center-page align="left" [pad]="true">
      <qlv-card cardTitle="Jamming games in the last 30 days outside battles" [margin]="false">
        <form class="cluster" (ngSubmit)="generateStats()">
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>Enter the org ID</mat-label>
            <input matInput autocomplete="off" inputmode="numeric" name="orgId" [(ngModel)]="orgId" />
          </mat-form-field>
          <button matButton="filled" type="submit">Stats</button>
        </form>
        @if (pupils(); as found) {
          <p>
            Jamming games played in the last 30 days: <strong>{{ totalGames() | figure }}</strong>
          </p>
          <p>
            Number of users that played: <strong>{{ found.length | figure }}</strong>
          </p>
        }
      </qlv-card>
      @if (asked()) {
        <qlv-loaded>
          <ng-template [of]="games">
            <qlv-jamming-table [pupils]="pupils() ?? []" />
          </ng-template>
        </qlv-loaded>
      } @else {
        <qlv-table [empty]="true" [margin]="false"><span empty>Enter the Org ID</span></qlv-table>
      }
    </qlv-center-page>
  `,
  styles: `
    p {
      margin-block-start: var(--space-3);
    }
  `,
})
export class AdminJammingGamesComponent {
  private readonly adminApi = inject(AdminApi);
  private readonly userStatsApi = inject(UserStatsApi);

  protected readonly orgId = signal('');
  /** The organisation asked for. Each press of the button makes a new object, so that the same one loads again. */
  protected readonly asked = signal<{ orgId: string } | undefined>(undefined);
  /**
   * As long as `asked` is undefined the resource stays idle and its loader isn't called, so
   * opening the page sends no request.
   */
  protected readonly games = resource({
    params: this.asked,
    loader: ({ params }) => this.adminApi.jammingGames(params.orgId),
  });
  /**
   * Null until a list has arrived. `hasValue()` has to come first, since `value()` throws once
   * loading has failed. The rows are copies in a new array, so the sort doesn't reorder the
   * resource's own value: counts of 3, 40 and 12 become 40, 12 and 3.
   */
  protected readonly pupils = computed(() => {
    if (!this.games.hasValue()) return null;
    return this.games
      .value()
      .map((row): JammingPupil => ({ ...row, count: row.jammingGames.length, tables: signal('waiting') }))
      .sort((one, other) => other.count - one.count);
  });
  /**
   * Undefined while there is no list; the starting value of 0 covers an organisation without any
   * pupils in it.
   */
  protected readonly totalGames = computed(() => this.pupils()?.reduce((sum, { count }) => sum + count, 0));

  constructor() {
    // Depends on `pupils` alone. `asked` is read untracked, as is whatever `loadTables` reads
    // before its first await; otherwise those signals could start the pass again.
    effect((onCleanup) => {
      const pupils = this.pupils();
      const orgId = untracked(this.asked)?.orgId;
      const pass = new AbortController();
      // Runs before the next run of the effect and when the component is destroyed, so leaving the
      // page ends the pass too.
      onCleanup(() => pass.abort());
      if (pupils && orgId !== undefined) void untracked(() => this.loadTables(pupils, orgId, pass.signal));
    });
  }

  protected generateStats(): void {
    this.asked.set({ orgId: this.orgId() });
  }

  /**
   * Loads the tables of one pupil after another, so as not to overload the service. It stops when another list is
   * loaded.
   */
  private async loadTables(pupils: readonly JammingPupil[], orgId: string, pass: AbortSignal): Promise<void> {
    // The signal isn't passed on to the requests, so a pupil under way is finished: aborted during
    // the third of ten, the loop returns before the fourth. The late result lands in a signal of
    // the old list. A failure marks that one pupil and the loop goes on.
    for (const { id, tables } of pupils) {
      if (pass.aborted) return;
      tables.set('loading');
      try {
        const chosen = await this.adminApi.jammingTables(id, orgId);
        const matrix = createMatrixForGarageQuestions(await this.userStatsApi.answerTimes(id));
        tables.set(tableSpeeds(chosen, matrix));
      } catch (failure) {
        console.warn(`The Jamming tables of user ${id} were not loaded:`, errorToText(failure));
        tables.set('failed');
      }
    }
  }
}
