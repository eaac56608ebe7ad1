import type { Page } from '@playwright/test';
import { panelOf, signInForBattles, tournamentsPage } from '../../e2e/battles.ts';
import type { Host } from '../../e2e/host.ts';
import { certificateFigures, timeDownload } from './certificate-download.ts';
import type { Figure } from './figure.ts';

/** Certificates of a battle with nothing fetched before: all nine sheets, and names that need three embedded fonts. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await signInForBattles(page, host.service);
  return certificateFigures(await download(page, 30, false), await download(page, 300, true));
}

/**
 * Downloads so many certificates: those of the first three players and the first three groups, then of three players in
 * each group.
 */
async function download(page: Page, count: number, asZip: boolean) {
  const groups = Array.from({ length: (count - 6) / 3 }, (_, groupId) => ({ groupId, name: `Group ${groupId}` }));
  const scores = {
    groups: groups.map((group) => ({ ...group, userAvg: 9, total: 27, userCount: 3 })),
    users: groups.flatMap(({ groupId, name }) =>
      ['Mila', 'Łucja', 'Олена'].map((firstName) => ({ groupId, groupName: name, firstName, lastName: 'B', total: 9 })),
    ),
  };
  for (const [kind, results] of Object.entries(scores)) {
    await page.route(`**/recurringScores/${kind}*`, (route) => route.fulfill({ json: { results } }));
  }
  await page.goto(tournamentsPage);
  await page.getByRole('button', { name: 'Completed', exact: true }).click();
  await panelOf(page, 'Photo Finish').getByRole('button', { name: 'Expand panel' }).click();
  await page.getByRole('button', { name: 'Download all certificates' }).click();
  if (asZip) await page.getByRole('radio', { name: 'Separate PDFs' }).check();
  return timeDownload(page, count);
}
