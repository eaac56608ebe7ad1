/*
 * Gives templates the text that VorlspeedService makes of a speed; an argument left out takes the
 * service's own default.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { VorlspeedService } from './vorlspeed.service';

@Pipe({ name: 'vorlspeed' })
export class VorlspeedPipe implements PipeTransform {
  private readonly speed = inject(VorlspeedService);

  transform(value: unknown, suffix?: string, allowZero?: boolean, locale?: string): string {
    return this.speed.transform(value, suffix, allowZero, locale);
  }
}
