import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { keepFocus } from './keep-focus';

@Component({
  template: `
    @if (step() === 1) {
      <button type="button" (click)="step.set(2)">one</button>
    } @else {
      <button type="button" disabled>off</button>
      <button type="button" (click)="step.set(1)">two</button>
    }
  `,
})
class StepsComponent {
  readonly step = signal(1);
  constructor() {
    keepFocus(this.step);
  }
}

it('goes on in the next view when the focus went with the last one, and takes it from nowhere else', async () => {
  const fixture = TestBed.createComponent(StepsComponent);
  const other = document.createElement('input');
  document.body.append(fixture.nativeElement, other);
  await fixture.whenStable();
  const focused = async () => {
    await fixture.whenStable();
    return document.activeElement?.textContent;
  };
  expect(document.activeElement).toBe(document.body);
  const first = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  first.focus();
  first.click();
  expect(await focused()).toBe('two');

  other.focus();
  fixture.componentInstance.step.set(1);
  await fixture.whenStable();
  expect(document.activeElement).toBe(other);
});
