import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatRipple } from '@angular/material/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { isRegistered } from '#app/core/state/is-registered';
import { rolePrefix, staffHomeOf } from '#app/shell/routes/role-prefix';
import { currentAddress, isAtOrBelow } from '#app/shell/routes/current-address';
import { PupilNavigationService, type PupilNavigationEntry } from './pupil-navigation.service';
import { UserWidgetComponent } from '#app/shell/chrome/user-widget.component';

/** The bar of icons at the bottom of the pupils' pages on phones and in narrow windows. */
@Component({
  selector: 'qlv-mobile-navbar',
  imports: [AvatarComponent, DvIconComponent, MatRipple, RouterLink, TranslatePipe, UserWidgetComponent],
  templateUrl: './mobile-navbar.component.html',
  styleUrl: './mobile-navbar.component.scss',
})
export class MobileNavbarComponent {
  protected readonly store = inject(AppStore);
  protected readonly navigation = inject(PupilNavigationService);
  private readonly router = inject(Router);
  private readonly address = currentAddress();

  /** True while a dialog is open: a tap that was meant for the dialog must not lead away. */
  protected readonly isDisabled = signal(true);
  protected readonly isWaiting = computed(() => this.store.offline || this.store.pendingGameSaves.length > 0);
  protected readonly entries = computed(() =>
    this.navigation
      .entries()
      .filter(({ id }) => id !== 'shop' || !this.store.offline)
      .map((entry) => {
        // Here, "Play" is marked in all of the games' area, and adults come to the list of their classes.
        if (entry.id === 'play') return { ...entry, link: this.path('game') };
        return entry.id === 'band' ? { ...entry, label: 'MENU.bands', link: this.path('bands') } : entry;
      }),
  );
  /** The staff's own home, to which the first link leads them back. */
  protected readonly staffHome = computed(() => staffHomeOf(this.store));
  protected readonly accountPage = computed(() => this.path('account'));
  protected readonly hasAccountPage = computed(() => isRegistered(this.router, `${this.accountPage()}/details`));

  constructor() {
    const dialog = inject(DialogService);
    // Where no dialog is open, `afterAllClosed` says so at once.
    dialog.afterOpened.pipe(takeUntilDestroyed()).subscribe(() => this.isDisabled.set(true));
    dialog.afterAllClosed.pipe(takeUntilDestroyed()).subscribe(() => this.isDisabled.set(false));
  }

  protected isActive({ id, link }: PupilNavigationEntry): boolean {
    if (id === 'battles') return this.address().includes('tournaments');
    return id === 'shop' ? this.address() === link : this.isAtOrBelow(link);
  }

  protected isAtOrBelow(link: string): boolean {
    return isAtOrBelow(this.address(), link);
  }

  private path(page: string): string {
    return `${rolePrefix(this.store)}/${page}`;
  }
}
