import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signIn } from '../../e2e/stage.ts';
import { type Figure, percentile, slowDown } from './figure.ts';

/**
 * Runs in the page: measures for how long the page stands still while the grid gets other rows, until they are painted.
 * Where there is a click, the time counts from it, without what the test looks up before.
 */
async function standstill(): Promise<number> {
  const shown = () =>
    document.querySelector('[aria-rowcount]')!.ariaRowCount! +
    document.querySelector('.ag-row[row-index="0"]')?.textContent;
  const before = shown();
  let lastFrame = performance.now();
  addEventListener('click', ({ timeStamp }) => (lastFrame = timeStamp), { capture: true, once: true });
  const look = () => {
    if (shown() !== before) return;
    lastFrame = performance.now();
    requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
  return (await timeOfPaint(() => shown() !== before)) - lastFrame;
}

/** Sorts by four columns both ways and filters, on a page that was just opened. */
async function sortAndFilter(page: Page): Promise<{ sorts: number[]; filters: number[] }> {
  await page.goto('/admin/tools?t=hacking');
  await page.getByText('5000 events').waitFor();
  await page.locator('.ag-row').first().waitFor();

  const timed = async (act: () => Promise<unknown>) => (await Promise.all([page.evaluate(standstill), act()]))[0];
  // Milliseconds for which a finger rests on the button. Without the rest, what the page does at the press would count
  // too.
  const press = { delay: 60 };
  const sorts: number[] = [];
  for (const name of ['Name', 'User ID', 'When', 'What we found']) {
    const header = page.getByRole('columnheader', { name, exact: true });
    sorts.push(await timed(() => header.click(press)), await timed(() => header.click(press)));
  }

  const filters: number[] = [];
  await page.getByRole('columnheader', { name: 'Name', exact: true }).hover();
  await page.locator('.ag-header-cell[col-id="name"] .ag-header-cell-filter-button').click();
  for (const key of ['a', 'r', 'Backspace', 'Backspace']) filters.push(await timed(() => page.keyboard.press(key)));
  return { sorts, filters };
}

/** Staff sort and filter 5,000 suspicious games, more than the list ever asks for. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await page.request.post(`${host.service}/control/reset`, { data: { large: true } });
  await signIn(page, host.service, 'staff@quilvo.example', 'Staff123');
  await page.route('**/antiCheat/recent?*', (route) => {
    const url = route
      .request()
      .url()
      .replace(/limit=\d+/, 'limit=5000');
    return route.continue({ url });
  });
  await slowDown(page);
  const visits = [await sortAndFilter(page), await sortAndFilter(page), await sortAndFilter(page)];

  const usual = (pick: (visit: (typeof visits)[number]) => number) => percentile(visits.map(pick), 0.5);
  return [
    {
      what: 'ms in which a grid of 5,000 rows is sorted, median',
      value: usual(({ sorts }) => percentile(sorts, 0.5)),
      budget: 200,
    },
    { what: 'the same, the longest of a visit', value: usual(({ sorts }) => Math.max(...sorts)), budget: 200 },
    {
      what: 'ms in which it is filtered, the longest',
      value: usual(({ filters }) => Math.max(...filters)),
      budget: 200,
    },
  ];
}
