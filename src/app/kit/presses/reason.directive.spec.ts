/*
 * These tests click a real button in a form to see what a disabled button lets through. The host
 * component writes each click and each submit into `done`, so its text shows which handlers ran
 * and in which order.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButton } from '@angular/material/button';
import { ReasonDirective } from './reason.directive';

/**
 * A text in `why` both disables the button and explains it; emptying it does away with both.
 */
@Component({
  imports: [MatButton, ReasonDirective],
  template: `
    <form (submit)="$event.preventDefault(); done.set(done() + ' sent')">
      <button
        matButton
        disabledInteractive
        [disabled]="!!why()"
        [qlvReason]="why()"
        (click)="done.set(done() + ' pressed')"
      >
        Renew
      </button>
    </form>
  `,
})
class HostComponent {
  readonly why = signal('Too early');
  readonly done = signal('');
}

it('a press on a disabled button brings the reason and nothing else', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  const { why, done } = fixture.componentInstance;
  const host = fixture.nativeElement as HTMLElement;
  document.body.append(host);
  await fixture.whenStable();
  const shown = () => document.querySelector('mat-tooltip-component')?.textContent?.trim() ?? '';

  // No `submit` follows either: the directive prevents the default action of the click, which
  // would send the form.
  host.querySelector('button')!.click();
  await expect.poll(shown).toBe('Too early');
  expect(done()).toBe('');

  why.set('');
  await fixture.whenStable();
  host.querySelector('button')!.click();
  // The click handler runs first, and the form is sent as the click's default action, both before
  // `click()` returns.
  expect(done()).toBe(' pressed sent');
  host.remove();
});

it('the reason stays after a tap on a laptop, whose pointer lies elsewhere', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  const host = fixture.nativeElement as HTMLElement;
  document.body.append(host);
  await fixture.whenStable();
  const button = host.querySelector('button')!;

  button.dispatchEvent(new MouseEvent('mouseenter'));
  button.dispatchEvent(Object.assign(new MouseEvent('click', { bubbles: true }), { pointerType: 'touch' }));
  // These events don't bubble, so the one on the span leaves the tap noted for the button's own.
  for (const left of [button.querySelector('span')!, button]) left.dispatchEvent(new MouseEvent('mouseleave'));
  const tooltip = () => document.querySelector('mat-tooltip-component');
  await expect.poll(() => tooltip()?.querySelector('.mat-mdc-tooltip-show')).toBeTruthy();

  // The first leave has used up the tap, so this one hides the reason.
  button.dispatchEvent(new MouseEvent('mouseenter'));
  button.dispatchEvent(new MouseEvent('mouseleave'));
  await expect.poll(() => tooltip()?.querySelector('.mat-mdc-tooltip-show')).toBeFalsy();
  host.remove();
});
