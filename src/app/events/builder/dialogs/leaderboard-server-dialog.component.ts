/*
 * Loads three independent answers when the dialog opens: the cache time, the podium status and a
 * podium test. Each has its own error and loading display, so one that fails leaves the others
 * readable. A newly picked time is shown at once and sent to the server; the reply then replaces
 * the loaded time, and the podium status is fetched again.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, resource, signal } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ErrorComponent } from '#app/kit/dialogs/messages/error.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';

/**
 * The times are in seconds, so 5 minutes is 5 × 60 = 300; the entry "Off" sends -1. A stored time
 * that is missing from this list matches no option, and the field then looks empty.
 */
const cacheLengths = [
  { label: '1 minute', ttl: 60 },
  { label: '2 minutes', ttl: 120 },
  { label: '3 minutes', ttl: 180 },
  { label: '5 minutes', ttl: 300 },
  { label: '10 minutes', ttl: 600 },
  { label: '30 minutes', ttl: 1800 },
  { label: '1 hour', ttl: 3600 },
  { label: 'Off', ttl: -1 },
];

/** Shows the state of the leaderboard server, and sets for how long it keeps its leaderboards. */
@Component({
  selector: 'qlv-leaderboard-server-dialog',
  imports: [DialogComponent, ErrorComponent, JsonPipe, Loaded, MatSelectModule],
  template: `
    <qlv-dialog title="Leaderboard Server" [actions]="false">
      <div class="stack">
        <!-- Staff read here what has failed. "qlv-loaded" only says that it did, with a way to try again. -->
        <h3>Leaderboard Cache Duration</h3>
        <qlv-error [error]="onTTLChange.failure()?.error ?? cache.error()" />
        <qlv-loaded [small]="true">
          <ng-template let-stored [of]="cache">
            <div class="stack">
              <mat-form-field subscriptSizing="dynamic">
                <mat-select
                  aria-label="Leaderboard Cache Duration"
                  [value]="chosen() ?? stored.ttl"
                  (selectionChange)="choose($event.value)"
                >
                  @for (length of cacheLengths; track length) {
                    <mat-option [value]="length.ttl">{{ length.label }}</mat-option>
                  }
                </mat-select>
              </mat-form-field>
            </div>
          </ng-template>
        </qlv-loaded>
        <h3>Podium Status</h3>
        <qlv-error [error]="podiumStatus.error()" />
        <qlv-loaded [small]="true">
          <ng-template let-status [of]="podiumStatus">
            <pre>{{ status | json }}</pre>
          </ng-template>
        </qlv-loaded>
        <h3>Podium Test</h3>
        <qlv-error [error]="podiumTest.error()" />
        <qlv-loaded [small]="true">
          <ng-template let-test [of]="podiumTest">
            <pre>{{ test | json }}</pre>
          </ng-template>
        </qlv-loaded>
      </div>
    </qlv-dialog>
  `,
  styleUrl: './dialog-tables.scss',
})
export class LeaderboardServerDialogComponent {
  private readonly api = inject(Viru2Api);

  protected readonly cacheLengths = cacheLengths;
  protected readonly cache = resource({ loader: () => this.api.getCacheIntervalTime() });
  protected readonly podiumStatus = resource({ loader: () => this.api.getStatus() });
  protected readonly podiumTest = resource({ loader: () => this.api.getTest() });

  /** The time that is being saved, in seconds. */
  protected readonly chosen = signal<number | null>(null);
  protected readonly onTTLChange = action(
    async (ttl: number) => {
      try {
        // The server's reply becomes the loaded value, so the field needs no second request. If
        // the call fails, this assignment is never reached and the former time stays.
        this.cache.set(await this.api.setCacheIntervalTime(ttl));
      } finally {
        // Runs after a failure too: a request whose answer got lost may still have changed the
        // server.
        reloadAfterChange(this.podiumStatus);
      }
    },
    { inline: true },
  );

  /** Saves the chosen time. Afterwards the field shows what the server has, even if that failed. */
  protected async choose(ttl: number): Promise<void> {
    // Takes precedence over the loaded time in the template. With 300 stored and 60 picked, the
    // field shows 60 while the save is running.
    this.chosen.set(ttl);
    await this.onTTLChange(ttl);
    // Null hands the field back to the loaded time: the server's reply after a success, the former
    // value after a failure. While a save is still running, the picked time stays on show.
    if (!this.onTTLChange.busy()) this.chosen.set(null);
  }
}
