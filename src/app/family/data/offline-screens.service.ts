import { inject, Service } from '@angular/core';
import { deleteKey, enterKey, keypadKeys } from '#app/core/state/picture-keys';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { hubPage } from '#app/play/hub-pages';
import { OfflinePlayService } from '#app/play/hub/offline-play.service';

/** A browser has only the code that it has fetched: this is what lies between the family's page and a game. */
@Service()
export class OfflineScreensService {
  private readonly play = inject(OfflinePlayService);
  private readonly icons = inject(IconService);
  /** Held, so that the browser doesn't let them go. */
  private pinPictures: HTMLImageElement[] = [];

  async fetch(): Promise<void> {
    const faces = [...keypadKeys, deleteKey, enterKey].flatMap((key) => [key.up_image, key.down_image]);
    if (!this.pinPictures.length) {
      this.pinPictures = [...faces, ...keypadKeys.map(({ image }) => image)].map((file) =>
        Object.assign(new Image(), { src: `assets/pin/${file}` }),
      );
    }
    this.icons.preload(['whale', 'password', 'menu']);
    this.play.cachePrerequisiteGameData();
    await Promise.all([
      import('#app/auth/auth.routes'),
      import('#app/play/game.routes'),
      hubPage.frame(),
      hubPage.home(),
      import('#app/shell/chrome/bars/family-sidebar.component'),
      import('#app/family/portal/family-portal.component'),
      import('#app/family/manage/family-page.component'),
    ]);
  }
}
