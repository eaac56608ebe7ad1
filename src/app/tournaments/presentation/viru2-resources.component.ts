/*
 * Builds two groups of tiles from the event and its files. A tile for a file carries a link, while
 * the others carry an `open` function, which the template calls on a click unless the tile is
 * disabled. The parent letter and the press release get their placeholders filled in and then
 * share one preview dialog. The figures for the press release are fetched only when its tile is
 * clicked.
 */
import { Component, computed, DestroyRef, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { DatePipe } from '#app/core/display/date.pipe';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';
import type { ViruEvent, ViruFileLink } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ResourceCardComponent } from '#app/kit/resources/resource-card.component';
import { action } from '#app/kit/state/action';
import { posterOf } from '#app/tournaments/data/poster-of';
import { fillPressRelease } from './press-release';
import { slideshowAction } from './slideshow-action';
import {
  type ResourcePreviewData,
  Viru2ResourcePreviewDialogComponent,
} from './viru2-resource-preview-dialog.component';

/**
 * Each key is also the last part of a translation key under `viruResources.about`. The thumbnails
 * must differ within a group, because the template tracks the tiles by their image address.
 */
const looks = {
  classroomPoster: { icon: 'image', thumbnail: 'poster' },
  classroomPresentation: { icon: 'slideshow', thumbnail: 'slideshow' },
  socialMediaZip: { icon: 'folder_zip', thumbnail: 'social-pack' },
  blankCertificate: { icon: 'emoji_events', thumbnail: 'certificate' },
  termsAndConditions: { icon: 'checklist_rtl', thumbnail: 'terms' },
  parentLetter: { icon: 'supervisor_account', thumbnail: 'parent-letter' },
  pressRelease: { icon: 'newspaper', thumbnail: 'press-release' },
};
type ResourceName = keyof typeof looks;

/** A tile with a link leads there. A tile without one does what `open` says. */
type Tile = ResourceCard & { open?: () => unknown };

/** The tab "Resources" of an event's page: the files for running the event in class and for telling others about it. */
@Component({
  selector: 'qlv-viru2-resources',
  imports: [DvIconComponent, ResourceCardComponent, TranslatePipe],
  template: `
    @for (group of groups(); track group.title) {
      <section class="paper stack">
        <h2 class="cluster"><dv-icon class="color-5" fontIcon="file_copy" /> {{ group.title | translate }}</h2>
        <div class="tiles">
          @for (tile of group.tiles; track tile.img) {
            <qlv-resource-card [resource]="tile" (click)="tile.disabled || tile.open?.()" />
          }
        </div>
      </section>
    }
  `,
  styles: `
    .tiles {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-4);

      @media (width < 640px) {
        justify-content: center;
      }
    }
  `,
  providers: [DatePipe],
  host: { class: 'stack' },
})
export class Viru2ResourcesComponent {
  private readonly api = inject(Viru2Api);
  /**
   * Comes from this component's own `providers`; a pipe can't be injected without being provided.
   */
  private readonly date = inject(DatePipe);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly viru = input.required<ViruEvent>();

  /**
   * Made in a field initializer because `slideshowAction` itself injects, which works only while
   * the component is being created.
   */
  private readonly openSlideshow = slideshowAction();
  private readonly openPressRelease = action(async () => {
    const { id, pressRelease = '' } = this.viru();
    // Asked for anew with each click, so the letter isn't filled with figures from an earlier one.
    const figures = await this.api.schoolPressResults(id, Number(this.store.org?.id));
    // The user may have left the page while this was loading.
    if (this.destroyRef.destroyed) return;
    this.preview('press', fillPressRelease(pressRelease, this.store.org?.name ?? '', figures));
  });

  protected readonly groups = computed(() => {
    const viru = this.viru();
    // May be missing. The tiles for files are then disabled, and the one for social media is left
    // out.
    const files = posterOf(viru, this.store.languageSettings);
    // Replaces both the state and the tooltip that `tile` would set.
    const notYet = { disabled: true, disabledTooltip: this.translate.instant('viruResources.afterTheEnd') };
    // The pack for social media appears only if it has an address. Other missing files keep a
    // disabled tile with a tooltip.
    const classroom = [
      this.fileTile('classroomPoster', files?.infoPosterPdf),
      this.tile('classroomPresentation', true, { open: () => this.openSlideshow(viru) }),
      ...(files?.socialMediaPack?.url ? [this.fileTile('socialMediaZip', files.socialMediaPack)] : []),
      this.fileTile('blankCertificate', files?.resultPosterBlankPdf),
    ];
    // The press release has three cases. Before the event is past, its tile is disabled with the
    // "after the end" tooltip, even if the text exists. Afterwards it opens the text or, if there
    // is none, is disabled as missing.
    const admin = [
      this.fileTile('termsAndConditions', files?.tncs),
      this.tile('parentLetter', !!viru.parentLetter, { open: () => this.openParentLetter() }),
      this.tile('pressRelease', !!viru.pressRelease, viru.status === 'past' ? { open: this.openPressRelease } : notYet),
    ];
    return [
      { title: 'viruResources.classroom', tiles: classroom },
      { title: 'viruResources.admin', tiles: admin },
    ];
  });

  /**
   * The fields in `own` come last and override the defaults. With `exists` true, for example,
   * `disabled` starts as false, but `notYet` turns it into true.
   */
  private tile(name: ResourceName, exists: boolean, own: Tile): Tile {
    return {
      icon: looks[name].icon,
      img: `${environment.fileHost}/data_files/competition-page-thumb-${looks[name].thumbnail}.png`,
      desc: this.translate.instant(`viruResources.about.${name}`),
      targetBlank: true,
      disabled: !exists,
      disabledTooltip: this.translate.instant('viruResources.missing'),
      ...own,
    };
  }

  /**
   * The file name is the last part of the path without the query: 'files/poster.pdf?v=2' gives
   * 'poster.pdf'. Without an address, link and name are undefined and the tile is disabled.
   */
  private fileTile(name: ResourceName, file: ViruFileLink | undefined): Tile {
    // The phone app can save a file only if the link has a name for it.
    return this.tile(name, !!file?.url, { link: file?.url, filename: file?.url?.split('?')[0].split('/').at(-1) });
  }

  private openParentLetter(): void {
    const { parentLetter = '', start } = this.viru();
    // The start is in seconds, the pipe gets milliseconds. The zone is named for that moment,
    // because its name can change with the season, as from GMT to BST.
    const zone = this.date.transform(start * 1000, 'tzName', this.store.org?.tzLocation) ?? '';
    this.preview('parents', parentLetter.replaceAll('{{timezone}}', zone));
  }

  /**
   * `readers` selects both texts: 'press' leads to `viruResources.press.instruction` and
   * `viruResources.press.title`. They are translated here because the dialog shows them as they
   * are.
   */
  private preview(readers: 'parents' | 'press', file: string): void {
    const data: ResourcePreviewData = {
      file,
      preview: this.translate.instant(`viruResources.${readers}.instruction`),
      title: this.translate.instant(`viruResources.${readers}.title`),
    };
    this.dialog.open(Viru2ResourcePreviewDialogComponent, { data, maxWidth: '94vw' });
  }
}
