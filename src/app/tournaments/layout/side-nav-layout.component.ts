import { Component, input } from '@angular/core';

/**
 * Puts a column of cards beside the main content or, on small screens, above it. The cards are the content marked
 * `sidebar`.
 */
@Component({
  selector: 'qlv-side-nav-layout',
  template: `
    <div class="side" [class]="sidebarClass()">
      <div class="sticking" [class]="stickyClass()"><ng-content select="[sidebar]" /></div>
    </div>
    <div class="main"><ng-content /></div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-4) var(--space-5);
    }
    .side:has(> :empty) {
      display: none;
    }
    .sticking,
    .main {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-content: start;
      gap: var(--space-4);
    }
    .main {
      flex: 1;
      gap: var(--space-5);
      min-inline-size: 0;
      max-inline-size: 64rem;
    }
    @media (width >= 1024px) {
      :host {
        flex-direction: row;
        justify-content: center;
      }
      .w-72 {
        flex: 0 0 min(18rem, 40%);
      }
      .sticking {
        position: sticky;
        grid-auto-rows: max-content;
        max-block-size: calc(100vh - 120px);
        overflow-y: auto;
        scrollbar-width: thin;
      }
      .top-0 {
        inset-block-start: calc(var(--toolbar-height) + var(--space-3));
      }
      .top-24 {
        inset-block-start: calc(var(--toolbar-height) + 6rem);
      }
    }
  `,
})
export class SideNavLayoutComponent {
  /** The class that gives the column its width on large screens. "w-72" is the only one. */
  readonly sidebarClass = input('w-72');
  /**
   * Where the column stops when the page is scrolled: "top-0" is right below the toolbar, "top-24" further down. All
   * pages set "top-0".
   */
  readonly stickyClass = input('top-24');
}
