/*
 * Mounts two steps that become ready on the same name and presses Enter, to show that one key
 * moves a single step on.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SubscriptionPartComponent } from './subscription-part.component';

@Component({
  imports: [SubscriptionPartComponent],
  template: `
    <qlv-subscription-part [continueEnabled]="name() === 'Ann'" (continue)="went.push('first')" />
    <qlv-subscription-part [continueEnabled]="name() === 'Ann'" (continue)="went.push('second')" />
  `,
})
class Form {
  readonly name = signal('An');
  readonly went: string[] = [];
}

it('goes on by Enter in the same moment as the letter that completes the step, one step at a time', () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { componentInstance: form } = TestBed.createComponent(Form);
  TestBed.tick();
  // `bubbles` takes the key up to both window listeners; `cancelable` lets the first step's
  // `preventDefault()` tell the second that the key is taken.
  const pressEnter = () =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  pressEnter();
  expect(form.went).toEqual([]);
  // No tick follows, so the key comes before any scheduled rendering.
  form.name.set('Ann');
  pressEnter();
  expect(form.went).toEqual(['first']);
});
