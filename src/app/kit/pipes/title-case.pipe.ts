import { Pipe, type PipeTransform } from '@angular/core';

/** Each word begins with a capital letter, the rest is small. */
@Pipe({ name: 'titleCase' })
export class TitleCasePipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return (text ?? '').replace(/[\p{L}\d]\S*/gu, (word) => word[0].toUpperCase() + word.slice(1).toLowerCase());
  }
}
