/*
 * Offers a battle's introduction in two forms: slides shown within the app, or a PowerPoint file
 * made by the slide deck service. Launching first asks for the format in a dialog. The answer then
 * either sets a signal that the template can read, or runs the same download action that the
 * template can also start directly. Both forms are built from the one battle given as input.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { askPresentationFormat } from '#app/competitions/slides/presentation-format-dialog.component';
import { battleIconPath, familyFor } from '#app/competitions/slides/slide-deck';
import { SlideScreenComponent } from '#app/competitions/slides/slide-screen.component';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';
import { environment } from '#env';
import { ResourceTileComponent } from './resource-tile.component';
import { introBackgrounds, slideDate, SlideDeckService, timeOfDay, videoThumbnail } from './slide-deck.service';

/** The presentation that introduces a battle to a class. It can be downloaded or shown on the screen. */
@Component({
  selector: 'qlv-competition-intro-presentation',
  imports: [LoadExternallyPipe, ResourceTileComponent, SlideScreenComponent, TranslatePipe],
  templateUrl: './competition-intro-presentation.component.html',
  styleUrl: './competition-intro-presentation.component.scss',
})
export class CompetitionIntroPresentationComponent {
  private readonly dialog = inject(DialogService);
  private readonly slideDeckService = inject(SlideDeckService);

  readonly competition = input.required<Competition>();

  /**
   * A template reaches only members of its class, so the imported constants and functions are
   * repeated here as fields.
   */
  protected readonly backgrounds = introBackgrounds;
  protected readonly videoThumbnail = videoThumbnail;
  protected readonly videoUrl = environment.competitionIntroVideoUrl;
  protected readonly date = slideDate;
  protected readonly time = timeOfDay;
  protected readonly icon = computed(() => battleIconPath(this.competition()));
  protected readonly familyFor = familyFor;
  protected readonly showPresentation = signal(false);
  /**
   * The battle is read when the action runs, not when the field is set up: a required input has no
   * value yet during construction, and reading it there would throw.
   */
  protected readonly download = action(() => this.slideDeckService.generatePowerPoint(this.competition()));

  protected async launchPresentation(): Promise<void> {
    const format = await askPresentationFormat(this.dialog);
    // An answer other than these two, such as none at all, changes nothing. The download is
    // awaited, so the returned promise settles only when it has ended.
    if (format === 'web') this.showPresentation.set(true);
    else if (format === 'powerpoint') await this.download();
  }
}
