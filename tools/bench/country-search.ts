/*
 * Fills the sign-up form's country list up to every name in the text file, then times each key
 * typed into its search. The route has to be in place before the page opens, and the slowdown
 * starts only when the list is already showing. The times of all words go into one array, from
 * which the median and the longest are taken.
 */
import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import type { SeatPurchaseConfig } from '#app/commerce/seats/purchase/seat-purchase-records';
import { type Figure, percentile, slowDown, timeKey } from './figure.ts';

/**
 * The path is relative, so the bench has to start in the folder that holds `src`.
 */
const names = Object.keys(JSON.parse(readFileSync('src/texts/country.json', 'utf8')) as object);

/** Somebody who signs up searches the list of all countries. */
export async function measure(page: Page): Promise<Figure[]> {
  await page.route('**/seat-purchase/config/**', async (route) => {
    const response = await route.fetch();
    const config = (await response.json()) as SeatPurchaseConfig;
    // Countries that the service already sends are left out here, or they would be listed twice.
    const others = names.filter((name) => config.countries.every((country) => country.name !== name));
    // The first real country serves as the pattern, so the service must send at least one. The
    // codes c0, c1 and so on keep the copies apart.
    const more = others.map((name, index) => ({ ...config.countries[0]!, name, aliases: [], code: `c${index}` }));
    await route.fulfill({ response, json: { ...config, countries: [...config.countries, ...more] } });
  });
  await page.goto('/public/register/family/subscribe');
  await page.getByRole('combobox', { name: 'Country' }).click();
  await page.getByRole('option').first().waitFor();
  await slowDown(page);

  const times: number[] = [];
  for (const word of ['united', 'germny', 'saint']) {
    // At the end the box is emptied again, which lists all countries.
    for (const key of [...word, ...[...word].map(() => 'Backspace')]) times.push(await timeKey(page, key));
  }
  return [
    { what: 'ms from a key in the country search, median', value: percentile(times, 0.5), budget: 200 },
    { what: 'the same, the longest', value: percentile(times, 1), budget: 200 },
  ];
}
