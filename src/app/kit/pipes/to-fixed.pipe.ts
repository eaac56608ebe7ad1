/*
 * Writes a number with a chosen precision, in the reader's notation or as plain digits.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { LocaleService } from './locale.service';

/** A rounded figure; "-" for 0 and where there is none. */
@Pipe({ name: 'toFixed' })
export class ToFixedPipe implements PipeTransform {
  private readonly locale = inject(LocaleService);

  transform(value: unknown, decimals = 0, localise = true): string {
    if (value == null || value === '' || value === 0) return '-';
    const number = Number(value);
    if (!number) return String(value);
    const rounded = number.toFixed(decimals);
    // Number() drops trailing zeros before localising: 2.50 becomes 2.5, while the plain form
    // keeps them.
    return localise ? this.locale.format(Number(rounded)) : rounded;
  }
}
