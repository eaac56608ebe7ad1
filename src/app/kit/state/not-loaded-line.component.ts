import { Component, DOCUMENT, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What `qlv-not-loaded` says, in one line; for the page's frame, whose first load has no room for its button. */
@Component({
  selector: 'qlv-not-loaded-line',
  imports: [TranslatePipe],
  template: `
    {{ text() | translate }}
    <button type="button" (click)="location.reload()">{{ 'COMMON.tryAgain' | translate }}</button>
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
  `,
  host: { role: 'alert' },
})
export class NotLoadedLineComponent {
  readonly text = input('failure.notLoaded');
  protected readonly location = inject(DOCUMENT).location;
}
