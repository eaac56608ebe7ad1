/*
 * Checks how the calendar's date adapter reads typed days and writes them. The language is set
 * after the adapter was created, so the adapter has to follow it rather than keep the one it
 * started with.
 */
import { TestBed } from '@angular/core/testing';
import { DateAdapter } from '@angular/material/core';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { provideCalendar } from './monday-date-adapter';

// 03/04 is 3 April or 4 March depending on the language, while the ISO form reads the same even in
// en-US. 31 February must not roll over into March.
it.each([
  ['en-GB', '03/04/2026', 'Fri Apr 03 2026'],
  ['en-US', '03/04/2026', 'Wed Mar 04 2026'],
  ['de-DE', '3.4.26', 'Fri Apr 03 2026'],
  ['en-US', '2026-04-03', 'Fri Apr 03 2026'],
  ['en-GB', '31/02/2026', 'Invalid Date'],
  ['en-GB', '3', 'Invalid Date'],
  ['en-GB', ' ', undefined],
])('in %s a calendar reads "%s" as %s', (language, typed, day) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService(), provideCalendar()] });
  const adapter = TestBed.inject<DateAdapter<Date>>(DateAdapter);
  TestBed.inject(TranslateService).use(language);
  expect(adapter.parse(typed, null)?.toDateString()).toBe(day);
});

it('writes a day’s first and last moment as that day, in the language of the moment', () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService(), provideCalendar()] });
  const adapter = TestBed.inject<DateAdapter<Date>>(DateAdapter);
  const written = (language: string) => {
    TestBed.inject(TranslateService).use(language);
    // Months count from 0, so 6 is July.
    return [new Date(2026, 6, 3), new Date(2026, 6, 3, 23, 59)].map((date) =>
      adapter.format(date, { day: 'numeric', month: 'long' }),
    );
  };
  expect(written('en-GB')).toEqual(['3 July', '3 July']);
  expect(written('de-DE')).toEqual(['3. Juli', '3. Juli']);
});
