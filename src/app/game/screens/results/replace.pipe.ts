import { Pipe, type PipeTransform } from '@angular/core';

/** Replaces the first occurrence of a text by another text. No template asks for it yet. */
@Pipe({ name: 'replace' })
export class ReplacePipe implements PipeTransform {
  transform(text: string | null | undefined, search: string, replacement: string): string | null | undefined {
    return text ? text.replace(search, () => replacement) : text;
  }
}
