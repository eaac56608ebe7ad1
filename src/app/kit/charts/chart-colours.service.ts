import { inject, Service } from '@angular/core';
import { a11yThemes } from '#app/core/display/theme/theme-records';
import { AppStore } from '#app/core/state/app.store';

interface ChartColours {
  line: string;
  text: string;
  grid: string;
  /** The line at 0. */
  zero: string;
}

const line = 'rgb(21 229 21)';

/** Colours of a line chart: those of the user's high-contrast scheme, else what suits the ground it stands on. */
@Service()
export class ChartColoursService {
  private readonly store = inject(AppStore);

  on(ground: 'light' | 'dark'): ChartColours {
    const scheme = this.store.a11yTheme ? a11yThemes.find(({ themeId }) => themeId === this.store.theme) : undefined;
    if (scheme) {
      const faint = (percent: number) => `rgb(${scheme.rgbColor?.join(' ')} / ${percent}%)`;
      return { line: scheme.color, text: scheme.color, grid: faint(20), zero: faint(40) };
    }
    return ground === 'dark'
      ? { line, text: '#fff', grid: 'rgb(255 255 255 / 20%)', zero: 'rgb(255 255 255 / 80%)' }
      : { line, text: '#333', grid: 'rgb(0 0 0 / 20%)', zero: 'rgb(0 0 0 / 40%)' };
  }
}
