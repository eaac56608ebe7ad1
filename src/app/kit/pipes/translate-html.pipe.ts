import { Pipe, type PipeTransform } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { escapeParams } from '#app/core/display/wording';

/**
 * For texts that hold markup: `[innerHTML]="'key' | translateHtml: { name }"`. Names and other parameters stay what
 * they are, whatever they hold.
 */
@Pipe({ name: 'translateHtml', pure: false })
export class TranslateHtmlPipe extends TranslatePipe implements PipeTransform {
  override transform(key: string, params?: Record<string, unknown>): string {
    return super.transform(key, escapeParams(params));
  }
}
