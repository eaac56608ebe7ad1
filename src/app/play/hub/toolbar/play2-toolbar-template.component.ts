/*
 * Lays out a sticky bar with a back link, a title and a slot for the page's own buttons. Two facts
 * from the store set its position: whether it is the topmost bar, which puts it at the upper edge
 * in the primary colours, and whether a family is signed in, which moves it 20px down. The same
 * first fact chooses the scroll padding, so the bar's place and the space kept free for it change
 * together.
 */
import { Component, DestroyRef, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { isTopmostBar } from '#app/play/hub/phone-bars';
import { ScrollPaddingService } from '#app/shell/nav/scroll-padding.service';

/** The bar above the hub's pages: the way back, the title, and what the page adds with the attribute "end". */
@Component({
  selector: 'qlv-play2-toolbar-template',
  imports: [DvIconComponent, RouterLink, TranslatePipe],
  template: `
    <div class="row">
      <a class="icon-button back" [routerLink]="url()" [attr.aria-label]="'COMMON.goBack' | translate">
        <dv-icon svgIcon="arrow_back" />
      </a>
      <h1><ng-content /></h1>
      <div class="end"><ng-content select="[end]" /></div>
    </div>
  `,
  styles: `
    :host {
      display: block;
      position: sticky;
      inset-block-start: var(--toolbar-height);
      z-index: 5;
      inline-size: 100%;
      background: color-mix(in srgb, var(--ground) 95%, transparent);
      color: var(--on-ground);
      backdrop-filter: blur(6px);
    }
    /* The line that says which member of a family is signed in stands above the bar. */
    :host(.below-banner) {
      inset-block-start: calc(var(--toolbar-height) + 20px);
    }
    :host(.bg-9) {
      inset-block-start: 0;
      padding-block-start: env(safe-area-inset-top);
      background: var(--primary);
      color: var(--on-primary);
    }
    :host(.bg-9.below-banner) {
      inset-block-start: 20px;
    }
    .row {
      display: grid;
      grid-template-columns: minmax(var(--touch), 1fr) auto minmax(min-content, 1fr);
      align-items: center;
      gap: var(--space-3);
      max-inline-size: 56rem;
      min-block-size: 64px;
      margin-inline: auto;
      padding: var(--space-2) var(--space-4);
    }
    .back {
      inline-size: var(--touch);
      block-size: var(--touch);
      background: color-mix(in srgb, currentcolor 16%, transparent);
    }
    :host-context([dir='rtl']) .back dv-icon {
      scale: -1 1;
    }
    .end {
      justify-self: end;
      min-inline-size: var(--touch);
    }
    h1 {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--space-3);
      min-inline-size: 0;
      font-size: var(--text-2xl);
      font-weight: 800;
      text-align: center;
    }
    /* The longest title in the largest letters leaves the buttons free. */
    @media (width < 400px) {
      h1 {
        font-size: min(var(--text-2xl), 7.5vw);
      }
    }
  `,
  host: { '[class]': 'classes()', '[class.bg-9]': 'isAtTop', '[class.below-banner]': 'store.isFamily' },
})
export class Play2ToolbarTemplateComponent {
  /** Further classes for the bar. No page gives any yet. */
  readonly classes = input('');
  /** Where the way back leads, relative to the page's route. */
  readonly url = input('../../');

  /**
   * Stands before `isAtTop`, because field initialisers run in order and that one reads the store.
   * The host binding for families reads it too.
   */
  protected readonly store = inject(AppStore);
  /**
   * A plain value, worked out once for the life of the bar. It drives the class "bg-9" and the
   * padding in the constructor.
   */
  protected readonly isAtTop = isTopmostBar(this.store);

  /**
   * Runs after the field initialisers, so `isAtTop` is already set. Both calls to `inject` need
   * the injection context that a constructor gives.
   */
  constructor() {
    // What is scrolled into view stays clear of the bars above and of the play button below.
    const padding = { top: this.isAtTop ? 100 : 160, bottom: 170 };
    // The service gets this bar's own DestroyRef, which ties the padding to the bar and not to the
    // whole app.
    inject(ScrollPaddingService).setup(padding, inject(DestroyRef));
  }
}
