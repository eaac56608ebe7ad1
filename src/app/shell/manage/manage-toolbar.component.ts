/*
 * Draws the top bar: a menu button, a logo link while the menu is closed, the name of the
 * organisation, a link to the game and the user widget. It keeps no menu state of its own. The
 * parent passes in whether the menu is open, and a press of the button only emits an event, so
 * nothing changes until the parent hands back a new value.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { UserWidgetComponent } from '#app/shell/chrome/user-widget.component';

/** The bar at the top of the teacher's pages. */
@Component({
  selector: 'qlv-manage-toolbar',
  imports: [DvIconComponent, RouterLink, TranslatePipe, UserWidgetComponent],
  template: `
    <header class="bg-9">
      <button
        class="entry"
        type="button"
        [attr.aria-label]="'MENU.toggleMenu' | translate"
        [attr.aria-expanded]="isMenuOpen()"
        (click)="menuToggled.emit()"
      >
        <dv-icon fontIcon="menu" [size]="28" />
      </button>
      <!-- The open menu has the logo itself. -->
      @if (!isMenuOpen()) {
        <a class="logo" [attr.aria-label]="'MENU.homePage' | translate" [routerLink]="home()">
          <img [src]="'assets/logo/' + store.appInfo.logo.bar" alt="" />
        </a>
      }
      <span class="org">{{ store.org?.name }}</span>
      <a class="entry" routerLink="/school/teacher/game/home" [attr.aria-label]="'MENU.family.play' | translate">
        <dv-icon svgIcon="play_game" [size]="28" />
        <span class="label">{{ 'MENU.family.play' | translate }}</span>
      </a>
      <qlv-user-widget />
    </header>
  `,
  styleUrl: './manage-toolbar.component.scss',
})
export class ManageToolbarComponent {
  /**
   * Without a binding this stays false, so the logo shows and the button reports a closed menu.
   */
  readonly isMenuOpen = input(false);
  readonly menuToggled = output<void>();

  protected readonly store = inject(AppStore);
  /**
   * With an empty menu list the optional chain gives undefined, and the logo then leads to the
   * root.
   */
  protected readonly home = computed(() => this.store.manageNav[0]?.h1.url ?? '/');
}
