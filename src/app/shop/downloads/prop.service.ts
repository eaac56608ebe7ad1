import { inject, Service } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslateService } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { safeName } from '#app/core/platform/safe-name';
import { AppStore } from '#app/core/state/app.store';
import type { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { defaultAvatar } from '#app/kit/avatar/prop-catalogue.service';
import { readZip, writeZip, type ZipEntry } from '#app/kit/documents/zip';
import { pngOf } from './png-of';

export type DrawnAvatar = Pick<AvatarComponent, 'canvasLoaded' | 'getCanvas' | 'onload'> & {
  fileName(): string | undefined;
};

/** The files for a ZIP that hasn't been written yet. */
type AvatarPack = ZipEntry[];

type ClassKind = 'maths' | 'pastoral';
type PicturedPupil = { first_name: string; last_name: string } & Partial<
  Record<`${ClassKind}_band_id`, number | string | null>
>;

const packName = 'avatars.zip';
const permission = 'WRITE_EXTERNAL_STORAGE';
/** Milliseconds. If an avatar takes longer to be drawn, its download fails. */
const drawingLimit = 15_000;

/** Downloads avatars that are drawn on the page, one as a picture or several as a ZIP. */
@Service()
export class PropService {
  private readonly files = inject(FileSaverService);
  private readonly phone = inject(PhoneService);
  private readonly snackBar = inject(MatSnackBar);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /** The plugins of the phone app. In a browser both are missing. */
  readonly base64ToGallery = this.phone.plugin('Gallery');
  readonly androidPermissions = this.phone.plugin('AndroidPermissions');

  /** On Android, asks whether the app may store pictures. Saving a picture is tried whatever the answer is. */
  async askForStorage(): Promise<void> {
    const { androidPermissions: permissions, store } = this;
    if (!permissions || !store.isMobileBuild || store.appType !== 'android') return;
    const { hasPermission } = await permissions.checkPermission({ permission });
    if (!hasPermission) await permissions.requestPermission({ permission });
  }

  /** Saves an avatar in the phone's gallery, and tells the user whether that worked. In a browser it is downloaded. */
  async downloadAvatar(avatar: DrawnAvatar): Promise<void> {
    await drawn(avatar);
    const canvas = avatar.getCanvas();
    const gallery = this.store.isMobileBuild && this.base64ToGallery;
    if (!gallery) return this.files.save(await pngOf(canvas), `${this.store.user?.vorlname || 'avatar'}.png`);
    const [, data] = canvas.toDataURL('image/png').split('base64,');
    try {
      await gallery.save({ data, prefix: safeName(avatar.fileName() ?? 'avatar'), mediaScanner: true });
      this.tell('serviceMessage.propSuccessDownload');
    } catch (error) {
      console.warn('The gallery took no picture:', errorToText(error));
      this.tell('serviceMessage.propErrorDownload');
    }
  }

  private tell(key: string): void {
    this.snackBar.open(this.translate.instant(key), '', { duration: 5000 });
  }

  // No screen asks for what follows yet

  readonly defaultAvatar = defaultAvatar;

  /** The avatar of a user who has none yet. A user whose picture is still "avatar.png" gets it. */
  default(): string {
    const { user } = this.store;
    if (user?.image === 'avatar.png') this.store.user = { ...user, image: defaultAvatar };
    return defaultAvatar;
  }

  downloadAvatars(avatars: readonly DrawnAvatar[]): Promise<Blob | null> {
    return this.downloadQlvoAvatars(avatars, true);
  }

  /** Packs the avatars that are drawn already into a ZIP. Gives null if none is. */
  async downloadQlvoAvatars(avatars: readonly DrawnAvatar[], save = false): Promise<Blob | null> {
    const pack: AvatarPack = [];
    for (const avatar of avatars) if (avatar.canvasLoaded) this.zipCanvasFile(avatar, pack);
    if (!pack.length) return null;
    const archive = await writeZip(pack);
    if (save) await this.files.save(archive, packName);
    return archive;
  }

  zipCanvasFile(avatar: DrawnAvatar, pack: AvatarPack): void {
    pack.push({ name: `${avatar.fileName() ?? 'avatar'}.png`, content: () => pngOf(avatar.getCanvas()) });
  }

  /**
   * Puts several packs into one ZIP.
   * @param folderNames a folder for each pack; files that aren't in a folder of their own are left out
   */
  async downloadAsOneZip(packs: readonly AvatarPack[], folderNames: readonly string[]): Promise<Blob> {
    const archive = await writeZip(
      packs.flatMap((pack, index) =>
        pack.flatMap(({ folders = [], ...file }) =>
          folders.length === 1 ? [{ ...file, folders: [folderNames[index], ...folders] }] : [],
        ),
      ),
    );
    await this.files.save(archive, packName);
    return archive;
  }

  /**
   * Sorts pictures that are named after pupils into a folder for each class. If two pupils have the same name, the
   * second picture belongs to the second one.
   */
  async createAvatarClassesFolderStructure(
    archive: Blob | null | undefined,
    pupils: readonly PicturedPupil[],
    classes: readonly { id: number | string; name?: string | null }[],
    kind: ClassKind,
  ): Promise<AvatarPack> {
    if (!archive?.size) return [];
    const waiting = [...pupils];
    return (await readZip(archive)).flatMap(({ name, content }) => {
      const stem = name.replace(/( \(\d+\))?\.png$/, '');
      const index = waiting.findIndex((pupil) => safeName(`${pupil.first_name} ${pupil.last_name}`) === stem);
      if (index < 0) return [];
      const [pupil] = waiting.splice(index, 1);
      const band = classes.find(({ id }) => Number(id) === Number(pupil[`${kind}_band_id`]));
      return [{ name: `${pupil.first_name}_${pupil.last_name}.png`, folders: [band?.name || 'No Class'], content }];
    });
  }
}

async function drawn(avatar: DrawnAvatar): Promise<void> {
  if (avatar.canvasLoaded) return;
  await new Promise<void>((resolve, reject) => {
    avatar.onload.subscribe(resolve);
    setTimeout(() => reject(new Error('The avatar was not drawn')), drawingLimit);
  });
}
