import type { Page } from '@playwright/test';
import { signInPupil } from '../../e2e/stage.ts';
import { solution } from './answering.ts';
import type { Figure } from './figure.ts';

const gamesForMemory = 50;

/** Compiled code grows with use for a while. Without it, only what the client keeps is counted. */
export const browserFlags = ['--js-flags=--no-opt --no-maglev --no-sparkplug'];

/** Plays many games in a row, on a clock that runs as fast as the page can follow. */
export async function measure(page: Page): Promise<Figure[]> {
  await signInPupil(page);
  const devtools = await page.context().newCDPSession(page);
  // Schools limit the time of play in a day, which so many games would exceed.
  await page.route('**/userstats/daily-play', (route) => route.abort());
  await page.clock.install();
  await page.goto('/school/student/game/play/garage');
  // This loads the test driver's own script into the page, before its memory is looked at for the first time.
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
    // A real click waits until nothing moves, but here nothing moves before the clock does.
    await again.dispatchEvent('click');
    while (await again.isVisible()) await page.clock.runFor(100);
  }
  const what = `growth in per cent over ${gamesForMemory} games, from ${first.toFixed(1)} MB`;
  return [{ what, value: (last / first - 1) * 100, budget: 10 }];
}
