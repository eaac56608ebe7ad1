/*
 * Walks a teacher through the battle builder and turns each click into a figure with a budget of
 * 200 ms. The service is reset to its large data first, and the page is slowed down only once the
 * name is filled in, so that the setup runs at full speed. The clicks run one after the other in
 * the order of their list, because each works on the screen that the ones before it left behind.
 */
import type { Locator, Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signIn } from '../../e2e/stage.ts';
import { type Figure, slowDown } from './figure.ts';

/** Milliseconds from the click to the next paint. */
async function timeClick(target: Locator): Promise<number> {
  // The promise travels inside an object because `evaluateHandle` waits for a bare one, and this
  // one settles only after the click below.
  const click = await target.page().evaluateHandle(() => ({
    painted: new Promise<number>((resolve) => {
      // A frame callback runs before its frame is painted, so the timeout inside it takes the time
      // afterwards.
      const afterFrame = ({ timeStamp }: Event) =>
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
      addEventListener('click', afterFrame, { once: true, capture: true });
    }),
  }));
  await target.click();
  return click.evaluate(({ painted }) => painted);
}

/** A teacher of the large school goes through the steps of a new battle. */
export async function measure(page: Page, { service }: Host): Promise<Figure[]> {
  await page.request.post(`${service}/control/reset`, { data: { large: true } });
  await signIn(page, service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto('/school/teacher/qlvo/online/tournaments/vivovo-vo-vuz-udore/builder');
  await page.getByLabel('Battle’s Name').fill('Bench Battle');
  await slowDown(page);

  // Locators look for their element at the moment of use, so the four entries for Next each press
  // the button of the step then shown.
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const classes = page.getByRole('switch', { disabled: false });
  const clicks: [string, Locator][] = [
    ['to the icons', button('Next')],
    ['an icon', page.getByRole('radio').first()],
    ['to the groups', button('Next')],
    ['a first class', classes.nth(0)],
    ['the pastoral classes', button('Pastoral')],
    ['one of those', classes.nth(0)],
    ['a second one', classes.nth(1)],
    ['to the dates', button('Next')],
    ['a day', page.locator('.mat-calendar-body-cell').last()],
    ['to the settings', button('Next')],
  ];
  const figures: Figure[] = [];
  for (const [what, target] of clicks) {
    figures.push({ what: `battle builder, ms for ${what}`, value: await timeClick(target), budget: 200 });
  }
  return figures;
}
