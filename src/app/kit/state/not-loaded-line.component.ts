import { Component, DOCUMENT, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NetworkStatusService } from '#app/core/state/network-status.service';

/**
 * Does what `qlv-not-loaded` does, in one line, for the frame around the pages. All of the frame comes with the first
 * load, which Material's button would make larger. That the connection is missing stands at the foot of every page.
 */
@Component({
  selector: 'qlv-not-loaded-line',
  imports: [TranslatePipe],
  template: `
    {{ text() | translate }}
    <button type="button" [disabled]="!network.online" (click)="location.reload()">
      {{ 'COMMON.tryAgain' | translate }}
    </button>
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }
    button {
      padding: var(--space-3);
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-decoration: underline;
      cursor: pointer;
    }
    button:disabled {
      opacity: 0.6;
      cursor: default;
    }
  `,
  host: { role: 'alert' },
})
export class NotLoadedLineComponent {
  readonly text = input('failure.notLoaded');
  protected readonly network = inject(NetworkStatusService);
  protected readonly location = inject(DOCUMENT).location;
}
