import { statSync } from 'node:fs';
import type { Page } from '@playwright/test';
import type { Figure } from './figure.ts';

interface Download {
  seconds: number;
  megabytes: number;
  /** Longest time in milliseconds for which the page did not answer. */
  longestTask: number;
}

/** Measures a download from the press of its button until the whole file is there. */
export async function timeDownload(page: Page, count: number): Promise<Download> {
  const tasks = await page.evaluateHandle(() => {
    const lengths: number[] = [];
    const observer = new PerformanceObserver((list) => lengths.push(...list.getEntries().map((task) => task.duration)));
    observer.observe({ type: 'longtask' });
    return lengths;
  });
  const saved = page.waitForEvent('download', { timeout: 120_000 });
  await page.getByRole('button', { name: `Download ${count} certificates` }).click();
  const start = performance.now();
  const path = await (await saved).path();
  const seconds = (performance.now() - start) / 1000;
  const longestTask = Math.max(0, ...(await tasks.jsonValue()));
  return { seconds, longestTask, megabytes: statSync(path).size / 1e6 };
}

/**
 * @param pdf the download of 30 certificates in one PDF
 * @param zip the download of 300 in a ZIP
 */
export const certificateFigures = (pdf: Download, zip: Download): Figure[] => [
  { what: 'seconds for 30 certificates in one PDF', value: pdf.seconds, budget: 3 },
  { what: 'MB of that PDF', value: pdf.megabytes, budget: 2 },
  { what: 'seconds for 300 certificates in a ZIP', value: zip.seconds, budget: 20 },
  { what: 'ms for which the page did not answer meanwhile, at most', value: zip.longestTask, budget: 500 },
];
