/*
 * Draws the menu entries it is given as a list of links, with a button below that signs the user
 * out. Outside links get a directive and an icon; the others go through the router and are marked
 * when they match the current address. The host hears through one event when an inner link is
 * pressed or the user really leaves.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import type { MenuItem } from '#app/core/state/menus';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { OutsideLinkDirective } from '#app/kit/dv/buttons/outside-link.directive';
import { action } from '#app/kit/state/action';
import { UnsavedChanges } from '#app/kit/state/unsaved-changes';
import { routePaths } from '#app/shell/routes/route-paths';
import { currentAddress, isAtOrBelow } from '#app/shell/routes/current-address';

/** Main menu of the adults of a family or tutor account. */
@Component({
  selector: 'qlv-family-sidebar',
  imports: [DvIconComponent, MatButton, OutsideLinkDirective, RouterLink, TranslatePipe],
  template: `
    <nav [attr.aria-label]="'MENU.account' | translate">
      <ul>
        @for (entry of navigations(); track entry.title) {
          <li>
            @if (entry.link.isExternal) {
              <a [qlvOutsideLink]="entry.link.url">
                {{ entry.title | translate }}
                <dv-icon svgIcon="external-link" [size]="18" />
              </a>
            } @else {
              <a
                [routerLink]="entry.link.url"
                [class.bg-accent-5]="isCurrent(entry)"
                [attr.aria-current]="isCurrent(entry) ? 'page' : null"
                (click)="linkClicked()"
              >
                {{ entry.title | translate }}
              </a>
            }
          </li>
        }
      </ul>
    </nav>
    <button matButton="filled" type="button" (click)="leave()">
      {{ (store.isFamily ? 'COMMON.switchUser' : 'COMMON.logout') | translate }}
    </button>
  `,
  styleUrl: './family-sidebar.component.scss',
})
export class FamilySidebarComponent {
  readonly navigations = input.required<readonly MenuItem[]>();
  /**
   * Pressing an outside link doesn't emit this.
   */
  readonly clicked = output<void>();

  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly unsaved = inject(UnsavedChanges);
  private readonly address = currentAddress();

  protected isCurrent({ link }: MenuItem): boolean {
    // The entry's own link also counts for the pages below it.
    if (isAtOrBelow(this.address(), link.url)) return true;
    // Alternatives match anywhere in the address: "/classes" would mark the entry at
    // "/tutor/classes/7" too. A short one can therefore mark several entries at once.
    return !!link.alternativeUrls?.some((url) => this.address().includes(url));
  }

  /** Scrolls to the top, since a link may lead to the page that is open already. */
  protected linkClicked(): void {
    // "instant" overrides smooth scrolling that a stylesheet may ask for.
    window.scrollTo({ top: 0, behavior: 'instant' });
    this.clicked.emit();
  }

  /** Signs out; a family then chooses its next member. */
  protected readonly leave = action(async () => {
    // Whoever chooses to stay with unsaved changes remains signed in, and the host isn't told
    // anything.
    if (!(await this.unsaved.mayGo())) return;
    // Read before signing out, since the store may no longer know the kind of account afterwards.
    const { isFamily } = this.store;
    // Told before signing out, since the sidebar goes away with the session.
    this.clicked.emit();
    await this.auth.logout(100, 'switch_family2');
    // Waits for the logout, so that the family page opens without the old session. For other
    // accounts this method doesn't navigate.
    if (isFamily) await this.router.navigateByUrl(`/${routePaths.family.root}`);
  });
}
