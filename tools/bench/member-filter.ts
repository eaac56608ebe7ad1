import type { Page } from '@playwright/test';
import { signInForBattles, tournamentsPage } from '../../e2e/battles.ts';
import type { Host } from '../../e2e/host.ts';
import { type Figure, percentile, slowDown, timeKey } from './figure.ts';

/** In the large school, a teacher searches for the members of a custom group. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await page.request.post(`${host.service}/control/reset`, { data: { large: true } });
  await signInForBattles(page, host.service);
  await page.goto(`${tournamentsPage}?t=vivovo-vo-vuz-udore`);
  for (const name of ['Custom Battle Groups', 'Cymbals', 'Edit Group members']) {
    await page.getByRole('button', { name, exact: true }).click();
  }
  await page.getByRole('checkbox', { name: 'Set 50' }).waitFor();
  await page.getByRole('textbox', { name: 'Search users' }).click();
  await slowDown(page);

  const times: number[] = [];
  const press = async (key: string) => times.push(await timeKey(page, key));
  for (const word of ['ari', 'eli', 'ila']) {
    await press(word[0]!);
    // This is the worst case: one letter opens hundreds of rows, and the next one takes them away.
    await page.locator('.rows label').first().waitFor({ state: 'attached' });
    for (const key of [...word.slice(1), 'Backspace', 'Backspace', 'Backspace']) await press(key);
  }
  return [
    { what: 'ms from a key in the member filter, median', value: percentile(times, 0.5), budget: 200 },
    { what: 'ms from a key in the member filter, slowest', value: Math.max(...times), budget: 200 },
  ];
}
