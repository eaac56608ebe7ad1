import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { DatepickerComponent } from './datepicker.component';

it('a date field writes texts into its form and follows its state', async () => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: MatIconRegistry, useClass: FakeMatIconRegistry }],
  });
  const start = new FormControl<unknown>(DateFactory.new('2026-03-02T10:02'));
  const fixture = TestBed.createComponent(DatepickerComponent);
  const inputs = { formGroup: new FormGroup({ start }), formName: 'start', mode: 'daytime', required: true };
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.componentRef.setInput('allowManualEdit', true);
  await fixture.whenStable();
  const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
  const type = async (text: string) => {
    field.value = text;
    field.dispatchEvent(new Event('change'));
    await fixture.whenStable();
  };
  expect([start.value, field.value, start.dirty]).toEqual(['Mar 02, 2026 10:02', 'Mar 02, 2026 10:02', false]);

  await type('Mar 05, 2026 09:30');
  expect([start.value, start.dirty]).toEqual(['Mar 05, 2026 09:30', true]);
  await type('');
  expect(start.invalid).toBe(true);
  expect(fixture.nativeElement.querySelector('.mat-form-field-invalid')).not.toBeNull();

  start.disable();
  await fixture.whenStable();
  expect(field.disabled).toBe(true);
});
