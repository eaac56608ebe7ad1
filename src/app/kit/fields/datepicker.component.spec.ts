/*
 * Drives the date picker through its page elements, as a user would, and compares the form control
 * with what the field shows. Each test hands its own control to show(), which renders the
 * component and waits until it is stable. The open picker is looked up in the whole document,
 * since an overlay is not rendered inside the fixture.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { DatepickerComponent } from './datepicker.component';

async function show(start: FormControl, inputs: Record<string, unknown>) {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: MatIconRegistry, useClass: FakeMatIconRegistry }],
  });
  const fixture = TestBed.createComponent(DatepickerComponent);
  const all = { formGroup: new FormGroup({ start }), formName: 'start', ...inputs };
  for (const [name, value] of Object.entries(all)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  return { fixture, field: fixture.nativeElement.querySelector('input') as HTMLInputElement };
}

it('a date field writes texts into its form and follows its state', async () => {
  const start = new FormControl<unknown>(DateFactory.new('2026-03-02T10:02'));
  const { fixture, field } = await show(start, { mode: 'daytime', required: true, allowManualEdit: true });
  const type = async (text: string) => {
    field.value = text;
    field.dispatchEvent(new Event('change'));
    await fixture.whenStable();
  };
  // The control started with a date object; the component replaces it with text in the picker's
  // format, which must not count as a change by the user.
  expect([start.value, field.value, start.dirty]).toEqual(['Mar 02, 2026 10:02', 'Mar 02, 2026 10:02', false]);

  await type('Mar 05, 2026 09:30');
  expect([start.value, start.dirty]).toEqual(['Mar 05, 2026 09:30', true]);
  await type('');
  // The control was made without validators: the component adds the required one itself. Typing
  // also marks the control as touched, without which the field would not show its error state.
  expect(start.invalid).toBe(true);
  expect(fixture.nativeElement.querySelector('.mat-form-field-invalid')).not.toBeNull();

  // "Mar 32" rolls over to April 1, so its numbers 1, 2026, 9, 30 differ from the typed 32, 2026,
  // 9, 30. No translations are loaded, so the error shows its key.
  for (const text of ['05/03/2026 09:30', 'Mar 05, 2026 9:30pm', 'Mar 32, 2026 09:30']) {
    await type(text);
    const error = fixture.nativeElement.querySelector('mat-error')?.textContent;
    expect([start.value, field.value, error]).toEqual([null, text, 'datepicker.writeLike']);
  }
  // The date has to come before null: the control is already null after a refused text, so another
  // null would be no change and would leave that text in the field.
  for (const [value, shown] of [
    ['Mar 09, 2026 08:00', 'Mar 09, 2026 08:00'],
    [null, ''],
  ]) {
    start.setValue(value);
    await fixture.whenStable();
    expect(field.value).toBe(shown);
  }

  start.disable();
  await fixture.whenStable();
  expect(field.disabled).toBe(true);
});

it('choosing a day ends the choice, also when it is the same day', async () => {
  const start = new FormControl('Mar 02, 2026');
  const { fixture, field } = await show(start, {});
  for (const [selector, value] of [
    ['.mat-calendar-body-selected', 'Mar 02, 2026'],
    ['[aria-label*="5"]', 'Mar 05, 2026'],
  ]) {
    field.click();
    await fixture.whenStable();
    // The mark may sit on the cell or on something inside it. The first match in document order is
    // taken, so "5" finds the 5th before the 15th.
    document.querySelector<HTMLElement>(`.picker .mat-calendar-body-cell:is(${selector}, :has(${selector}))`)!.click();
    await fixture.whenStable();
    expect([start.value, document.querySelector('.picker')]).toEqual([value, null]);
  }
});

it('an empty time is taken as the picker shows it', async () => {
  const start = new FormControl('');
  const { fixture, field } = await show(start, { mode: 'time', minutesInterval: 10 });
  field.click();
  await fixture.whenStable();
  // At 10:13 the picker would open at 10:15, a minute added to its ten-minute list. The button
  // must write exactly that, with neither select touched.
  const shown = Array.from(document.querySelectorAll<HTMLSelectElement>('.picker select'), ({ value }) => value);
  document.querySelector<HTMLElement>('.picker button')!.click();
  expect(start.value).toBe(shown.join(':'));
});

it('a day and time stay within their limits, and the end of a day stays that', async () => {
  const start = new FormControl('Mar 02, 2026 23:59');
  const min = 'Mar 02, 2026 15:30';
  const { fixture, field } = await show(start, { mode: 'daytime', minutesInterval: 5, min });
  const panel = () => document.querySelector<HTMLElement>('.picker')!;
  const pickDay = async (day: string) => {
    const cells = [...panel().querySelectorAll<HTMLElement>('.mat-calendar-body-cell')];
    cells.find((cell) => cell.textContent.trim() === day)!.click();
    await fixture.whenStable();
    return start.value;
  };
  field.click();
  await fixture.whenStable();
  // 23:59 fits no step of five, but opening leaves it alone, and a new day takes over the time on
  // show.
  expect(await pickDay('5')).toBe('Mar 05, 2026 23:59');

  const hour = panel().querySelector('select')!;
  hour.value = '09';
  hour.dispatchEvent(new Event('change'));
  expect(start.value).toBe('Mar 05, 2026 09:59');
  // 09:59 on the 2nd lies before the minimum, so the time moves up to 15:30, which is already on
  // the five-minute grid.
  expect(await pickDay('2')).toBe(min);
  // Limits are compared by whole hours here, so 15 stays open although its first half hour is too
  // early.
  expect([...hour.options].filter(({ disabled }) => !disabled).map(({ value }) => value)[0]).toBe('15');
  expect(hour.value).toBe('15');
});
