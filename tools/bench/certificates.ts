/*
 * Signs a pupil in and has two downloads timed on the same page, first 30 certificates in one PDF,
 * then 300 as separate ones. For each, the pupil's levels are replaced in the service's answer
 * before the page opens. That fixes the number of certificates, which `timeDownload` needs to find
 * its button by name.
 */
import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signInLearner } from '../../e2e/stage.ts';
import { certificateFigures, timeDownload } from './certificate-download.ts';
import type { Figure } from './figure.ts';

/** A pupil's certificates with nothing fetched before: all eleven pictures, and a name that needs an embedded font. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await signInLearner(page, host.service);
  return certificateFigures(await download(page, 30, false), await download(page, 300, true));
}

async function download(page: Page, count: number, asZip: boolean) {
  // The levels go round from 0 to 10: of 30 entries, 0 to 7 come three times and 8 to 10 twice.
  const levels = Array.from({ length: count }, (_, place) => ({ level: place % 11, levelTs: 1e9, studioSpeed: 2500 }));
  // The second download adds its route on top of the first. Playwright asks the newest first, so
  // 300 levels win over 30.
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
  return timeDownload(page, count);
}
