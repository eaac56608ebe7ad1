import { NgComponentOutlet } from '@angular/common';
import { Component, input, resource } from '@angular/core';
import { Loaded } from '#app/kit/state/loaded.component';

/**
 * The tab for tournaments between schools. Their code belongs to an area above this one, and is loaded when the tab is
 * first shown.
 */
@Component({
  selector: 'qlv-top-of-the-vorls-tab',
  imports: [Loaded, NgComponentOutlet],
  template: `
    <qlv-loaded>
      <ng-template [of]="admin" let-admin>
        <ng-container *ngComponentOutlet="admin.ViruAdminComponent; inputs: { selectedTab: selectedTab() }" />
      </ng-template>
    </qlv-loaded>
  `,
})
export class TopOfTheVorlsTabComponent {
  readonly selectedTab = input<string | null>();

  protected readonly admin = resource({ loader: () => import('#app/events/hosting/viru-admin.component') });
}
