import { Component, DOCUMENT, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { NetworkStatusService } from '#app/core/state/network-status.service';

/**
 * For the `@error` of a `@defer`. Code that could not be fetched once is asked for again only by a page that is loaded
 * anew; after a release it has another address, too.
 */
@Component({
  selector: 'qlv-not-loaded',
  imports: [MatButton, TranslatePipe],
  template: `
    <p role="alert">{{ (network.online ? 'failure.notLoaded' : 'failure.notLoadedOffline') | translate }}</p>
    <button matButton="filled" type="button" [disabled]="!network.online" (click)="reload()">
      {{ 'COMMON.tryAgain' | translate }}
    </button>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
    }
    p {
      margin: 0;
    }
  `,
  host: { class: 'paper text-center' },
})
export class NotLoadedComponent {
  protected readonly network = inject(NetworkStatusService);
  private readonly location = inject(DOCUMENT).location;

  protected reload(): void {
    this.location.reload();
  }
}
