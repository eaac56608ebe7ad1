/*
 * Gives templates the colour that SpeedcolorService works out, so other code can ask the service
 * for the same result.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { SpeedcolorService } from './speedcolor.service';

@Pipe({ name: 'speedcolor' })
export class SpeedcolorPipe implements PipeTransform {
  private readonly speedcolor = inject(SpeedcolorService);

  transform(value: unknown, fallback?: string): string {
    return this.speedcolor.transform(value, fallback);
  }
}
