import { ApplicationRef, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { drawBeforeEnter } from './enter-key';

@Component({ template: `<button [disabled]="name() !== 'Ann'">Go</button>` })
class Form {
  readonly name = signal('An');
}

it('has drawn what the last letter changed when Enter takes effect', () => {
  const { componentInstance: form, nativeElement } = TestBed.createComponent(Form);
  TestBed.tick();
  drawBeforeEnter(TestBed.inject(ApplicationRef));
  const button = (nativeElement as HTMLElement).querySelector('button')!;
  form.name.set('Ann');
  expect(button.disabled).toBe(true);
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  expect(button.disabled).toBe(false);
});
