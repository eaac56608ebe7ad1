/*
 * Fills in a school's purchase form at full speed, then slows the page down and times the one
 * click that leads to the summary. Meanwhile it counts requests to payment providers from the
 * first page load on. With a budget of 0, a single one is too many.
 */
import type { Page } from '@playwright/test';
import { confirmProducts, describeSchool, goOn, namePerson, press } from '../../e2e/buying.ts';
import { type Figure, slowDown } from './figure.ts';

/** Somebody fills in the form for a school that pays in the provider's popup, up to the order. */
export async function measure(page: Page): Promise<Figure[]> {
  let scripts = 0;
  page.on('request', (request) => (scripts += Number(/fastspring-builder|\/checkout\//.test(request.url()))));
  await page.goto('/subscription/purchase?country=United States');
  await describeSchool(page);
  await goOn(page, 'School Details');
  await confirmProducts(page);
  await namePerson(page, 'Main Teacher Details', 'ann@zinnia.example');
  await press(page, 'Pay by card');
  await namePerson(page, 'Billing Details', 'office@zinnia.example');
  await page.getByLabel('I agree to the following terms').check();

  await slowDown(page);
  // This is not awaited yet, since it settles only after the click that `goOn` makes next.
  // Awaiting it here would hang.
  const untilPainted = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const pressed = ({ timeStamp }: Event) =>
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
        addEventListener('click', pressed, { once: true });
      }),
  );
  await goOn(page, 'T&C Agreement');
  // The time is awaited before `scripts` is read, so requests made until that paint count as well.
  return [
    { what: 'ms from Continue until the summary', value: await untilPainted, budget: 200 },
    { what: 'requests to a payment provider before the order', value: scripts, budget: 0 },
  ];
}
