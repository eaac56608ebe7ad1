import { Component, inject, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { OrgService } from '#app/core/domain/org.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore } from '#app/core/state/app.store';
import { ManageAvatarPurchasesComponent } from '#app/family/purchases/manage-avatar-purchases.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';

/**
 * The settings of a family's or tutor's account: who sees the leaderboard, and the learners' purchases, which can be
 * refunded.
 */
@Component({
  selector: 'qlv-family-settings',
  imports: [
    Loaded,
    ManageAvatarPurchasesComponent,
    MatButton,
    MatButtonToggleModule,
    MatTabsModule,
    MobileToolbarComponent,
    PageComponent,
    TabToUrlDirective,
    TranslatePipe,
  ],
  templateUrl: './family-settings.component.html',
  styles: `
    mat-tab-group {
      max-inline-size: 1100px;
      margin-inline: auto;
    }
    h2 {
      margin: 0;
      font-size: var(--text-lg);
    }
    [role='alert'] {
      flex-basis: 100%;
    }
  `,
})
export class FamilySettingsComponent {
  protected readonly store = inject(AppStore);
  private readonly orgService = inject(OrgService);

  /** False for the service's staff in a school's account. */
  protected readonly heading = this.store.isTutor
    ? 'familySettings.showChartsTutee'
    : this.store.isFamily && 'familySettings.showChartsChild';
  protected readonly settings = resource({ loader: () => answerOf(this.orgService.getStatsSettings()) });
  protected readonly showChart = linkedSignal(() =>
    this.settings.hasValue() ? this.settings.value().chartsView : null,
  );

  /** A choice that is made while another one is being saved is sent after it. */
  protected readonly save = action(
    async () => {
      let sent: unknown;
      for (let choice = this.showChart(); choice && choice !== sent; choice = this.showChart()) {
        await answerOf(this.orgService.chartsToggle(choice));
        sent = choice;
      }
    },
    { inline: true, failureKey: 'familySettings.notSaved' },
  );

  constructor() {
    // The answer goes into the store, where other pages read it.
    this.orgService
      .getNewSetTablesStatus()
      .catch((error) => console.warn('No status of the tables:', errorToText(error)));
  }
}
