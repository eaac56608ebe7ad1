import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { DatePipe } from '#app/core/display/date.pipe';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { defaultPlayConfig } from '#app/play/hub/data/play-config';
import { FittextDirective } from './fittext.directive';
import { posterOf } from '#app/tournaments/data/poster-of';
import { slidesOf } from './slides';

/** Milliseconds. If the first picture takes longer to load, the slideshow starts without it. */
const coverPatienceMs = 8000;

/** Introduces an event to a class, slide by slide. It fills the screen or, where that isn't possible, its dialog. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- the name that the product knows it by
  selector: 'competition-leaderboards-slideshow',
  imports: [DatePipe, DialogComponent, FittextDirective, LoadExternallyPipe, TranslatePipe],
  templateUrl: './competition-leaderboards-slideshow.component.html',
  styleUrl: './competition-leaderboards-slideshow.component.scss',
  host: { '(document:fullscreenchange)': 'fullscreenChanged()' },
})
export class CompetitionLeaderboardsSlideshowComponent {
  protected readonly event = inject<{ viru: ViruEvent }>(MAT_DIALOG_DATA).viru;
  private readonly dialog = inject(MatDialogRef);
  protected readonly store = inject(AppStore);

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly forward = viewChild<ElementRef<HTMLElement>>('forward');

  protected readonly slides = slidesOf(this.event);
  protected readonly index = signal(0);
  protected readonly slide = computed(() => this.slides[this.index()]);
  protected readonly loading = signal(true);

  protected readonly poster = posterOf(this.event, this.store.languageSettings);
  /** The time zone in which the slides give the event's times. */
  protected readonly zone = this.event.tzLocation || this.store.org?.tzLocation;
  protected readonly dates = [
    { label: 'viruSlides.startsOn', at: this.event.start },
    { label: 'viruSlides.finishesOn', at: this.event.end },
  ];
  /** The game modes in two lists, each sorted by id. */
  protected readonly modes = [defaultPlayConfig.games.slice(0, 4), defaultPlayConfig.games.slice(4)].map((games) =>
    games.toSorted((one, other) => one.id.localeCompare(other.id)),
  );
  /** The third place is revealed first, the first one last. Delays are in seconds. */
  protected readonly prizes = [
    { label: 'viruSlides.firstPlace', text: this.event.slides?.prize1Text, delay: 4 },
    { label: 'viruSlides.secondPlace', text: this.event.slides?.prize2Text, delay: 2 },
    { label: 'viruSlides.thirdPlace', text: this.event.slides?.prize3Text, delay: 1 },
  ].filter(({ text }) => text);
  protected readonly host = inject(AppInfoService).config.hostUrl.replace(/^https?:\/\/|\/$/g, '');

  constructor() {
    const patience = setTimeout(() => this.loading.set(false), coverPatienceMs);
    afterNextRender(() => {
      if (!document.fullscreenEnabled) return;
      this.area()
        .nativeElement.requestFullscreen()
        .catch((error: unknown) => console.warn('No full screen for the slideshow:', error));
    });
    // This button has the focus on each slide, so that the space bar and Enter lead on.
    afterRenderEffect(() => this.forward()?.nativeElement.focus());
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(patience);
      if (document.fullscreenElement) document.exitFullscreen().catch(() => undefined);
    });
  }

  protected prev(): void {
    this.index.update((index) => Math.max(index - 1, 0));
  }

  protected next(): void {
    this.index.update((index) => Math.min(index + 1, this.slides.length - 1));
  }

  protected close(): void {
    this.dialog.close();
  }

  protected fullscreenChanged(): void {
    if (document.fullscreenElement) this.forward()?.nativeElement.focus();
    else this.close();
  }
}
