import { statSync } from 'node:fs';
import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signInLearner } from '../../e2e/stage.ts';
import type { Figure } from './figure.ts';

/** From the press to the file, nothing fetched before: all eleven pictures, and a name that needs an embedded font. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await signInLearner(page, host.service);
  const pdf = await download(page, 30, false);
  const zip = await download(page, 300, true);
  return [
    { what: 'seconds for 30 certificates in one PDF', value: pdf.seconds, budget: 3 },
    { what: 'MB of that PDF', value: pdf.megabytes, budget: 2 },
    { what: 'seconds for 300 certificates in a ZIP', value: zip.seconds, budget: 20 },
    { what: 'ms for which the page did not answer meanwhile, at most', value: zip.longestTask, budget: 500 },
  ];
}

async function download(page: Page, count: number, asZip: boolean) {
  const levels = Array.from({ length: count }, (_, place) => ({ level: place % 11, levelTs: 1e9, studioSpeed: 2500 }));
  await page.route('**/studioUserSingle/**', async (route) => {
    const response = await route.fetch();
    const [pupil] = (await response.json()) as object[];
    await route.fulfill({ response, json: [{ ...pupil, firstName: 'Łucja', levels }] });
  });
  await page.goto('/school/student/account/details?t=stats');
  await page.getByRole('button', { name: 'Studio', exact: true }).click();
  await page.getByRole('button', { name: 'Download certificate' }).click();
  await page.getByLabel('Since the start').check();
  await page.getByRole('radio', { name: 'All Statuses' }).check();
  await page.getByLabel('Download as multiple PDFs').setChecked(asZip);

  const tasks = await page.evaluateHandle(() => {
    const lengths: number[] = [];
    const observer = new PerformanceObserver((list) => lengths.push(...list.getEntries().map((task) => task.duration)));
    observer.observe({ type: 'longtask' });
    return lengths;
  });
  const saved = page.waitForEvent('download', { timeout: 120_000 });
  await page.getByRole('button', { name: `Download ${count} certificates` }).click();
  const start = performance.now();
  const file = await saved;
  const seconds = (performance.now() - start) / 1000;
  const longestTask = Math.max(0, ...(await tasks.jsonValue()));
  return { seconds, longestTask, megabytes: statSync(await file.path()).size / 1e6 };
}
