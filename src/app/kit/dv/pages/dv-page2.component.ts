/*
 * Frames a page as a column at least as high as the window, with slots for `head`, `tabs`,
 * `subhead` and the content itself. With `fixedHeader` the header leaves the flow, so an empty
 * block of `headerHeight` pixels takes its place and the sub-header sticks right below it.
 * Otherwise the header scrolls away and the sub-header sticks below the bars around the page.
 * Heights are given, not measured, so `headerHeight` must match what the header really shows.
 */
import { Component, computed, input } from '@angular/core';
import { type Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DvHelpButtonComponent } from '#app/kit/dv/buttons/dv-help-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { rootClass } from '#app/kit/frames/root-class';

/** Page frame: header with the way back, tabs, a sub-header that stays in sight. Lengths are pixels. */
@Component({
  selector: 'dv-page2',
  imports: [DvHelpButtonComponent, DvIconComponent, RouterLink, TranslatePipe],
  template: `
    @if (hasHeader()) {
      <header class="bg-9" [class.fixed]="fixedHeader()" [style.top.px]="fixedHeader() ? fixedHeaderTop() : null">
        <div class="row" a11y-sm-font>
          @if (backUrl() || backUrlQueryParams()) {
            <h1>
              <a
                class="back"
                data-cy="page-back"
                [routerLink]="backUrl() ?? []"
                [queryParams]="backUrlQueryParams()"
                [attr.aria-label]="title() ? null : ('MENU.common.back' | translate)"
              >
                <dv-icon class="arrow" svgIcon="left-arrow" [size]="16" />
                {{ title() }}
              </a>
            </h1>
          } @else if (title()) {
            <h1 class="back">{{ title() }}</h1>
          }
          <ng-content select="[head]" />
          <span class="gap"></span>
          @if (helpUrl(); as url) {
            <dv-help-button [helpUrl]="url" />
          }
        </div>
        <div class="page-tabs"><ng-content select="[tabs]" /></div>
      </header>
      @if (fixedHeader()) {
        <div [style.block-size.px]="headerHeight()"></div>
      }
    }
    <div class="subhead bg-05" [class.sticky]="stickySubhead()" [style.top]="subheadTop()">
      <ng-content select="[subhead]" />
    </div>
    <div class="main bg-05"><ng-content /></div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-block-size: 100vh;
    }
    header {
      padding: 16px;
    }
    .fixed {
      position: fixed;
      inset-inline: 0;
      z-index: 1000;
    }
    .row {
      display: flex;
      align-items: center;
      gap: 8px;
    }
    h1 {
      margin: 0;
    }
    .back {
      display: flex;
      align-items: center;
      gap: 12px;
      min-block-size: 36px;
      color: inherit;
      font: 700 var(--text-lg) / 1.2 var(--font-display);
      text-decoration: none;
    }
    a:hover {
      opacity: 0.8;
    }
    :host-context([dir='rtl']) .arrow {
      scale: -1 1;
    }
    .gap {
      flex: 1;
    }
    .sticky {
      position: sticky;
      z-index: 999;
    }
    .main {
      flex: 1;
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class DvPage2Component {
  /**
   * The way back is drawn if this or `backUrlQueryParams` is set. With the parameters alone the
   * link gets `[]`, which keeps to the present route and changes only its query.
   */
  readonly backUrl = input<string | readonly unknown[]>();
  readonly backUrlQueryParams = input<Params>();
  /** Title of the page. Where there is a way back, it is part of that. */
  readonly title = input<string>();
  readonly helpUrl = input<string>();
  /**
   * Without the header, the title, the way back, the help button and the content for `head` and
   * `tabs` are not drawn either.
   */
  readonly hasHeader = input(true);
  readonly fixedHeader = input(false);
  /**
   * Distance from the top of the window, to leave room for bars above; it counts only with
   * `fixedHeader`.
   */
  readonly fixedHeaderTop = input(0);
  readonly stickySubhead = input(true);
  /** Height that is kept free for a fixed header. */
  readonly headerHeight = input(68);

  /**
   * The CSS `top` of the sub-header. A fixed header at 64 with a height of 68 gives "132px"; with
   * `hasHeader` off, the same page gives "64px". Null removes the style.
   */
  protected readonly subheadTop = computed(() => {
    if (!this.stickySubhead()) return null;
    // Here nothing of the page's own stays at the top, so the offset is the height of the bars
    // outside; `--toolbar-height` serves where `--bars-height` isn't set.
    if (!this.fixedHeader()) return 'var(--bars-height, var(--toolbar-height))';
    return `${this.fixedHeaderTop() + (this.hasHeader() ? this.headerHeight() : 0)}px`;
  });

  constructor() {
    rootClass('below-steps');
  }
}
