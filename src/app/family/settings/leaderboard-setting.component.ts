import { Component, inject, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { OrgService } from '#app/core/domain/org.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';

/** The save that is under way or was the last. Whoever comes back to the tab would be shown what held before it. */
let saving: Promise<unknown> = Promise.resolve();

/** Sets whether the learners see the leaderboard. It goes with its tab, so that a failure is told on the next one. */
@Component({
  selector: 'qlv-leaderboard-setting',
  imports: [Loaded, MatButton, MatButtonToggleModule, TranslatePipe],
  template: `
    <qlv-loaded>
      <ng-template [of]="settings">
        <div class="paper page-head">
          @if (heading) {
            <h2>{{ heading | translate }}</h2>
          }
          <mat-button-toggle-group
            [attr.aria-label]="heading || 'COMMON.leaderboard' | translate"
            [value]="showChart()"
            (change)="showChart.set($event.value); save()"
          >
            <mat-button-toggle value="yes">{{ 'manageOnlineStatsSettings.settings6' | translate }}</mat-button-toggle>
            <mat-button-toggle value="no">{{ 'manageOnlineStatsSettings.settings7' | translate }}</mat-button-toggle>
          </mat-button-toggle-group>
          @if (save.failure(); as failure) {
            <div class="cluster text-danger" role="alert">
              {{ failure.text }}
              <button matButton="outlined" type="button" (click)="save()">{{ 'COMMON.tryAgain' | translate }}</button>
            </div>
          }
        </div>
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    h2 {
      margin: 0;
      font-size: var(--text-lg);
    }
    [role='alert'] {
      flex-basis: 100%;
    }
  `,
})
export class LeaderboardSettingComponent {
  private readonly store = inject(AppStore);
  private readonly orgService = inject(OrgService);

  /** False for the service's staff in a school's account. */
  protected readonly heading = this.store.isTutor
    ? 'familySettings.showChartsTutee'
    : this.store.isFamily && 'familySettings.showChartsChild';
  protected readonly settings = resource({
    loader: async () => {
      await saving.catch(() => undefined);
      return answerOf(this.orgService.getStatsSettings());
    },
  });
  protected readonly showChart = linkedSignal(() =>
    this.settings.hasValue() ? this.settings.value().chartsView : null,
  );

  protected readonly save = action(() => (saving = this.send()), {
    inline: true,
    failureKey: 'familySettings.notSaved',
  });

  /** A choice that is made while another one is being saved is sent after it. */
  private async send(): Promise<void> {
    let sent: unknown;
    for (let choice = this.showChart(); choice && choice !== sent; choice = this.showChart()) {
      await answerOf(this.orgService.chartsToggle(choice));
      sent = choice;
    }
  }
}
