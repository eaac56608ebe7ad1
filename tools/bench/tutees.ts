/*
 * Gives a tutor a long list of tutees through the service's interface, then times how soon the
 * list and three editors of five tutees appear. `timed` starts `untilShown` in the page and clicks
 * at the same time, and both share the selector of what should appear and a part of the address of
 * the call behind it. Opening a tutee's panel and switching to the Edit tab are clicks too, but
 * not measured.
 */
import type { Locator, Page } from '@playwright/test';
import type { Host } from '../../e2e/host.ts';
import { signIn } from '../../e2e/stage.ts';
import { type Figure, percentile, slowDown } from './figure.ts';

const tutees = 50;

/**
 * Runs in the page: measures until one more such element is painted, from the last press or from the last answer of the
 * call, whichever is later. The tutees opened before keep theirs.
 */
async function untilShown([selector, call]: readonly string[]): Promise<number> {
  // Only a rise in this number ends the wait, so elements of panels opened earlier do no harm.
  const count = () => document.querySelectorAll(selector).length;
  const before = count();
  let pressed = 0;
  addEventListener('click', ({ timeStamp }) => (pressed = timeStamp), { capture: true, once: true });
  performance.clearResourceTimings();
  const painted = await timeOfPaint(() => count() > before);
  const answers = performance.getEntriesByType('resource').filter(({ name }) => name.includes(call));
  // With a press at 1000, an answer complete at 1300 and the paint at 1350, the result is 50. If
  // no request matches, the press alone counts.
  return painted - Math.max(pressed, ...answers.map((entry) => entry.startTime + entry.duration));
}

/** A tutor with 50 tutees opens the list, and the editors of some of them. */
export async function measure(page: Page, host: Host): Promise<Figure[]> {
  const token = await signIn(page, host.service, 'tutor@quickstep.example', 'Tutor123');
  // This adds 47 tutees, numbers 4 to 50, so a total of 50 relies on three that are there already.
  for (let number = 4; number <= tutees; number++) {
    await page.request.post(`${host.service}/user/family2/301/student`, {
      headers: { Authorization: `Bearer ${token}` },
      data: { firstName: 'Tutee', lastName: `${number}`, username: `tutee${number}`, pin: '2580', yeargroup: 'Year 4' },
    });
  }
  await page.goto('/tutor/tutor/more/help');
  const users = page.getByRole('link', { name: 'Users' });
  await users.waitFor();
  await slowDown(page);

  // The default call matches no request, so such a time runs from the press.
  const timed = async (control: Locator, selector: string, call = 'no call') => {
    await control.scrollIntoViewIfNeeded();
    // The arguments go as one array because `evaluate` passes on a single value.
    const [ms] = await Promise.all([page.evaluate(untilShown, [selector, call]), control.click()]);
    return ms;
  };
  const list = await timed(users, 'qlv-member-panel', '/children');
  const times: Record<string, number[]> = { tables: [], goal: [], 'personal details': [] };
  for (const number of [5, 15, 25, 35, 45]) {
    const panel = page.getByRole('group', { name: `Tutee ${number}`, exact: true });
    const tab = (name: string) => panel.getByRole('tab', { name });
    // Without `exact`, Tutee 5 would match Tutee 50 as well.
    await page.getByRole('button', { name: `Tutee ${number}`, exact: true }).click();
    times['tables'].push(await timed(tab('Tables'), 'qlv-timestables-edit button'));
    times['goal'].push(await timed(tab('Goals'), 'dt-calendar-cell', 'practiceGoal'));
    await tab('Edit').click();
    const details = page.getByRole('button', { name: 'Personal Info' });
    times['personal details'].push(await timed(details, 'qlv-student-edit-form input:enabled', 'request2'));
    await tab('Gig').click();
  }
  return [
    { what: `ms until the list of ${tutees} tutees`, value: list, budget: 200 },
    ...Object.entries(times).map(([editor, ms]) => ({
      what: `ms until a tutee's ${editor}, median`,
      value: percentile(ms, 0.5),
      budget: 200,
    })),
  ];
}
