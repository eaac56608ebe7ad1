import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signIn } from '../../e2e/stage.ts';
import { type Figure, percentile, slowDown } from './figure.ts';

/** Runs in the page: measures from the next press until other prices are painted. */
async function untilRepriced(): Promise<number> {
  const prices = () => [...document.querySelectorAll('qlv-offer-row .price')].map((price) => price.textContent).join();
  const before = prices();
  let pressed = 0;
  addEventListener('click', ({ timeStamp }) => (pressed = timeStamp), { capture: true, once: true });
  return (await timeOfPaint(() => prices() !== before)) - pressed;
}

/** A manager ticks and unticks the renewal, which changes the prices of both products and of the bolt-ons. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await signIn(page, host.service, 'manager@larkhill.example', 'Manager1');
  await page.goto('/public/subscription/renew');
  const plan = page.getByRole('group', { name: 'Quilvo' }).getByRole('checkbox', { name: 'Subscription' });
  await plan.scrollIntoViewIfNeeded();
  await slowDown(page);

  const times: number[] = [];
  for (let press = 0; press < 10; press++) {
    const [ms] = await Promise.all([page.evaluate(untilRepriced), plan.click()]);
    times.push(ms);
  }
  return [
    { what: 'ms until a changed choice shows its price, median', value: percentile(times, 0.5), budget: 200 },
    { what: 'the same, the longest', value: percentile(times, 1), budget: 200 },
  ];
}
