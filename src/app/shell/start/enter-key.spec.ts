/*
 * Shows that drawBeforeEnter draws pending changes for an Enter pressed in a field, and leaves
 * them undrawn for one pressed elsewhere.
 */
import { ApplicationRef, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { drawBeforeEnter } from './enter-key';

@Component({ template: `<input /><button [disabled]="name() !== 'Ann'">Go</button>` })
class Form {
  readonly name = signal('An');
}

it('has drawn what the last letter changed when Enter takes effect', () => {
  const { componentInstance: form, nativeElement } = TestBed.createComponent(Form);
  TestBed.tick();
  drawBeforeEnter(TestBed.inject(ApplicationRef));
  const [field, button] = (nativeElement as HTMLElement).children as unknown as [HTMLInputElement, HTMLButtonElement];
  // The listener sits on the document, so events reach it only from attached elements.
  document.body.append(nativeElement as HTMLElement);
  const press = (target: HTMLElement) =>
    target.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // Completes the name without drawing, so the button stays disabled until a tick.
  form.name.set('Ann');
  press(document.body);
  expect(button.disabled).toBe(true);
  press(field);
  expect(button.disabled).toBe(false);
});
