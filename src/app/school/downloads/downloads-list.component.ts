/*
 * Fetches the printable cards from the content service and deals them out over three fixed
 * sections, each drawn as a list of its own. The data takes one path: the resource calls the
 * service, converts the answer to cards and sorts them by group, and the template draws what comes
 * out. An empty outcome leads to a message with a button that runs the same loader again. Without
 * a connection, the page sends the user to the start page instead.
 */
import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ResourceGroup } from '#app/core/net/endpoints/resources/resource-card';
import { ResourcesApi } from '#app/core/net/endpoints/resources/resources.api';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { ResourceListComponent } from '#app/kit/resources/resource-list.component';
import { Loaded } from '#app/kit/state/loaded.component';

/**
 * The order here is the order on the page. A card whose group is missing from this table is shown
 * nowhere, so a new group needs a row here. The titles also track the lists in the template and
 * have to differ from each other.
 */
const sections = [
  { title: 'manageQlvoClassStatsScores.certificates', group: ResourceGroup.QLVO_CERTIFICATES },
  { title: 'COMMON.displays', group: ResourceGroup.QLVO_DISPLAYS },
  { title: 'MENU.resources.title', group: ResourceGroup.QLVO_TEACHER_RESOURCES },
];

/** Certificates, displays and worksheets for teachers, parents and tutors to print. */
@Component({
  selector: 'qlv-downloads-list',
  imports: [Loaded, MatButton, MobileToolbarComponent, ResourceListComponent, TranslatePipe],
  template: `
    @if (store.isMobileBuild) {
      <qlv-mobile-toolbar>{{ 'MENU.family.downloads' | translate }}</qlv-mobile-toolbar>
    }
    <div class="work-page">
      <h1 [class.sr-only]="store.isMobileBuild">{{ 'MENU.family.downloads' | translate }}</h1>
      <qlv-loaded>
        <ng-template [of]="lists" let-loaded>
          <div class="stack">
            @for (list of loaded; track list.title) {
              <resource-list [service]="pageInLog" [title]="list.title | translate" [resources]="list.resources" />
            } @empty {
              <div class="paper cluster">
                <h2 role="alert">{{ 'manageResourcesDownloads.unavailable' | translate }}</h2>
                <button matButton="filled" type="button" (click)="lists.reload()">
                  {{ 'COMMON.tryAgain' | translate }}
                </button>
              </div>
            }
          </div>
        </ng-template>
      </qlv-loaded>
    </div>
  `,
})
export class DownloadsListComponent {
  protected readonly store = inject(AppStore);
  private readonly resourcesApi = inject(ResourcesApi);

  /** Names this page in the log of opened files: with a text, while the pupils' downloads have a number. */
  protected readonly pageInLog = '2';
  /** Empty when the content service has no downloads at all. */
  protected readonly lists = resource({
    loader: async () => {
      // Both steps belong together: the raw answer is awaited first, and only the converted cards
      // carry the `group` that is compared below.
      const cards = this.resourcesApi.convertStrapiResources(await this.resourcesApi.getDownloadResources());
      if (!cards.length) return [];
      // A section without cards stays, with an empty list: two cards that are both displays give
      // three entries with 0, 2 and 0 resources.
      return sections.map(({ title, group }) => ({ title, resources: cards.filter((card) => card.group === group) }));
    },
  });

  /**
   * The connection is looked at once, when the page is created; losing it later doesn't send the
   * user away. Both `inject` calls have to run synchronously in here, as they need the injection
   * context.
   */
  constructor() {
    if (!this.store.offline) return;
    inject(MessageService).offlineMessage();
    // Replacing the history entry keeps the Back button from leading to this page again.
    void inject(Router).navigateByUrl('/', { replaceUrl: true });
  }
}
