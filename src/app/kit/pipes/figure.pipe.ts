import { inject, Pipe, type PipeTransform } from '@angular/core';
import { LocaleService } from './locale.service';

/** A number for a column of numbers: always the same decimals, also for 0; "-" where there is none. */
@Pipe({ name: 'figure' })
export class FigurePipe implements PipeTransform {
  private readonly locale = inject(LocaleService);

  transform(value: number | null | undefined, decimals = 0): string {
    return this.locale.figure(value, decimals);
  }
}
