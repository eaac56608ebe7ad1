import { computed, inject, Service } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { BandService } from '#app/core/domain/band.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import { isRegistered } from '#app/core/state/is-registered';
import { isAtOrBelow } from '#app/shell/routes/current-address';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { ShopInfoDialogComponent } from '#app/shell/chrome/shop-info-dialog.component';

export interface PupilNavigationEntry {
  /** Both "band" and "bands" lead to the classes: the first is for adults of families and tutors, the other for pupils. */
  id: 'play' | 'shop' | 'band' | 'battles' | 'bands';
  label: string;
  icon: string;
  link: string;
  sound?: 'electricGuitar' | 'snareDrum';
}

const PATIENCE_MS = 10_000;

/** The charity campaign was on between these moments of the device's own time. Its button no longer shows. */
const isRedNoseTime = (now = new Date()) => now > new Date('2021-03-12T00:00') && now < new Date('2021-03-23T23:59');

/** The links of the pupils' bars, at the top and at the bottom of phones, and the way into the avatar shop. */
@Service()
export class PupilNavigationService {
  private readonly bandService = inject(BandService);
  private readonly dialog = inject(DialogService);
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);
  private readonly audio = injectAsync(() =>
    import('#app/game/engine/audio/audio.service').then((module) => module.AudioService),
  );

  readonly redNoseShow = isRedNoseTime();

  /** Whether the shop was closed at the last check, which writes its answer into the user's classes. */
  readonly isShopLocked = computed(() => this.store.isShopLocked());

  readonly entries = computed<PupilNavigationEntry[]>(() => {
    const { store } = this;
    const { battles, bands } = store.appInfo.icons;
    const isHomeAccount = store.isFamily || store.isTutor;
    const prefix = rolePrefix(store);
    const entry = (
      isThere: boolean,
      id: PupilNavigationEntry['id'],
      label: string,
      icon: string,
      path: string,
      sound?: PupilNavigationEntry['sound'],
    ): PupilNavigationEntry[] => {
      const link = `${prefix}/${path}`;
      return isThere && isRegistered(this.router, link) ? [{ id, label, icon, link, sound }] : [];
    };
    const online = !store.offline;
    return [
      ...entry(true, 'play', 'COMMON.play', 'play_game', 'game/home'),
      ...entry(online || this.isShopLocked(), 'shop', 'MENU.shop', 'shop', 'shop'),
      ...entry(isHomeAccount && store.isManager, 'band', 'MENU.band', bands, 'band'),
      ...entry(
        online && !isHomeAccount && !store.isMerrowin,
        'battles',
        'COMMON.battles',
        battles,
        'tournaments/battles',
        'electricGuitar',
      ),
      ...entry(online && store.isStudent, 'bands', 'MENU.bands', bands, 'band', 'snareDrum'),
    ];
  });

  /** Leads into a shop that was closed, once it is known to be open again. */
  readonly enterShop = action(
    async (link: string) => {
      if (await this.greetAtShop(link)) void this.router.navigateByUrl(link);
    },
    { failureKey: 'studentToolbar.shopUnknown' },
  );

  /** Asks whether the shop is still open, while its link leads there already. Without an answer nothing changes. */
  private readonly checkShop = action((link: string) =>
    this.greetAtShop(link).catch((error) => console.warn('Nobody said whether the shop is open:', error)),
  );

  readonly redNosePopup = action(async () => {
    const { RedNosePopUpComponent } = await import('#app/shop/charity/red-nose-pop-up.component');
    this.dialog.open(RedNosePopUpComponent, { panelClass: 'red-nose-pop-up', maxWidth: '94vw' });
  });

  /** What goes along with the press of a link. */
  follow({ id, link, sound }: PupilNavigationEntry): void {
    if (id === 'shop') void this.checkShop(link);
    else if (sound) this.play(sound);
  }

  private play(sound: 'doorBell' | 'electricGuitar' | 'snareDrum'): void {
    if (!this.store.settings.enableSoundEffects) return;
    void this.audio()
      .then((audio) => audio.playSoundOnceLoaded(sound))
      .catch((error) => console.warn('No sound:', error));
  }

  /**
   * Rings the bell of an open shop, or says how long it stays closed. Whoever goes elsewhere meanwhile hears neither.
   * @returns whether the shop is open and still wanted
   */
  private async greetAtShop(link: string): Promise<boolean> {
    const leaving = this.router.events.pipe(
      filter((event) => event instanceof NavigationStart && !isAtOrBelow(event.url, link)),
    );
    const isOpen = await Promise.race([
      withTimeout(this.isShopOpen(), 'shop status', PATIENCE_MS),
      firstValueFrom(leaving).then(() => undefined),
    ]);
    // The link that was pressed has become a button by then, at which the keyboard goes on.
    const restoreFocus = '.closed-shop';
    if (isOpen === false) this.dialog.open(ShopInfoDialogComponent, { disableClose: true, restoreFocus });
    if (isOpen) this.play('doorBell');
    return !!isOpen;
  }

  /** Asks for each class in turn, and stops at the first whose shop is closed. */
  private async isShopOpen(): Promise<boolean> {
    for (const { id } of this.store.user?.bands ?? []) {
      if (id && (await this.bandService.syncShopStatus(id))) return false;
    }
    return true;
  }
}
