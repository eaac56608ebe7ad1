import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signInLearner } from '../../e2e/stage.ts';
import { type Figure, slowDown } from './figure.ts';

const catalogueSize = 1000;
const firstId = 10_000;

/** A catalogue of 1,000 items, all new ones under one tab, is scrolled from top to bottom while its thumbnails are cut. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  const real = (await (await fetch(`${host.service}/user/avatar/prop/all`)).json()) as { image: string }[];
  const added = Array.from({ length: catalogueSize - real.length }, (_, index) => {
    const model = real[index % real.length];
    return { ...model, id: firstId + index, subCategory: 'Hair', image: `${model.image}?copy=${index}` };
  });
  // The local service paints each picture when it is first asked for, which must not count.
  for (const { image } of real) await fetch(`${host.service}/legacy/data_avt/${image}`);
  await page.route('**/avatar/prop/all', async (route) =>
    route.fulfill({ response: await route.fetch(), json: [...real, ...added] }),
  );
  await page.route('**/avatar/shop/info', async (route) => {
    const response = await route.fetch();
    const info = (await response.json()) as { propIds: number[] };
    await route.fulfill({ response, json: { ...info, propIds: [...info.propIds, ...added.map(({ id }) => id)] } });
  });
  await signInLearner(page, host.service);
  await page.goto('/school/student/shop');
  await page.getByRole('heading', { name: 'Store Stats' }).waitFor();
  // The page loads its worker now. That request would be lost if the routes ended in the middle of it.
  if (!page.workers().length) await page.waitForEvent('worker');
  await page.unrouteAll();
  await slowDown(page);
  await page.getByRole('button', { name: 'Category: Head' }).click();
  await page.locator('qlv-shop2-items-shop img[src^="blob:"]').first().waitFor();

  // The list begins with a few tiles, and the others follow after a pause.
  await page.waitForFunction(() => document.documentElement.scrollHeight > 10 * innerHeight);

  const frames = await page.evaluate(async () => {
    const lengths: number[] = [];
    let before = await new Promise(requestAnimationFrame);
    const giveUp = before + 90_000;
    const isAtEnd = () => scrollY + innerHeight >= document.documentElement.scrollHeight - 1;
    while (!isAtEnd() && before < giveUp) {
      scrollBy(0, 60);
      const now = await new Promise(requestAnimationFrame);
      lengths.push(now - before);
      before = now;
    }
    return lengths;
  });
  if (!page.workers().length) throw new Error('The thumbnails were cut without a worker');
  return [
    { what: 'the longest frame while 1,000 items scroll, ms', value: Math.round(Math.max(...frames)), budget: 50 },
  ];
}
