import { Pipe, type PipeTransform } from '@angular/core';
import { DateFactory, type DateValue } from '#app/core/display/date-factory';

/** A date in the reader's language. A number is milliseconds, in spite of the pipe's name. */
@Pipe({ name: 'fromUnix' })
export class FromUnixPipe implements PipeTransform {
  transform(value: DateValue, format = 'L'): string {
    return value ? DateFactory.new(value).format(format) : '';
  }
}
