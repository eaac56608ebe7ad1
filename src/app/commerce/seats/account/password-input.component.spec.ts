/*
 * Tests the password field from outside, through a small form that binds to it as any other form
 * would. Texts are typed into its two boxes, and the test reads what reaches the outer control:
 * its value and whether it is valid. Both must change together, since a refused pair has to leave
 * an empty, invalid control behind.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { PasswordInputComponent } from './password-input.component';

@Component({
  imports: [PasswordInputComponent, ReactiveFormsModule],
  template: '<qlv-password-input [formControl]="password" />',
})
class Form {
  /**
   * Starts empty and required, so it is invalid until the component hands on a password.
   */
  readonly password = new FormControl('', Validators.required);
}

it('hands on a good password that was typed twice alike, and nothing else', async () => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: IconService, useValue: {} }],
  });
  const fixture = TestBed.createComponent(Form);
  await fixture.whenStable();
  const boxes = (fixture.nativeElement as HTMLElement).querySelectorAll('input');
  // Index 0 is the password and 1 its repetition, in the order of the boxes on the page.
  const type = (index: number, text: string) => {
    boxes[index].value = text;
    boxes[index].dispatchEvent(new Event('input'));
  };
  const { password } = fixture.componentInstance;
  // The second is typed differently; the others lack a special character, the length, a capital and a digit.
  for (const [first, second, taken] of [
    ['Abcdef1!', 'Abcdef1!', true],
    ['Abcdef1!', 'Abcdef1', false],
    ['Abcdef1-', 'Abcdef1-', false],
    ['Abcde1!', 'Abcde1!', false],
    ['abcdef1!', 'abcdef1!', false],
    ['Abcdefg!', 'Abcdefg!', false],
  ] as const) {
    // The boxes keep the texts of the row before, so the outcome is read only after both have been
    // typed anew.
    type(0, first);
    type(1, second);
    // The two inputs are part of the comparison merely so that a failing row can be told from the
    // message.
    expect([first, second, password.value, password.valid]).toEqual([first, second, taken ? first : '', taken]);
  }
  type(0, 'Abcdef1!');
  type(1, 'Abcdef1!');
  // The new text is good by itself but no longer equals the second box, so the password handed on
  // before must be withdrawn.
  type(0, 'Abcdef1!?');
  expect(password.value).toBe('');
});
