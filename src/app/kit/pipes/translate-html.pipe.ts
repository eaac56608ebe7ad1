import { Pipe, type PipeTransform } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { escapeMarkup } from '#app/core/display/escape-markup';

/**
 * For texts that hold markup: `[innerHTML]="'key' | translateHtml: { name }"`. Names and other parameters stay what they
 * are, whatever they hold.
 */
@Pipe({ name: 'translateHtml', pure: false })
export class TranslateHtmlPipe extends TranslatePipe implements PipeTransform {
  override transform(key: string, params?: Record<string, unknown>): string {
    const escaped = Object.entries(params ?? {}).map(([name, value]) => [
      name,
      typeof value === 'string' ? escapeMarkup(value) : value,
    ]);
    return super.transform(key, Object.fromEntries(escaped));
  }
}
