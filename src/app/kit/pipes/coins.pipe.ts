import { inject, Pipe, type PipeTransform } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { LocaleService } from './locale.service';

/** A number, mostly of coins, written as the reader's language does. A text that is no number stays as it is. */
@Pipe({ name: 'coins' })
export class CoinsPipe implements PipeTransform {
  private readonly locale = inject(LocaleService);
  private readonly store = inject(AppStore);

  /** @param mode "shorten": large counts become "12.50K" or "1.20M" where the text is larger than usual */
  transform(value: unknown, mode?: 'shorten' | null, locale = this.locale.current()): string {
    const coins = Number(value ?? 0);
    if (Number.isNaN(coins)) return String(value);
    if (mode === 'shorten' && (this.store.settings.fontSize ?? 18) > 16) {
      if (coins >= 100_000) return `${(coins / 1_000_000).toFixed(2)}M`;
      if (coins >= 10_000) return `${(coins / 1000).toFixed(2)}K`;
    }
    return this.locale.format(coins, undefined, locale);
  }
}
