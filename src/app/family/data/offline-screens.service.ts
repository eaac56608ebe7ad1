import { inject, Service } from '@angular/core';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { layersOf } from '#app/kit/avatar/avatar-layers';
import { LayerPicturesService } from '#app/kit/avatar/layer-pictures.service';
import { PropCatalogueService } from '#app/kit/avatar/prop-catalogue.service';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { hubPage } from '#app/play/hub-pages';
import { OfflinePlayService } from '#app/play/hub/offline-play.service';

/** Pixels: the avatar in the bars and on the own page. */
const avatarSizes = [80, 120, 300];
/** A tutor may have many tutees, but few of them share this device. */
const MOST_AVATARS = 8;

/**
 * Loads the code of all screens between the family's page and a game. Without a connection, the browser has only what
 * it has loaded before.
 */
@Service()
export class OfflineScreensService {
  private readonly play = inject(OfflinePlayService);
  private readonly assets = inject(AssetUrlService);
  private readonly icons = inject(IconService);
  private readonly store = inject(AppStore);
  private readonly family = inject(FamilyStore);
  private readonly catalogue = inject(PropCatalogueService);
  private readonly layerPictures = inject(LayerPicturesService);
  /** The pictures are held here, or the browser could drop them. */
  private pictures?: HTMLImageElement[];

  async fetch(): Promise<void> {
    const hubPictures = [
      `logo/${this.store.appInfo.logo.main}`,
      'play2/single-player-icon.png',
      'play2/multiplayer-icon.png',
    ].map((file) => this.assets.of(`/assets/${file}`));
    this.icons.preload(['menu', 'logout', 'details', 'bar-chart', 'speedo', 'coins']);
    this.icons.preload(['play_game', 'account_circle', 'left-chevron', 'right-chevron']);
    this.play.cachePrerequisiteGameData();
    await Promise.all([
      import('#app/auth/auth.routes'),
      import('#app/play/game.routes'),
      hubPage.frame(),
      hubPage.home(),
      import('#app/shell/chrome/bars/family-sidebar.component'),
      // The first page for pupils loads this file by itself, so it has to be loaded here too.
      import('./family.service'),
      import('#app/family/portal/family-portal.component'),
      import('#app/family/manage/family-page.component'),
      // On phones, the way back to the other members is on the child's own page.
      import('#app/settings/user-page/user-page.component'),
    ]);
    this.pictures ??= hubPictures.map((src) => Object.assign(new Image(), { src }));
    await this.fetchAvatars();
  }

  /** Fetches what the members wear, in the sizes of their pages. */
  private async fetchAvatars(): Promise<void> {
    const [members, props] = await Promise.all([this.family.users, this.catalogue.allProps()]);
    const avatars = members?.slice(0, MOST_AVATARS).flatMap(({ image }) => image ?? []) ?? [];
    const [withGround, keptByApp] = [true, true];
    const layers = avatars.flatMap((image) => layersOf(image, props, withGround));
    const files = new Set(layers.map(({ file }) => file));
    // A layer that doesn't come now is asked for again when it is needed.
    await Promise.allSettled(
      [...files].flatMap((file) => avatarSizes.map((size) => this.layerPictures.load(size, file, keptByApp))),
    );
  }
}
