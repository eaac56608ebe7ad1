/*
 * Shows a warning that can be closed, for as long as a flag in the shared UI state is set. The
 * alert's code is loaded when the flag first turns true; closing the alert sets the flag back to
 * false, which takes it off the page.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { UiStore } from '#app/core/state/ui.store';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';

/**
 * Says that the device keeps nothing. It takes room in the page and lies over nothing; a game keeps its whole window.
 */
@Component({
  selector: 'qlv-storage-notice',
  imports: [DvAlertComponent, TranslatePipe],
  template: `
    @defer (when ui.storageNotice) {
      @if (ui.storageNotice && !(store.isLoggedIn && store.fullHeight)) {
        <dv-alert
          role="status"
          variant="warning"
          [label]="'STORAGE.degradedLabel' | translate"
          [text]="'STORAGE.degradedMessage' | translate"
          [showCloseButton]="true"
          (closed)="ui.setStorageNotice(false)"
        />
      }
    }
  `,
  styles: `
    dv-alert {
      display: block;
      position: relative;
      // Lies in front of the pages' backdrops.
      z-index: 2;
      max-inline-size: 640px;
      margin-inline: auto;
      // Not a margin: it would push the page's ground down with it.
      padding: var(--space-3);
    }
  `,
})
export class StorageNoticeComponent {
  /**
   * Only login and full height together hide the notice, and the flag stays set meanwhile, so it
   * shows again once either ends.
   */
  protected readonly store = inject(AppStore);
  protected readonly ui = inject(UiStore);
}
