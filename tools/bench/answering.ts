import type { CDPSession, Page } from '@playwright/test';
import { signInPupil } from '../../e2e/stage.ts';
import { type Figure, percentile, slowDown } from './figure.ts';

const answerEveryMs = 500;
const fact = 'qlv-game-footpedal .question text';

interface Press {
  /** When the key was pressed, in milliseconds, as the browser dates events. */
  at: number;
  fact?: string | null;
  /** How many frames had begun when the key was pressed. */
  frame: number;
  /** Number of frames until the next question was on the screen. */
  frames?: number;
  ms: number;
}

interface Timing {
  presses: Press[];
  /** Milliseconds between two frames. */
  frames: number[];
}

/** Runs in the page and notes key presses and frames. */
function watch(selector: string): void {
  const timing: Timing = { presses: [], frames: [] };
  const shown = () => document.querySelector(selector)?.textContent;
  const press = ({ timeStamp: at }: Event) =>
    timing.presses.push({ at, fact: shown(), frame: timing.frames.length, ms: 16 });
  addEventListener('keydown', (event) => event.key === 'Enter' && press(event), true);
  addEventListener(
    'pointerdown',
    (event) => (event.target as Element).closest('[data-key="enter"]') && press(event),
    true,
  );
  // The browser tells when the first frame after an event was shown, unless that took less than 16 ms.
  new PerformanceObserver((list) => {
    for (const { startTime, duration } of list.getEntries()) {
      const pressed = timing.presses.find(({ at }) => Math.abs(at - startTime) < 0.1);
      if (pressed) pressed.ms = Math.max(pressed.ms, duration);
    }
  }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);

  let last = performance.now();
  const frame = (now: number) => {
    const next = shown();
    const pressed = timing.presses.at(-1);
    if (pressed && !pressed.frames && next && next !== pressed.fact) {
      // What is in the page when a frame begins was drawn by the frame before.
      pressed.frames = timing.frames.length - pressed.frame;
      if (pressed.frames > 1) pressed.ms = now - pressed.at;
    }
    if (next) timing.frames.push(now - last);
    last = now;
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
  Object.assign(window, { timing });
}

export async function solution(page: Page): Promise<string | null> {
  const text = await page.evaluate((selector) => document.querySelector(selector)?.textContent, fact);
  const [, left, operator, right] = /(\d+) ([×÷]) (\d+)/.exec(text ?? '') ?? [];
  if (!operator) return null;
  return String(operator === '×' ? Number(left) * Number(right) : Number(left) / Number(right));
}

/**
 * Half a minute after loading any page, even an empty one, the browser clears its memory, which takes up to a tenth of a
 * second on a slow processor. That is no part of the game, so the pupil looks round the hub until it is over.
 */
export async function lookRoundTheHub(page: Page): Promise<void> {
  await signInPupil(page);
  await page.waitForFunction(() => performance.now() > 40_000, null, { timeout: 60_000 });
}

export async function openGarage(page: Page): Promise<void> {
  await lookRoundTheHub(page);
  await page.getByRole('link', { name: 'Single Player' }).click();
  await page.getByRole('link', { name: 'Garage' }).click();
  await page.getByRole('button', { name: 'Play', exact: true }).click();
}

/** Plays the game that is about to begin as a fast pupil does, in real time and slowed down, until it ends. */
export async function answerUntilTheEnd(page: Page, { byTouch = false } = {}): Promise<Figure[]> {
  const devtools = await page.context().newCDPSession(page);
  await page.locator(fact).waitFor({ timeout: 120_000 });
  await slowDown(page);
  await page.waitForTimeout(1000);
  await page.evaluate(watch, fact);

  for (let due = Date.now(); ; due += answerEveryMs) {
    await page.waitForTimeout(Math.max(0, due - Date.now()));
    const answer = await solution(page);
    if (answer === null) break;
    for (const key of [...answer, 'Enter']) {
      if (byTouch) await touch(page, devtools, key.toLowerCase());
      else await page.keyboard.press(key);
    }
  }
  const { presses, frames } = await page.evaluate(() => (window as unknown as { timing: Timing }).timing);
  const answered = presses.filter((press) => press.frames);
  return [
    {
      what: 'frames until the next question, median',
      value: percentile(
        answered.map(({ frames }) => frames!),
        0.5,
      ),
      budget: 1,
    },
    {
      what: 'milliseconds until then, 95 %',
      value: percentile(
        answered.map(({ ms }) => ms),
        0.95,
      ),
      budget: 50,
    },
    { what: 'longest frame in milliseconds', value: Math.round(Math.max(...frames)), budget: 50 },
  ];
}

async function touch(page: Page, devtools: CDPSession, key: string): Promise<void> {
  const box = await page.evaluate((name) => {
    const rect = document.querySelector(`[data-key="${name}"]`)?.getBoundingClientRect();
    return rect && { x: rect.x, y: rect.y, width: rect.width, height: rect.height };
  }, key);
  if (!box) return;
  const point = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] });
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
