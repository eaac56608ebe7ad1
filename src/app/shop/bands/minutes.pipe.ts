import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Writes minutes as "2m 15s". It can also give only the whole minutes, or only the remaining seconds. */
@Pipe({ name: 'minutes' })
export class MinutesPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(value: number, mode: 'full' | 'mins' | 'secs' = 'full'): string | number {
    const whole = Math.round(Number(value.toFixed(3)) * 60);
    const [minutes, seconds] = [Math.floor(whole / 60), whole % 60];
    if (mode !== 'full') return mode === 'mins' ? minutes : seconds;
    const rest: string = this.translate.instant('COMMON.sec', { seconds });
    return minutes ? `${this.translate.instant('COMMON.m', { minutes })} ${rest}` : rest;
  }
}
