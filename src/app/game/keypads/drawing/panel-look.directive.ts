import { computed, Directive, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { themeKey } from '#app/game/engine/game.service';

/** Gives a game drawing the colours of the user's theme and the classes by which it follows the display settings. */
@Directive({ selector: '[qlvPanelLook]', host: { '[class]': 'classes()' } })
export class PanelLookDirective {
  private readonly store = inject(AppStore);

  protected readonly classes = computed(() => {
    const { lexieFont, hugeFont, declutter, colourBlind } = this.store.settings;
    return {
      [themeKey(this.store.theme)]: true,
      a11y: this.store.a11yTheme,
      'lexie-font': lexieFont,
      'huge-font-numbers': hugeFont,
      'colour-blind': colourBlind,
      declutter,
    };
  });
}
