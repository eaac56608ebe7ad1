/*
 * Draws the hub's backdrop as a slideshow that one signal drives. The games are shuffled once at
 * creation, a timer moves the current index round them, and the styles fade between the picture
 * that loses the class and the one that gets it. Just the neighbours of the current picture are
 * kept in the page.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { shuffled } from '#app/core/domain/shuffled';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { SplashCrowdComponent } from '#app/shell/splash/splash-crowd.component';
import { hasNavbarBelow } from './phone-bars';
import { defaultPlayConfig } from './data/play-config';

/**
 * Has to stay longer than the two seconds of the fade in the styles, or a picture would give way
 * before it is fully shown.
 */
const slideMs = 7000;

/** Blurred pictures of the games behind the hub, one fading into the next, and the audience before them. */
@Component({
  selector: 'qlv-play2-bg',
  imports: [LoadExternallyPipe, SplashCrowdComponent],
  template: `
    @if (isShown()) {
      @if (!store.settings.declutter) {
        @for (game of games; track game.id) {
          @if (isLoaded($index)) {
            <picture [class.current]="$index === current()">
              <source type="image/avif" [srcset]="game.picture + '.avif' | loadExternally" />
              <source type="image/webp" [srcset]="game.picture + '.webp' | loadExternally" />
              <img alt="" [src]="game.picture + '.jpg' | loadExternally" />
            </picture>
          }
        }
      }
      <div class="shade" [class.light]="store.a11yTheme || store.settings.declutter"></div>
      @if (!store.a11yTheme) {
        <qlv-splash-crowd clutter [class.above-navbar]="hasNavbarBelow(store)" />
      }
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      overflow: hidden;
      pointer-events: none;
    }
    picture,
    .shade {
      position: absolute;
      inset: 0;
    }
    picture {
      opacity: 0;
      transition: opacity 2s ease-in-out;
    }
    .current {
      opacity: 1;
    }
    img {
      inline-size: 100%;
      block-size: 100%;
      object-fit: cover;
      scale: 1.1;
      filter: blur(8px);
    }
    .shade {
      background: linear-gradient(var(--ground), var(--ground-end));
      opacity: 0.5;
    }
    .light {
      opacity: 0.2;
    }
    .above-navbar {
      inset-block-end: 3.5rem;
    }
  `,
})
export class Play2BgComponent {
  protected readonly store = inject(AppStore);
  protected readonly hasNavbarBelow = hasNavbarBelow;
  /**
   * With requireSync Angular throws unless bg emits on subscription; in return the signal has a
   * value from the start.
   */
  protected readonly isShown = toSignal(inject(Play2Store).bg, { requireSync: true });
  /**
   * The addresses lack their extension, which the template adds for each format.
   * OfflinePlayService fetches the same files ahead, so a change of the path belongs in both
   * places.
   */
  protected readonly games = shuffled(defaultPlayConfig.games).map(({ id, image }) => ({
    id,
    picture: `/assets/game-bg/${image}BG-l`,
  }));
  protected readonly current = signal(0);

  constructor() {
    // With reduced motion no timer starts, so the first picture of the shuffled order stays.
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const timer = setInterval(() => this.current.update((index) => (index + 1) % this.games.length), slideMs);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  /** Whether a picture is needed: only the one that goes, the one that shows and the one that comes are. */
  protected isLoaded(index: number): boolean {
    const { length } = this.games;
    // Counts the steps from the picture before the current one, round the ring. With 10 games and
    // current at 0, index 9 gives 0, index 0 gives 1, index 1 gives 2, and index 2 gives 3 and is
    // left out. Adding the length keeps the sum from going negative, which % would pass on: with
    // current at 9, index 0 gives 0 - 9 + 1 + 10 = 2.
    return (index - this.current() + 1 + length) % length < 3;
  }
}
