import { Component, inject } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { OrgService } from '#app/core/domain/org.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ManageAvatarPurchasesComponent } from '#app/family/purchases/manage-avatar-purchases.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { LeaderboardSettingComponent } from './leaderboard-setting.component';

/**
 * The settings of a family's or tutor's account: who sees the leaderboard, and the learners' purchases, which can be
 * refunded.
 */
@Component({
  selector: 'qlv-family-settings',
  imports: [
    LeaderboardSettingComponent,
    ManageAvatarPurchasesComponent,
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
  `,
})
export class FamilySettingsComponent {
  constructor() {
    // The answer goes into the store, where other pages read it.
    inject(OrgService)
      .getNewSetTablesStatus()
      .catch((error) => console.warn('No status of the tables:', errorToText(error)));
  }
}
