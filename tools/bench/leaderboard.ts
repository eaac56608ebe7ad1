/*
 * Opens a tournament three times with a leaderboard blown up to 300 rows, and reports the median
 * time from the answer to the painted rows. The route must be set before the first visit, and
 * `timeOfPaint` must already have been given to the page by `watchPaints`. Unlike in a bench that
 * slows down late, the page loads are slow here too, hence the long wait for the first row.
 */
import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signInLearner } from '../../e2e/stage.ts';
import { type Figure, percentile, slowDown } from './figure.ts';

const rowCount = 300;

/** Runs in the page: presses the button, and measures from the last byte of the answer until the rows are painted. */
async function timeRows(): Promise<number> {
  // Entries of earlier requests go, so that the search below finds the answer to this press.
  performance.clearResourceTimings();
  document.querySelector<HTMLElement>('button[aria-label=Student]')!.click();
  const painted = await timeOfPaint(() => !!document.querySelector('qlv-viru2-leaderboard li .avatar'));
  const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
  // Both times count from the start of the page, so the difference leaves out the wait for the
  // service.
  return painted - requests.findLast(({ name }) => name.includes('/leaderboard/student/'))!.responseEnd;
}

/** A tournament's leaderboard of 300 pupils with their avatars. */
export async function measure(page: Page, { service }: Host): Promise<Figure[]> {
  await page.route('**/leaderboard/student/**', async (route) => {
    const response = await route.fetch();
    const rows = ((await response.json()).results as { anonymise: boolean }[]).filter((row) => !row.anonymise);
    // The real rows repeat in turn, but each copy gets its own id and position, and totals fall
    // from 9000 to 3020.
    const results = Array.from({ length: rowCount }, (_, index) => ({
      ...rows[index % rows.length],
      userId: index + 1,
      position: index + 1,
      total: 9000 - index * 20,
    }));
    await route.fulfill({ response, json: { results, count: rowCount, disabled: false } });
  });
  await signInLearner(page, service);
  await slowDown(page);
  const runs = [];
  for (let run = 0; run < 3; run++) {
    await page.goto('/school/student/tournaments/topofthevorls/805?t2=leaderboards');
    await page.locator('qlv-viru2-leaderboard li').first().waitFor({ timeout: 90_000 });
    runs.push(await page.evaluate(timeRows));
  }
  return [{ what: 'ms from an answer of 300 rows to the painted screen', value: percentile(runs, 0.5), budget: 200 }];
}
