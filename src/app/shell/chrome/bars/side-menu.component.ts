/*
 * Puts the family sidebar into a Material side navigation steered by its inputs and the store. The
 * component keeps no open state of its own: it reports openings and closings outward, and whoever
 * holds it has to feed the answer back through `opened`. The container covers the whole window, so
 * it takes clicks only while the menu is open in "over" mode and lets them through to the page
 * otherwise.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatSidenavModule } from '@angular/material/sidenav';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { AppStore } from '#app/core/state/app.store';
import { FamilySidebarComponent } from './family-sidebar.component';

/**
 * Holds the main menu of a family or tutor: beside the page, which leaves it room, or over the page on a small screen.
 */
@Component({
  selector: 'qlv-side-menu',
  imports: [FamilySidebarComponent, MatSidenavModule],
  template: `
    <mat-sidenav-container [class.over]="opened() && store.sidebarMode === 'over'">
      <mat-sidenav
        fixedInViewport
        [fixedTopGap]="topGap()"
        [class]="theme.getAdminTheme()"
        [mode]="store.sidebarMode"
        [opened]="opened()"
        (openedStart)="openedChange.emit(true)"
        (closedStart)="openedChange.emit(false)"
      >
        <qlv-family-sidebar
          [navigations]="store.isFamily ? store.familyNav : store.tutorNav"
          (clicked)="linkClicked.emit()"
        />
      </mat-sidenav>
    </mat-sidenav-container>
  `,
  styles: `
    mat-sidenav-container {
      position: fixed;
      inset: 0;
      z-index: 2;
      background: none;
      color: inherit;
    }
    /* The page beneath keeps its clicks. */
    mat-sidenav-container:not(.over) {
      pointer-events: none;
    }
    mat-sidenav {
      --mat-sidenav-container-width: var(--side-menu);
      --mat-sidenav-container-shape: 0;
      border-inline-end: 1px solid var(--line);
      pointer-events: auto;
    }
  `,
})
export class SideMenuComponent {
  /** Pixels above the menu. */
  readonly topGap = input(0);
  readonly opened = input(false);
  /**
   * Emits as the movement starts, not when it ends, and also when Material closes the menu itself,
   * as on Escape.
   */
  readonly openedChange = output<boolean>();
  readonly linkClicked = output<void>();

  protected readonly store = inject(AppStore);
  protected readonly theme = inject(ThemeService);
}
