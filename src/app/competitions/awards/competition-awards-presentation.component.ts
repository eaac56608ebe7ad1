import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { askPresentationFormat } from '#app/competitions/slides/presentation-format-dialog.component';
import { battleIconPath, battleNameStyle, familyFor } from '#app/competitions/slides/slide-deck';
import { SlideScreenComponent } from '#app/competitions/slides/slide-screen.component';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { ceremonySlides, isLongName } from './ceremony';
import { CompetitionAwardsService } from './competition-awards.service';

/** The award ceremony: as a file, or on the screen, where the winners are revealed one by one. */
@Component({
  selector: 'qlv-competition-awards-presentation',
  imports: [DvButtonComponent, Loaded, LoadExternallyPipe, SlideScreenComponent, TranslatePipe],
  templateUrl: './competition-awards-presentation.component.html',
  styleUrl: './competition-awards-presentation.component.scss',
})
export class CompetitionAwardsPresentationComponent {
  private readonly dialog = inject(DialogService);
  private readonly awards = inject(CompetitionAwardsService);

  readonly competition = input.required<Competition>();

  /** The battle as it was when the ceremony began: a list that reloads behind it must not disturb it. */
  protected readonly presented = signal<Competition | undefined>(undefined);
  protected readonly podiums = resource({
    params: this.presented,
    loader: ({ params }) => this.awards.loadPodiumData(params),
  });
  protected readonly slides = computed(() =>
    ceremonySlides(this.podiums.hasValue() ? this.podiums.value() : { podiumGroups: [], podiumUsers: [] }),
  );
  protected readonly backgrounds = computed(() => this.slides().map(({ background }) => background));
  protected readonly icon = computed(() => battleIconPath(this.competition()));
  protected readonly familyFor = familyFor;
  protected readonly download = action(() => this.awards.generatePowerPoint(this.competition()));

  protected async launchPresentation(): Promise<void> {
    const format = await askPresentationFormat(this.dialog);
    if (format === 'web') this.presented.set(this.competition());
    else if (format === 'powerpoint') await this.download();
  }

  /**
   * The font size, in hundredths of the slide's width. It is so small that all names that share a place fit into its
   * box, and the longest word into one line.
   */
  protected sizeOf(name: string): number {
    const longestWord = Math.max(...name.split(/[ -]/).map((word) => word.length));
    // Names with rarer letters are set in another font, which is much wider.
    const [box, line] = familyFor(name) === battleNameStyle.fontFace ? [22, 50] : [17, 29];
    return Math.min(isLongName(name) ? 3.5 : 4.5, box / Math.sqrt(name.length), line / longestWord);
  }
}
