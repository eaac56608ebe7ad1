import { inject, Service } from '@angular/core';
import { RainbowService } from '#app/core/display/rainbow.service';
import { AppStore } from '#app/core/state/app.store';
import { inSeconds } from './vorlspeed.service';

/** The background colour of a speed, from green to red, or in greys for the colour-blind. */
@Service()
export class SpeedcolorService {
  private readonly store = inject(AppStore);
  private readonly rainbow = inject(RainbowService);

  /**
   * @param value seconds or milliseconds; 999 stands for "no speed yet", which only the greys tell apart
   * @param fallback colour of what has no speed
   */
  transform(value: unknown, fallback?: string): string {
    const { colourBlind } = this.store.settings;
    const speed = Number(value);
    if (!speed || (colourBlind && speed === 999)) return fallback ?? (colourBlind ? '#FFF' : '#DEDEDE');
    return this.rainbow.getBgColorOfSpeed(inSeconds(speed));
  }
}
