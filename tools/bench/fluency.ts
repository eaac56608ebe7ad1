import type { Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signInLearner } from '../../e2e/stage.ts';
import { type Figure, percentile, slowDown } from './figure.ts';

const steps = 40;

/** A pupil with two years of play walks back through the days, with all twenty tables on the screen. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  await page.request.post(`${host.service}/control/reset`, { data: { large: true } });
  await signInLearner(page, host.service, 'otto.finch');
  await page.goto('/school/student/account/details?t=stats');
  await page.getByRole('radio', { name: '2-20×' }).click();
  await page.getByRole('slider', { name: 'Time Slider' }).focus();
  await slowDown(page);
  // The pupil looks at the tables before the first step. Until then, the page still works on the click before.
  await page.waitForTimeout(1000);

  const times: number[] = [];
  for (let step = 0; step < steps; step++) {
    const press = await page.evaluateHandle(() => ({
      painted: new Promise<number>((resolve) => {
        // The task that runs after a frame finds the frame painted.
        const afterFrame = ({ timeStamp }: Event) =>
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
        addEventListener('input', afterFrame, { once: true });
      }),
    }));
    // Each step covers ten days or more, so that most squares change.
    await page.keyboard.press(step % 20 < 10 ? 'PageDown' : 'PageUp');
    times.push(await press.evaluate(({ painted }) => painted));
  }
  return [
    { what: 'a step of the fluency slider, median ms', value: percentile(times, 0.5), budget: 100 },
    { what: 'the same, 95th percentile', value: percentile(times, 0.95), budget: 100 },
  ];
}
