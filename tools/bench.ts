/**
 * Plays the Garage as a fast pupil does, on the production build with the processor slowed four times, and prints what
 * the pupil waits for:
 *   npm run bench                   builds the client first
 *   npm run bench -- built          takes the build that is there
 *   npm run bench -- built touch    one part alone: keyboard, touch or memory
 */
import { execFileSync } from 'node:child_process';
import { type Browser, type BrowserContextOptions, type CDPSession, chromium, type Page } from '@playwright/test';
import { type Host, startHost } from '../e2e/host.ts';
import { signInPupil } from '../e2e/stage.ts';
import { ensureChromium } from './chromium.mjs';

/** Less on a machine that is busy with other things. */
const slowdown = Number(process.env['SLOWDOWN'] ?? 4);
const answerEveryMs = 500;
const gamesForMemory = 50;
const fact = 'qlv-game-footpedal .question text';

interface Press {
  /** Milliseconds, as the browser dates the event. */
  at: number;
  fact?: string | null;
  /** How many frames had begun. */
  frame: number;
  /** From here until the next question was on the screen. */
  frames?: number;
  ms: number;
}

interface Timing {
  presses: Press[];
  /** Milliseconds between two frames. */
  frames: number[];
}

/** Runs in the page. */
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
      // What is there when a frame begins was drawn by the one before.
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

async function solution(page: Page): Promise<string | null> {
  const text = await page.evaluate((selector) => document.querySelector(selector)?.textContent, fact);
  const [, left, operator, right] = /(\d+) ([×÷]) (\d+)/.exec(text ?? '') ?? [];
  if (!operator) return null;
  return String(operator === '×' ? Number(left) * Number(right) : Number(left) / Number(right));
}

async function signIn(browser: Browser, host: Host, options: BrowserContextOptions) {
  const page = await (await browser.newContext({ ...options, baseURL: host.address })).newPage();
  await signInPupil(page);
  return { page, devtools: await page.context().newCDPSession(page) };
}

/** One game of 60 s in real time. */
async function play(browser: Browser, host: Host, name: string, options: BrowserContextOptions): Promise<boolean> {
  const { page, devtools } = await signIn(browser, host, options);
  // Half a minute after loading any page, even an empty one, the browser clears its memory: up to a tenth of a second on
  // a slow processor. That is no part of the game, so the pupil looks round the hub until it has happened.
  await page.waitForFunction(() => performance.now() > 40_000, null, { timeout: 60_000 });
  await page.getByRole('link', { name: 'Single Player' }).click();
  await page.getByRole('link', { name: 'Garage' }).click();
  await page.getByRole('button', { name: 'Play', exact: true }).click();
  await page.locator(fact).waitFor({ timeout: 60_000 });
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await page.waitForTimeout(1000);
  await page.evaluate(watch, fact);

  for (let due = Date.now(); ; due += answerEveryMs) {
    await page.waitForTimeout(Math.max(0, due - Date.now()));
    const answer = await solution(page);
    if (answer === null) break;
    for (const key of [...answer, 'Enter']) {
      if (options.hasTouch) await touch(page, devtools, key.toLowerCase());
      else await page.keyboard.press(key);
    }
  }
  const { presses, frames } = await page.evaluate(() => (window as unknown as { timing: Timing }).timing);
  await page.context().close();

  const answered = presses.filter((press) => press.frames).toSorted((one, other) => one.ms - other.ms);
  const at = (share: number) => answered[Math.floor(answered.length * share)];
  console.log(`${name}: ${answered.length} answers, the next question after ${at(0.5).ms.toFixed(0)} ms at the median`);
  return [
    report('frames until the next question, median', at(0.5).frames ?? Infinity, 1),
    report('milliseconds until then, 95 %', at(0.95).ms, 50),
    report('longest frame in milliseconds', Math.max(...frames), 50),
  ].every(Boolean);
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

/** Many games in a row, on a clock that runs as fast as the page can follow. */
async function remember(browser: Browser, host: Host): Promise<boolean> {
  const { page, devtools } = await signIn(browser, host, { viewport: { width: 1280, height: 800 } });
  // So many games take longer than a school allows in a day.
  await page.route('**/userstats/daily-play', (route) => route.abort());
  await page.clock.install();
  await page.goto('/school/student/game/play/garage');
  // Brings the driver's own script into the page before the first look at the memory.
  await page.locator('body').dispatchEvent('focus');
  let first = 0;
  let last = 0;
  for (let game = 1; game <= gamesForMemory; game++) {
    const again = page.getByRole('button', { name: 'Play again' });
    for (let second = 0; !(await again.isVisible()); second++) {
      const answer = await solution(page);
      if (answer && second < 100) await page.keyboard.type(answer + '\n');
      await page.clock.runFor(1000);
    }
    if (game === 1 || game === gamesForMemory) {
      await devtools.send('HeapProfiler.collectGarbage');
      last = (await devtools.send('Runtime.getHeapUsage')).usedSize / 1e6;
      first ||= last;
    }
    // Nothing moves until the clock does, so there is no click to wait for.
    await again.dispatchEvent('click');
    while (await again.isVisible()) await page.clock.runFor(100);
  }
  await page.context().close();
  console.log(`Memory: ${first.toFixed(1)} MB after the first game, ${last.toFixed(1)} MB after ${gamesForMemory}`);
  return report('growth in per cent', (last / first - 1) * 100, 10);
}

function report(what: string, value: number, budget: number): boolean {
  const good = value <= budget;
  console.log(`  ${good ? 'ok  ' : 'OVER'} ${what}: ${Math.round(value * 10) / 10} (budget ${budget})`);
  return good;
}

if (!process.argv.includes('built')) {
  execFileSync('node', ['tools/texts.mjs'], { stdio: 'inherit' });
  execFileSync('node', ['tools/styles.mjs'], { stdio: 'inherit' });
  execFileSync('node', ['node_modules/@angular/cli/bin/ng.js', 'build'], { stdio: 'inherit' });
}
const parts = ['keyboard', 'touch', 'memory'].filter((part) => process.argv.includes(part));
const wanted = (part: string) => !parts.length || parts.includes(part);

const host = await startHost(Number(process.env['PORT'] ?? 4480));
const executablePath = ensureChromium();
const good: boolean[] = [];

const browser = await chromium.launch({ executablePath });
if (wanted('keyboard')) {
  good.push(await play(browser, host, 'Keyboard, wide window', { viewport: { width: 1280, height: 800 } }));
}
if (wanted('touch')) {
  const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true };
  good.push(await play(browser, host, 'Touch, phone', phone));
}
await browser.close();

if (wanted('memory')) {
  // Machine code grows with use and then stays; without it only what the client keeps is counted.
  const plain = await chromium.launch({ executablePath, args: ['--js-flags=--no-opt --no-maglev --no-sparkplug'] });
  good.push(await remember(plain, host));
  await plain.close();
}
host.close();
process.exit(good.every(Boolean) ? 0 : 1);
