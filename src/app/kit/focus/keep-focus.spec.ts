/*
 * Runs keepFocus against a real document and checks where the focus lands once its holder is
 * removed, disabled or covered by a dialog. The test component's signals take rows, enabled
 * buttons and the dialog away, while its names and texts identify what is focused. The steps build
 * on each other, since the list of holders and the last kind of input carry over from one step to
 * the next.
 */
import { ApplicationRef, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { keepFocus } from './keep-focus';

@Component({
  template: `
    <main>
      <button type="button" [disabled]="busy()">save</button>
      <ul>
        @for (name of names(); track name) {
          <li>
            <button type="button">{{ name }}</button>
          </li>
        }
      </ul>
    </main>
    <input />
    @if (asks()) {
      <div role="dialog"><button type="button" [disabled]="busy()">yes</button></div>
    }
  `,
})
class ListComponent {
  readonly names = signal(['one', 'two', 'three']);
  readonly busy = signal(false);
  readonly asks = signal(false);
}

it('goes on at the place of what had the focus, never at another control, and takes it from nobody', async () => {
  // Without a layout, nothing has a place on the screen.
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as unknown as DOMRectList);
  keepFocus(TestBed.inject(ApplicationRef));
  const fixture = TestBed.createComponent(ListComponent);
  const { names, busy, asks } = fixture.componentInstance;
  const host = fixture.nativeElement as HTMLElement;
  document.body.append(host);
  TestBed.inject(ApplicationRef).attachView(fixture.componentRef.hostView);
  await fixture.whenStable();
  // Tag name and text together tell a row from the button inside it: "li three" is the row,
  // "button three" would be the control that the next Enter presses.
  const focused = () => `${document.activeElement?.localName} ${document.activeElement?.textContent?.trim()}`;
  const control = (name: string) =>
    [...host.querySelectorAll('button')].find(({ textContent }) => textContent === name)!;
  // The dispatched keydown clicks nothing. It only reaches the document's listener, which marks
  // the keyboard as the last input.
  const press = (name: string) => {
    control(name).focus();
    control(name).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  };

  press('two');
  names.set(['one', 'three']);
  await expect.poll(focused).toBe('li three');
  // No row follows the removed one now, so the row right before its place is taken.
  names.set(['one']);
  await expect.poll(focused).toBe('li one');
  // Leaving the row fires its blur listener, which takes the temporary tabindex away again.
  control('save').focus();
  expect(host.querySelector('li')!.hasAttribute('tabindex')).toBe(false);

  // The next control may go away before the place of the last one is found.
  names.set(['one', 'two', 'three']);
  await fixture.whenStable();
  for (const name of ['one', 'two']) {
    press(name);
    names.update((left) => left.slice(1));
    // This doesn't last until the focus is moved, so "two" becomes the holder while the search for
    // "one" is still waiting.
    await fixture.whenStable();
  }
  await expect.poll(focused).toBe('li three');

  press('save');
  busy.set(true);
  await fixture.whenStable();
  busy.set(false);
  await expect.poll(focused).toBe('button save');
  // The button stays disabled this time, so the list after it gets the focus; `main` is never
  // chosen.
  busy.set(true);
  await expect.poll(focused).toBe('ul three');

  /** Long enough for the focus to be moved, if it is moved at all. */
  const settled = () => new Promise((resolve) => setTimeout(resolve, 300));

  // A dialog may close after what it was opened from has gone.
  busy.set(false);
  names.set(['one', 'two', 'three']);
  await fixture.whenStable();
  press('one');
  asks.set(true);
  await fixture.whenStable();
  press('yes');
  busy.set(true);
  await fixture.whenStable();
  names.set(['two', 'three']);
  busy.set(false);
  await settled();
  expect(focused()).toBe('button yes');
  asks.set(false);
  // The dialog's holder is dropped and the page's is used: "one" is gone, so its place leads to
  // "two".
  await expect.poll(focused).toBe('li two');

  press('three');
  names.set(['two']);
  await fixture.whenStable();
  host.querySelector('input')!.focus();
  await settled();
  expect(document.activeElement?.localName).toBe('input');

  // After a pointer press the holder is just forgotten, and the focus stays on the body.
  control('two').dispatchEvent(new MouseEvent('pointerdown', { bubbles: true }));
  control('two').focus();
  names.set(['three']);
  await fixture.whenStable();
  await settled();
  expect(document.activeElement).toBe(document.body);
});
