import { Pipe, type PipeTransform } from '@angular/core';

/** Puts another text in the place of the first occurrence. */
@Pipe({ name: 'replace' })
export class ReplacePipe implements PipeTransform {
  transform(text: string | null | undefined, search: string, replacement: string): string | null | undefined {
    return text ? text.replace(search, () => replacement) : text;
  }
}
