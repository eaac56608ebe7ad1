import { DOCUMENT, inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { PlatformStore } from '#app/core/config/platform.store';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { pressEscape } from '#app/core/platform/press-escape';
import { AppStore } from '#app/core/state/app.store';
import { isPlayAddress, routeSegments } from '#app/core/state/page-address';

/** Pages on which the back button leaves the app: the start page, and the first pages of pupils, parents and tutors. */
const homes = ['', 'play', 'game/home', 'manage'];

/** Handles the back button of Android phones and tablets. */
@Service()
export class BackButtonService {
  private readonly store = inject(AppStore);
  private readonly platforms = inject(PlatformStore);
  private readonly phone = inject(PhoneService);
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  private installed = false;

  init(): void {
    if (this.installed || !this.store.isMobileBuild || this.platforms.appType !== 'android') return;
    this.installed = true;
    void this.phone.plugin('App')?.addListener('backButton', () => this.goBack());
  }

  private goBack(): void {
    if (this.closeWhatLiesOver()) return;
    const { url } = this.router;
    if (homes.includes(routeSegments(url).join('/'))) void this.phone.plugin('App')?.exitApp?.();
    // The button doesn't leave a running game, because that is mostly an accident.
    else if (!isPlayAddress(url)) void this.router.navigateByUrl('/');
  }

  /** Closes a dialog, an open list or the side menu. Only when none is open does the button leave the page. */
  private closeWhatLiesOver(): boolean {
    if (this.document.querySelector('mat-dialog-container, .cdk-overlay-backdrop-showing')) {
      pressEscape(this.document);
      return true;
    }
    const menu = this.document.querySelector<HTMLElement>('.mat-drawer-backdrop.mat-drawer-shown');
    menu?.click();
    return !!menu;
  }
}
