/*
 * Turns a date field's validation errors into one translated sentence, with a day written in the
 * field's own format as its example. A crossed limit is named first, any other error asks for a
 * day written like today's, and no errors give an empty text.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import type { ValidationErrors } from '@angular/forms';
import { DateAdapter, MAT_DATE_FORMATS } from '@angular/material/core';
import { TranslateService } from '@ngx-translate/core';

/** Says what is wrong with the day in one of Material's date fields, for its `mat-error`. */
@Pipe({ name: 'dateError' })
export class DateErrorPipe implements PipeTransform {
  private readonly adapter = inject<DateAdapter<Date>>(DateAdapter);
  private readonly format: unknown = inject(MAT_DATE_FORMATS).display.dateInput;
  private readonly translate = inject(TranslateService);

  transform(errors: ValidationErrors | null): string {
    // A range's end that lies before its start carries that start, which then counts as the
    // earliest day, just like a plain minimum.
    const earliest = errors?.['matDatepickerMin']?.min ?? errors?.['matEndDateInvalid']?.start;
    const latest = errors?.['matDatepickerMax']?.max ?? errors?.['matStartDateInvalid']?.end;
    if (earliest) return this.text('datepicker.tooEarly', earliest);
    if (latest) return this.text('datepicker.tooLate', latest);
    return errors ? this.text('datepicker.writeLike', this.adapter.today()) : '';
  }

  private text(key: string, day: Date): string {
    return this.translate.instant(key, { example: this.adapter.format(day, this.format) });
  }
}
