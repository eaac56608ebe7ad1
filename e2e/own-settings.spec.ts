import type { Page } from '@playwright/test';
import { download } from './pressing';
import {
  advance,
  allowNoPlay,
  expect,
  expectNoBarriers,
  failNext,
  hour,
  loseAnswer,
  signIn,
  signInLearner,
  test,
} from './stage';

const row = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name} - `) });

async function flip(page: Page, name: string): Promise<void> {
  await row(page, name).click();
  await page.getByRole('group', { name }).getByRole('switch').click();
}

const saved = (page: Page, part: string) =>
  page.waitForResponse((reply) => reply.url().includes('saveSettings') && !!reply.request().postData()?.includes(part));

test('a pupil changes colours, font, voice and privacy, and they stay', async ({ page, context, stage }) => {
  await signInLearner(page, stage.service);
  await page.goto('/school/student/account/details');
  await expect(page.getByText('Current coins')).toBeVisible();
  await expectNoBarriers(page);
  await page.getByRole('tab', { name: 'Downloads' }).click();
  await expect(page.getByRole('tabpanel', { name: 'Downloads' }).getByRole('img').first()).toBeVisible();
  await page.getByRole('tab', { name: 'Settings' }).click();
  // A page that was opened before knows nothing of what is changed here, and must leave it alone.
  const older = await context.newPage();
  await older.goto('/school/student/account/details?t=settings');
  await expect(older.getByRole('button', { name: 'Game timer - On' })).toBeVisible();
  await flip(page, 'Lexie Font');
  await flip(page, 'Game timer');
  await loseAnswer(page, '**/anonMe', { times: 1 });
  await flip(page, 'Hide me');
  await page.getByRole('combobox', { name: 'Choose a voice' }).click();
  await page.getByRole('option', { name: 'Orla' }).click();
  const sample = page.waitForResponse(/orla\/en-GB\/7-times-8/);
  await page.getByRole('button', { name: 'Preview voice' }).click();
  expect((await sample).ok()).toBe(true);
  // This switch saves twice, and the last time it sends the viewed states.
  await Promise.all([saved(page, '"viewedStates"'), flip(page, 'Colour blind theme')]);
  await Promise.all([saved(older, '"green"'), older.getByRole('button', { name: 'Green Day' }).click()]);
  await older.close();

  // This shows what the service has kept, since the device's own copies are thrown away.
  await page.goto('/assets/themes/blue.css');
  await page.evaluate(async () => {
    localStorage.clear();
    for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name!);
  });
  await signInLearner(page, stage.service);
  await page.goto('/school/student/account/details?t=Settings');
  for (const state of ['Lexie Font - On', 'Game timer - Off', 'Hide me - On', 'Colour blind theme - On']) {
    await expect(page.getByRole('button', { name: state })).toBeVisible();
  }
  await expect(page.getByRole('combobox', { name: 'Choose a voice' })).toContainText('Orla');
  await expect(row(page, 'Colour Scheme')).toBeDisabled();

  await flip(page, 'Colour blind theme');
  await row(page, 'Colour Scheme').click();
  await expect(page.getByRole('button', { name: 'Green Day', pressed: true })).toBeVisible();
  await expectNoBarriers(page);
});

test('a teacher takes the privacy notice, and is not left hidden by a failed save', async ({ page, stage }) => {
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto('/school/teacher/account/details?t=settings');
  await expect(row(page, 'Game timer')).toHaveAttribute('aria-expanded', 'true');
  await expect(row(page, 'Huge Font')).toBeHidden();
  await expectNoBarriers(page);

  const notice = await download(page.getByRole('button', { name: 'Download PDF' }));
  expect(notice.name).toBe('PrivacyNotice.pdf');
  expect(notice.bytes.toString('latin1')).toMatch(/^%PDF/);

  await failNext(stage.service, 'anonMe', 400);
  await flip(page, 'Hide me');
  await expect(page.getByText('failed to save new setting')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('switch', { name: 'Hide me', exact: true })).not.toBeChecked();
});

test('whoever is no longer logged in reads so once, and comes to the sign-in', async ({ page, stage }) => {
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto('/school/teacher/account/details?t=settings');
  await row(page, 'Music').click();
  await advance(stage.service, 13 * hour);
  await page.getByRole('group', { name: 'Music' }).getByRole('switch').click();
  await expect(page.getByRole('dialog')).toContainText('You are no longer logged in');
  const close = page.getByRole('dialog').getByRole('button', { name: 'Close' }).last();
  await expect(close).toBeFocused();
  await expect(page).toHaveURL(/settings/);
  await close.press('Enter');
  await expect(page).toHaveURL(/\/auth$/);
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByRole('link', { name: 'School' })).toBeFocused();
});

test('a link opens the wellbeing tab, which comes with the figures of the day', async ({ page, stage }) => {
  await allowNoPlay(page, stage.service);
  await signInLearner(page, stage.service);
  await page.goto('/school/student/account/details?t=wellbeing');
  await expect(page.getByRole('progressbar', { name: 'Game minutes used today:' })).toBeVisible();
  await expect(page.getByText('It’s time to take a break.')).toBeVisible();
  await expectNoBarriers(page);

  await page.context().setOffline(true);
  await expect(page.getByRole('tab')).toHaveText(['Profile (offline)', 'Settings', 'Wellbeing']);
  await expect(page.getByRole('tab', { name: 'Wellbeing', selected: true })).toBeVisible();
});

test('the huge font follows the width of the window', async ({ page, stage }) => {
  await signInLearner(page, stage.service);
  await page.goto('/school/student/account/details?t=settings');
  await flip(page, 'Huge Font');
  await expect(page.locator('html')).toHaveCSS('font-size', '40px');
  await page.setViewportSize({ width: 360, height: 740 });
  await expect(page.locator('html')).toHaveCSS('font-size', '18px');
});
