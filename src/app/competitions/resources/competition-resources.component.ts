/*
 * Shows a battle's promotional material as tiles and starts the matching job when one is pressed.
 * The poster needs an answer from a dialog before it is printed, the social pack is made at once,
 * the video opens in a new tab, and the presentation is left to its own component. Jobs run as
 * actions, whose busy state is shown on their tiles. The progress bar stands outside the condition
 * that hides the tiles, so it stays in place when the battle ends.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { isCompleted } from '#app/competitions/battle-rules';
import type { Competition, CompetitionGroup } from '#app/core/net/endpoints/competition/competition-records';
import { serverClock } from '#app/core/state/server-clock';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';
import { BackgroundJobProgressSnackBarComponent } from '#app/kit/state/background-job-progress-snack-bar.component';
import { environment } from '#env';
import { CompetitionIntroPresentationComponent } from './competition-intro-presentation.component';
import { CompetitionPosterService, type PosterColour } from './competition-poster.service';
import { CompetitionPosterColorDialogComponent } from './competition-poster-color-dialog.component';
import { CompetitionSocialPackService } from './competition-social-pack.service';
import { ResourceTileComponent } from './resource-tile.component';

/** The tab with what announces a battle: poster, presentation, social pack and video. */
@Component({
  selector: 'qlv-competition-resources',
  imports: [
    BackgroundJobProgressSnackBarComponent,
    CompetitionIntroPresentationComponent,
    LoadExternallyPipe,
    ResourceTileComponent,
    TranslatePipe,
  ],
  template: `
    @if (!isCompleted()) {
      <div class="tiles">
        <qlv-battle-resource-tile
          [picture]="'assets/images/competition-resource-1.jpg' | loadExternally"
          [label]="'competition.poster' | translate"
          [busy]="printPoster.busy()"
          (pressed)="downloadPoster()"
        />
        <qlv-competition-intro-presentation [competition]="info()" />
        <qlv-battle-resource-tile
          [picture]="'assets/images/ruza_social_thumbnail.jpg' | loadExternally"
          [label]="'competition.socialPack' | translate"
          [busy]="downloadSocialPack.busy()"
          (pressed)="downloadSocialPack()"
        />
        <qlv-battle-resource-tile
          [picture]="videoTile"
          [label]="'competition.introductionVideo' | translate"
          (pressed)="openVideo()"
        />
      </div>
    }
    <background-job-progress-snack-bar />
  `,
  styles: `
    .tiles {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 214px));
      justify-content: center;
      gap: var(--space-4);
      padding: var(--space-4);
    }
    @media (width >= 720px) {
      .tiles {
        grid-template-columns: repeat(4, minmax(0, 214px));
      }
    }
  `,
})
export class CompetitionResourcesComponent {
  private readonly dialog = inject(DialogService);
  private readonly posterService = inject(CompetitionPosterService);
  private readonly socialPack = inject(CompetitionSocialPackService);

  /**
   * Both inputs are read afresh whenever a job starts, so a poster is made from the battle and
   * groups as they are at that moment.
   */
  readonly info = input.required<Competition>();
  readonly groups = input.required<readonly CompetitionGroup[]>();

  protected readonly videoTile = environment.competitionIntroVideoThumbnailUrl;
  /**
   * The colour is passed as an argument because it is known only after the dialog. Calling this
   * directly would skip the question.
   */
  protected readonly printPoster = action((colour: PosterColour) =>
    this.posterService.downloadPoster(this.info(), this.groups(), colour),
  );
  protected readonly downloadSocialPack = action(() => this.socialPack.generateSocialPack(this.info()));

  /** True for no more than a moment: when the battle ends, its panel takes this tab away. */
  protected isCompleted(): boolean {
    // The time comes from `serverClock`, not directly from the device, and is asked for at each
    // call rather than stored.
    return isCompleted(this.info(), serverClock.now());
  }

  /**
   * Asks first and prints second. The tile isn't busy while the dialog is open, since the action
   * begins only after a colour has come back.
   */
  protected async downloadPoster(): Promise<void> {
    // The dialog is 440 px wide but takes at most 96% of the window: on a screen of 400 px it gets
    // 384 px.
    const asking = this.dialog.open(CompetitionPosterColorDialogComponent, { width: '440px', maxWidth: '96vw' });
    // `afterClosed` emits once and completes, so the promise settles however the dialog was
    // closed. Cancelling, or leaving by the backdrop or Escape, gives undefined.
    const colour: PosterColour | undefined = await firstValueFrom(asking.afterClosed());
    // Both colours are non-empty strings, so this test fails only when no choice was made, and
    // then nothing is printed.
    if (colour) await this.printPoster(colour);
  }

  protected openVideo(): void {
    // With `noopener`, the new page gets no reference to this window, and the call returns null,
    // so the tab can't be controlled from here afterwards.
    window.open(environment.competitionIntroVideoUrl, '_blank', 'noopener');
  }
}
