import type { Page } from '@playwright/test';
import { watchMachine } from './machine.ts';

/** Something that was measured, with the highest value that is allowed. */
export interface Figure {
  readonly what: string;
  readonly value: number;
  readonly budget: number;
}

/**
 * Makes the page's processor four times slower. What follows is measured, so pauses of the machine count from here on.
 * On a machine that is busy with other things, `SLOWDOWN` asks for less.
 */
export async function slowDown(page: Page): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: Number(process.env['SLOWDOWN'] ?? 4) });
  watchMachine();
}

declare global {
  /** Waits in the page until the condition holds. @returns when the frame that shows it was painted */
  function timeOfPaint(isShown: () => boolean): Promise<number>;
}

/** Gives `timeOfPaint` to every page that is opened from now on. */
export const watchPaints = (page: Page) =>
  page.addInitScript(() => {
    window.timeOfPaint = (isShown) =>
      new Promise((resolve) => {
        const changes = new MutationObserver(() => {
          if (!isShown()) return;
          changes.disconnect();
          // Its first report gives the time at the end of the next paint, which can still be that of this very frame.
          new IntersectionObserver(([{ time }]) => resolve(time)).observe(document.body);
        });
        changes.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
      });
  });

/** The value below which this share of the values lies: 0.5 gives the median. */
export const percentile = (values: readonly number[], share: number): number =>
  values.toSorted((one, other) => one - other)[Math.min(values.length - 1, Math.floor(values.length * share))];

/** Runs in the page: measures from the next key press until the frame after it is painted. */
const watchNextKey = () => ({
  ms: new Promise<number>((resolve) => {
    let pressed = 0;
    addEventListener('keydown', ({ timeStamp }) => (pressed = timeStamp), { capture: true, once: true });
    const afterFrame = () => requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - pressed)));
    addEventListener('input', afterFrame, { once: true });
  }),
});

/** Presses a key in the field that has the focus. @returns milliseconds until what follows is painted */
export async function timeKey(page: Page, key: string): Promise<number> {
  const watch = await page.evaluateHandle(watchNextKey);
  await page.keyboard.press(key);
  return watch.evaluate(({ ms }) => ms);
}
