/*
 * Shows a fixed title bar on mobile builds and narrow views, and marks the document's root while
 * it is there. One computed condition drives both the template and the root class, so the two
 * can't disagree. The menu button flips the sidebar's state in the shared store, from which it
 * also reads its own expanded state.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { rootClass } from './root-class';

/** The bar at the top of narrow screens and phones, with the page's title. */
@Component({
  selector: 'qlv-mobile-toolbar',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    @if (shown()) {
      <div class="bar bg-9">
        @if (menu() && (store.isFamily || store.isTutor) && !store.isStudent) {
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="'COMMON.menu' | translate"
            [attr.aria-expanded]="!!store.familySidebar"
            (click)="store.familySidebar = !store.familySidebar"
          >
            <dv-icon svgIcon="menu" />
          </button>
        }
        <div class="title"><ng-content /></div>
      </div>
    }
  `,
  styles: `
    .bar {
      position: fixed;
      inset-block-start: 0;
      inset-inline: 0;
      z-index: 10;
      display: flex;
      align-items: center;
      gap: var(--space-2);
      block-size: var(--toolbar-height);
      padding: env(safe-area-inset-top, 0) max(16px, env(safe-area-inset-right, 0px)) 0
        max(16px, env(safe-area-inset-left, 0px));
      font: 700 35px / 1.25 var(--font-display);
    }
    // Beside a phone's open keyboard, a low window is for what is typed.
    @media (height < 240px) {
      .bar {
        position: absolute;
      }
    }
    // Its symbol stands where a title begins.
    .icon-button {
      margin-inline-start: -8px;
    }
    .title {
      flex: 1;
      min-inline-size: 0;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    @media (width <= 840px) {
      .bar {
        font-size: clamp(20px, 6vw, 35px);
      }
    }
  `,
})
export class MobileToolbarComponent {
  protected readonly store = inject(AppStore);

  /** Shows the bar even while the app fills the window. */
  readonly force = input<boolean>();
  /** Offers the side navigation of parents and tutors; off on a page without it. */
  readonly menu = input(true);

  /**
   * Both halves must hold. With `fullHeight` set, the bar is hidden unless `force` is on; `force`
   * alone doesn't bring it to a wide window of a build that isn't mobile.
   */
  protected readonly shown = computed(
    () => (!this.store.fullHeight || this.force()) && (this.store.isMobileBuild || this.store.isMobileView),
  );

  constructor() {
    // Has to be called while the component is being constructed, since it injects the document and
    // creates an effect. The signal is passed uncalled so that the effect follows it; destroying
    // the bar withdraws its claim to the class.
    rootClass('own-bar', this.shown);
  }
}
