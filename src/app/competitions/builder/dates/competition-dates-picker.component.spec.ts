/*
 * Runs a table of battles through the rendered dates dialog, with its real calendar and time
 * pickers. Each row gives the stored start and end, the picks, and the dates that `close` must
 * receive; null means that it must not be called. Picked days go straight to the calendar's
 * `pick`, while an hour goes through a change event on the select.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { By } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { CompetitionDatesPickerComponent } from './competition-dates-picker.component';
import { DvDatepickerComponent } from './dv-datepicker.component';

afterEach(() => vi.useRealTimers());

/**
 * It is noon on 10 May 2025; a pick is a day of that month, or the hour of the end. An end that moves to another day
 * keeps its time without the milliseconds.
 */
it.each<[string, string, string, (number | string)[], string[] | null]>([
  ['on the grid', '12T09:00', '13T23:59', [20, 21], ['20T09:00', '21T23:59']],
  ['off the grid', '12T09:03', '13T23:57', [20, 21], ['20T09:05', '21T23:59:59']],
  ['on one day', '12T09:00', '13T08:00', [20, 20], ['20T09:00', '20T23:59:59.999']],
  ['with its end before its start', '12T09:00', '12T15:00', ['8'], null],
  ['without a change', '12T09:03', '12T15:00', [], null],
  ['that has started', '09T09:03', '12T15:00', [8, 14], ['09T09:03', '14T15:00']],
  ['that has started, within its day', '10T09:03', '10T15:00', ['16'], ['10T09:03', '10T16:00']],
])('moves a battle %s', async (_what, start, end, picks, saved) => {
  // Text without a zone offset is read as local time, which matches the local midnight of the
  // picked days below.
  const may = (time: string) => new Date(`2025-05-${time}`);
  // Only `Date` is faked, so real timers keep running during `whenStable`. The component decides
  // once, on creation, whether the battle has started, so the clock is set first.
  vi.useFakeTimers({ toFake: ['Date'], now: may('10T12:00') });
  const close = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: MAT_DIALOG_DATA, useValue: { startDate: may(start), endDate: may(end), recurring: false } },
      { provide: MatDialogRef, useValue: { close } },
      { provide: IconService, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(CompetitionDatesPickerComponent);
  const dialog: HTMLElement = fixture.nativeElement;
  await fixture.whenStable();

  const calendar: DvDatepickerComponent = fixture.debugElement.query(
    By.directive(DvDatepickerComponent),
  ).componentInstance;
  // The selects follow each other as start hour, start minute, end hour, end minute.
  const endHour = dialog.querySelectorAll('select')[2];
  for (const pick of picks) {
    if (typeof pick === 'number') calendar.pick(new Date(2025, 4, pick));
    else Object.assign(endHour, { value: pick }).dispatchEvent(new Event('change'));
    await fixture.whenStable();
  }
  dialog.querySelector<HTMLElement>('.foot button')!.click();
  // `save` always includes a `changeAll` key, which `toEqual` disregards while it is undefined.
  expect(close.mock.calls).toEqual(saved ? [[{ startDate: may(saved[0]), endDate: may(saved[1]) }]] : []);
});
