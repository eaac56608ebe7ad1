/*
 * Loads the printable resources and shows those meant for pupils. The loader's result steers the
 * template: an array, even an empty one, goes to the list, while null brings up an alert with a
 * button that runs the loader again.
 */
import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ResourceGroup } from '#app/core/net/endpoints/resources/resource-card';
import { ResourcesApi } from '#app/core/net/endpoints/resources/resources.api';
import { ResourceListComponent } from '#app/kit/resources/resource-list.component';
import { Loaded } from '#app/kit/state/loaded.component';

/** Lists what pupils can print for themselves. */
@Component({
  selector: 'qlv-student-downloads',
  imports: [Loaded, MatButton, ResourceListComponent, TranslatePipe],
  template: `
    <qlv-loaded>
      <ng-template let-cards [of]="resources">
        @if (cards) {
          <resource-list [title]="'MENU.resources.downloads' | translate" [resources]="cards" [service]="pageInLog" />
        } @else {
          <div class="paper cluster">
            <h2 role="alert">{{ 'manageResourcesDownloads.unavailable' | translate }}</h2>
            <button matButton="filled" type="button" (click)="resources.reload()">
              {{ 'COMMON.tryAgain' | translate }}
            </button>
          </div>
        }
      </ng-template>
    </qlv-loaded>
  `,
})
export class StudentDownloadsComponent {
  private readonly resourcesApi = inject(ResourcesApi);

  /** Names this page in the log of opened files. */
  protected readonly pageInLog = 1;
  /** Null when the content service has no downloads at all. */
  protected readonly resources = resource({
    loader: async () => {
      // The filter below depends on `group` as found on the converted cards, so conversion has to
      // come first.
      const cards = this.resourcesApi.convertStrapiResources(await this.resourcesApi.getDownloadResources());
      // The length is tested before filtering, to tell two cases apart. Five cards with none for
      // pupils give an empty array and an empty list; no cards whatsoever give null and the offer
      // to try again.
      return cards.length ? cards.filter(({ group }) => group === ResourceGroup.QLVO_STUDENT_RESOURCES) : null;
    },
  });
}
