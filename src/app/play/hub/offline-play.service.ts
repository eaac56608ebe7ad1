import { inject, Service } from '@angular/core';
import { whenIdle } from '#app/core/display/frames';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { AppStore } from '#app/core/state/app.store';
import { deleteKey, enterKey, keypadKeys } from '#app/core/state/picture-keys';
import { playKey } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import { GigApi, type UserGigSettings } from '#app/game/stats/gig.api';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { iconGroups } from '#app/kit/dv/icons/icon-names';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { hubPage } from '#app/play/hub-pages';
import { modeRoutes } from '#app/play/mode.routes';
import { defaultPlayConfig } from './data/play-config';

/** Icons of the hub and of the games. */
const playIcons = [
  ...iconGroups.game.trim().split(/\s+/),
  ...['arrow_back', 'left-arrow', 'abacus', 'guitar-electric', 'info', 'chevron_down', 'cog', 'done', 'invalid'],
  ...['volume_on', 'volume_off', 'microphone', 'microphone_off', 'close'],
  // for the next pupil's sign-in
  ...['whale', 'password'],
];

/** Code that a pupil needs to play on from the hub. */
const playPages: readonly (() => unknown)[] = [
  hubPage.list,
  hubPage.info,
  ...modeRoutes.flatMap(({ loadComponent, children = [] }) => [
    ...(loadComponent ? [loadComponent] : []),
    ...children.flatMap((route) => route.loadComponent ?? []),
  ]),
];

type CachedName = 'userGigSettings' | 'gigGameConfig' | 'questionCache';

/** Sees to it that a pupil can play on without a connection. */
@Service()
export class OfflinePlayService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly gigApi = inject(GigApi);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly icons = inject(IconService);
  private readonly assets = inject(AssetUrlService);
  /** The games' pictures. They are held here so that the browser doesn't let them go. */
  private pictures: HTMLPictureElement[] = [];
  /** The PIN pad's pictures by their files, held likewise. */
  private readonly pinPictures = new Map<string, HTMLImageElement>();

  /** Fetches the games' pages, for whoever may soon play without a connection. */
  fetchPages(): void {
    // Without a connection this would do harm: a browser refuses a script that it could not fetch until the page is
    // reloaded.
    if (this.store.offline) return;
    for (const load of playPages) Promise.resolve(load()).catch(() => undefined);
    this.icons.preload([...playIcons, this.store.appInfo.icons['solo']]);
    if (!this.store.settings.declutter) this.loadPictures();
    void whenIdle().then(() => this.loadPinPictures());
  }

  /** Fetches what this device doesn't have yet. What fails is fetched at the next opening of the hub. */
  cachePrerequisiteGameData(): void {
    this.fetchPages();
    const { user, isFamily, isTutor } = this.store;
    if (!user || isFamily || isTutor) return;
    // Each of these calls keeps its answer on the device by itself.
    const calls: Record<CachedName, () => Promise<unknown>> = {
      userGigSettings: () => this.gigApi.userGigSettings(user.id),
      gigGameConfig: () => this.gigApi.gigGameConfig(),
      questionCache: () => this.userStatsApi.liveQuestionCache(user.id),
    };
    for (const [name, call] of Object.entries(calls)) {
      this.cacheExists(this.formStoreKey(name))
        .then((stored) => stored || call())
        .catch((failure) => console.warn(`${name} is not on this device yet`, failure));
    }
  }

  /** The browser takes the format that it will ask for on the hub. */
  private loadPictures(): void {
    this.pictures = defaultPlayConfig.games.map(({ image }) => {
      const address = (format: string) => this.assets.of(`/assets/game-bg/${image}BG-l.${format}`);
      const sources = ['avif', 'webp'].map((format) =>
        Object.assign(document.createElement('source'), { type: `image/${format}`, srcset: address(format) }),
      );
      const picture = document.createElement('picture');
      picture.append(...sources, Object.assign(new Image(), { src: address('jpg') }));
      return picture;
    });
  }

  /** The next pupil on this device may sign in by PIN. */
  private loadPinPictures(): void {
    const faces = [...keypadKeys, deleteKey, enterKey].flatMap((key) => [
      ...[key.up_image, key.down_image],
      ...(this.store.a11yTheme ? [key.white_up_image, key.white_down_image] : []),
    ]);
    for (const file of [...faces, ...keypadKeys.map(({ image }) => image)]) {
      if (this.pinPictures.has(file)) continue;
      const onerror = () => this.pinPictures.delete(file);
      this.pinPictures.set(file, Object.assign(new Image(), { onerror, src: `assets/pin/${file}` }));
    }
  }

  /** The key under which a call keeps its answer. The gig's configuration is the same for everybody. */
  formStoreKey(name: string): string {
    return name === 'gigGameConfig' ? 'play2.gigGameConfig' : playKey(this.store.user?.id ?? 0, name);
  }

  cacheExists(key: string): Promise<unknown> {
    return this.storage.getItem(key);
  }

  // No screen asks for what follows yet

  /** Stores the settings when some are given, and reads them otherwise. */
  async userGigSettings(settings: UserGigSettings | null = null): Promise<UserGigSettings | null> {
    const key = this.formStoreKey('userGigSettings');
    if (!settings) return this.storage.getItem<UserGigSettings>(key);
    await this.storage.setItem(key, settings);
    return settings;
  }
}
