/*
 * Draws the backdrop behind a game's content, with one layer for each picture that the mode
 * supplies. The assets alone decide which layers exist. The stage only moves the `active` class
 * from one to another, so a change of stage builds no element anew. The same match of layer and
 * stage puts the `pictured` class on the host, which switches the colours of the stage to the dark
 * pair.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameAssets } from '#app/game/engine/catalogue/game-mode-settings';
import type { StageName } from '#app/game/engine/running/running-game';

/**
 * Ties each picture to the one stage that shows it. A stage may stand here only once, because the
 * template tracks the layers by it. In a stage that isn't listed, such as `reckless`, no layer is
 * active.
 */
const pictures = [
  { of: 'introStartScreen', stage: 'countdown' },
  { of: 'introEndScreen', stage: 'game' },
  { of: 'outroStartScreen', stage: 'preEnd' },
  { of: 'outroEndScreen', stage: 'end' },
] as const satisfies readonly { of: keyof GameAssets; stage: StageName }[];

/**
 * The backdrop of a game: the theme's colour and, unless the user wants it plain, the mode's picture for the stage. All
 * pictures are in the page from the start, so that none appears late.
 */
@Component({
  selector: 'qlv-game-background',
  template: `
    @if (!plainBackground()) {
      @for (layer of layers(); track layer.stage) {
        <div
          class="layer"
          [class.active]="layer.stage === stage()"
          [style.background-image]="'url(&quot;' + layer.url + '&quot;)'"
        ></div>
      }
    }
    <ng-content />
  `,
  styles: `
    :host {
      position: relative;
      isolation: isolate;
      display: flex;
      flex-direction: column;
      min-block-size: calc(100dvh - var(--toolbar-height));
      background-color: var(--game-secondary);
      color: var(--game-on-stage);
      --game-stage: var(--game-secondary);
      --game-on-stage: var(--game-title);
    }
    /* The pictures are dark in every theme. */
    :host(.pictured) {
      --game-stage: #080015;
      --game-on-stage: #fff;
    }
    :host(.full) {
      min-block-size: 100dvh;
    }
    .layer {
      position: absolute;
      inset: 0;
      z-index: -1;
      background-position: var(--picture-position);
      background-size: cover;
      opacity: 0;
    }
    .active {
      opacity: 1;
    }
  `,
  host: {
    class: 'game-background',
    'declutter-bg': '',
    '[class]': '[store.typography, bgClass()]',
    '[class.a11y-theme]': 'store.a11yTheme',
    '[class.pictured]': 'pictured()',
    '[class.full]': 'store.fullHeight',
    '[style.--picture-position]': 'bgPosition()',
    '(contextmenu)': '$event.preventDefault()',
  },
})
export class GameBackgroundComponent {
  protected readonly store = inject(AppStore);
  private readonly assetUrl = inject(AssetUrlService);

  /**
   * May be undefined, and then there are no layers and the host shows its plain colour.
   */
  readonly assets = input<GameAssets>();
  readonly stage = input<StageName>();
  readonly plainBackground = input(false);
  /** One more class for the backdrop. */
  readonly bgClass = input('');
  /** Where the pictures stand, and the clips that play over them. */
  readonly bgPosition = input('center');

  /**
   * Doesn't read the stage, so the list stays the same while a game runs. An asset without a path
   * gives an empty list, which `flatMap` drops: a mode with only `introEndScreen` gets a single
   * layer, for `game`.
   */
  protected readonly layers = computed(() => {
    const assets = this.assets();
    return pictures.flatMap(({ of, stage }) => {
      const path = assets?.[of];
      return path ? [{ stage, url: this.assetUrl.of(path) }] : [];
    });
  });
  /**
   * It isn't enough that the mode has pictures: one must belong to the current stage. With only
   * `introEndScreen` this is true in `game` and false in `end`, where the theme's colour shows and
   * the text must keep the theme's colour too.
   */
  protected readonly pictured = computed(
    () => !this.plainBackground() && this.layers().some(({ stage }) => stage === this.stage()),
  );
}
