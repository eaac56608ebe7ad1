/*
 * Drives a dialog form through a host that logs each event it hears, and follows its last button
 * through four states: invalid, valid, disabled form with validity set from outside, and a second
 * action in place. The host's signals and form are changed step by step, with a wait for rendering
 * before each look at the page.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DialogFormComponent } from './dialog-form.component';

@Component({
  imports: [DialogFormComponent, ReactiveFormsModule],
  template: `
    <qlv-dialog-form
      [formGroup]="form"
      [buttonValidity]="validity()"
      [action2Text]="second()"
      (submit)="submits.push('native')"
      (ngSubmit)="submits.push('form')"
      (action2)="submits.push('second')"
    >
      <input formControlName="name" />
      <span save>Save</span>
    </qlv-dialog-form>
  `,
})
class Host {
  readonly form = new FormGroup({ name: new FormControl('', Validators.required) });
  /**
   * Null leaves the decision to the form's own validity; true enables the button even while the
   * form is disabled.
   */
  readonly validity = signal<boolean | null>(null);
  readonly second = signal<string | undefined>(undefined);
  readonly submits: string[] = [];
}

it('saves by a real submission, and only what is valid', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: MatDialogRef, useValue: { close: vi.fn(), _containerInstance: {} } },
      { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
    ],
  });
  const fixture = TestBed.createComponent(Host);
  const host = fixture.componentInstance;
  const element: HTMLElement = fixture.nativeElement;
  // Looked up afresh each time, because the last place changes hands: it is the save button at
  // first, and the second action once that has a text.
  const button = () => element.querySelector<HTMLButtonElement>('.actions button:last-child')!;
  await fixture.whenStable();
  expect([button().type, button().disabled]).toEqual(['submit', true]);

  host.form.setValue({ name: '4 Maple' });
  await fixture.whenStable();
  expect(button().disabled).toBe(false);
  button().click();
  // Sorted, as only the set of events counts, not their order. One entry of each kind also shows
  // that a press submits once.
  expect(host.submits.sort()).toEqual(['form', 'native']);

  // A disabled form is not valid either, and the dialog shows it as work in progress.
  host.form.disable();
  await fixture.whenStable();
  expect(element.querySelector('mat-progress-bar')).not.toBeNull();
  host.validity.set(true);
  await fixture.whenStable();
  expect(button().disabled).toBe(false);

  host.second.set('Skip');
  await fixture.whenStable();
  // Empties the same array that the host's listeners write to, so that the earlier submission
  // doesn't count.
  host.submits.length = 0;
  button().click();
  // No 'native' or 'form' here: the second action must not submit, though the form holds a name.
  expect(host.submits).toEqual(['second']);
});
