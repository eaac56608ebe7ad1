import type { Locator, Page } from '@playwright/test';
import { press } from './pressing';
import { expect, expectNoBarriers, failNext, signIn, test } from './stage';

const tab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

/**
 * Opens the builder.
 * @returns the events as the service has sent them
 */
async function openBuilder(page: Page): Promise<unknown> {
  // The page before may still wait for a list of its own, which must not be taken for this one.
  await page.goto('about:blank');
  const list = page.waitForResponse(
    (reply) => reply.url().includes('customBotws') && reply.request().method() === 'POST',
  );
  await page.goto('/admin/viru/builder');
  return ((await (await list).json()) as { data: unknown }).data;
}

test.beforeEach(({ page, stage }) => signIn(page, stage.service, 'staff@quilvo.example', 'Staff123'));

test('staff build, release and hide an event; saving it unchanged changes nothing', async ({
  page,
  stage,
  browser,
}) => {
  test.slow();
  await openBuilder(page);
  await press(page, 'New Custom Competition');
  const fresh = page.getByRole('article', { name: 'New Competition' });
  await expect(fresh.getByRole('button', { name: 'Set Live' })).toBeDisabled();
  await press(fresh, 'Names');
  await fresh.getByLabel('Competition Name').fill('Polar Cup');
  await fresh.getByLabel('Competition Slug').fill('polar');
  await press(fresh, 'Dates');
  const year = new Date().getFullYear() + 1;
  await fresh.getByLabel('Start Date').fill(`Mar 02, ${year} 08:00`);
  await fresh.getByLabel('End Date').fill(`Mar 05, ${year} 18:00`);
  await press(fresh, 'Locations');
  await fresh.getByRole('checkbox', { name: 'Wales' }).click();
  await fresh.getByLabel('Select Competition Type').click();
  await page.getByRole('option', { name: 'Custom Locations' }).click();
  await press(fresh, 'Add Custom Location');
  await expect(page.getByLabel('Location Name')).toBeFocused();
  await page.getByLabel('Location Name').fill('Zone 1: North');
  await page.getByLabel('Latitude/Longitude').fill('91,0');
  await page.keyboard.press('Tab');
  await expect(page.getByText('Latitude must be between -90 and 90 degrees')).toBeVisible();
  await page.getByLabel('Latitude/Longitude').fill('57.5, -4.2');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog')).toBeHidden();
  await fresh.getByLabel('Additional Organisation IDs').fill('101');
  await press(fresh, 'Files');
  const poster = fresh.getByRole('combobox', { name: 'Poster', exact: true });
  // The click waits until the section has opened: suggestions stay where the field was when they came.
  await poster.click();
  await poster.fill('poster.pdf');
  await page.getByRole('option', { name: 'qlvo-events-poster.pdf' }).click();
  await expectNoBarriers(page);

  await failNext(stage.service, 'customViruEdit');
  await press(fresh, 'Save');
  await expect(page.getByText('Failed to save')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();
  await press(fresh, 'Save');

  // The event is not found by its role: behind a dialog, it would count as hidden already.
  const event = page.locator('article[aria-label="Polar Cup"]');
  await press(event, 'Set Live');
  await press(page.getByRole('dialog', { name: 'Confirm release' }), 'Yes');
  await expect(event).toBeHidden();
  expect(await (await page.request.get(`${stage.service}/mailbox`)).text()).toContain('You are invited to Polar Cup');

  const teacher = await (await browser.newContext({ baseURL: stage.address })).newPage();
  await signIn(teacher, stage.service, 'teacher@larkhill.example', 'Teacher1');
  const offered = async () => {
    const list = teacher.waitForResponse(
      (reply) => /customCompetitions\b/.test(reply.url()) && reply.request().method() === 'POST',
    );
    await teacher.goto('/school/teacher/qlvo/online/tournaments');
    return (await list).text();
  };
  expect(await offered()).toContain('Polar Cup');

  const before = await openBuilder(page);
  // The last figure is the range in miles that the dialog proposes.
  expect(JSON.stringify(before)).toContain('"uk:Wales","customLocation:Zone 1: North,57.5,-4.2,10"');
  expect(JSON.stringify(before)).toContain('qlvo-events-poster.pdf');
  await press(event, 'Polar Cup');
  await press(event, 'View Org Statuses');
  await expect(page.getByRole('row', { name: 'Larkhill' })).toContainText('0 (Invited)');
  await page.keyboard.press('Escape');
  await press(event, 'Save');
  await expect(page.getByText('Saved Competition')).toBeVisible();
  expect(await openBuilder(page)).toEqual(before);

  await press(event, 'Polar Cup');
  await press(event, 'Hide');
  await press(page.getByRole('dialog', { name: 'Confirm closure' }), 'Yes');
  await expect(event).toBeHidden();
  await tab(page, 'Closed');
  await expect(event.getByRole('button', { name: 'Set Live' })).toBeEnabled();
  expect(await offered()).not.toContain('Polar Cup');
  await teacher.context().close();
});

test('a new event keeps what was typed while another is copied and the copy deleted', async ({ page }) => {
  await openBuilder(page);
  await press(page, 'New Custom Competition');
  await press(page, 'Names');
  await page.getByLabel('Competition Name').fill('Half done');
  const draft = page.getByRole('article', { name: 'Winter Warm-up', exact: true });
  await press(draft, 'Winter Warm-up');
  await press(draft, 'Duplicate');
  // The copy is not found by its role: behind the question, it would count as hidden before it is deleted.
  const copy = page.locator('article[aria-label="Winter Warm-up (copy)"]');
  await press(copy, 'Winter Warm-up (copy)');
  await press(copy, 'Delete');
  await press(page.getByRole('dialog', { name: 'Confirm delete' }), 'Yes');
  await expect(copy).toBeHidden();
  await expect(page.getByLabel('Competition Name')).toHaveValue('Half done');
  expect(JSON.stringify(await openBuilder(page))).not.toContain('(copy)');
});

test('two colleagues who change the same event keep what both have changed', async ({ page, context }) => {
  const colleague = await context.newPage();
  const openNames = async (where: Page) => {
    await openBuilder(where);
    await tab(where, 'Draft');
    await press(where, 'Winter Warm-up');
    await press(where, 'Names');
  };
  await openNames(page);
  await openNames(colleague);
  await colleague.getByLabel('Competition Slug').fill('warmer');
  await press(colleague, 'Save');
  await expect(colleague.getByText('Saved Competition')).toBeVisible();

  await page.getByLabel('Competition Name').fill('Winter Warmth');
  await press(page, 'Save');
  await expect(page.getByText('Saved Competition')).toBeVisible();
  await expect(page.getByLabel('Competition Slug')).toHaveValue('warmer');
  const saved = expect.objectContaining({ name: 'Winter Warmth', slug: 'warmer' });
  expect(await openBuilder(page)).toEqual(expect.arrayContaining([saved]));
});

test('the pages of the marketing site open in a tab, and a failure leaves none behind', async ({ page, stage }) => {
  const open = async (within: Page | Locator, name: string) => {
    const [opened] = await Promise.all([page.waitForEvent('popup'), press(within, name)]);
    return opened;
  };
  await openBuilder(page);
  await failNext(stage.service, 'brochure-page/overview');
  const failed = await open(page, 'Build WP Events Page');
  await expect.poll(() => failed.isClosed()).toBe(true);
  await page.locator('qlv-alert').getByRole('button').last().click();
  await expect(await open(page, 'Build WP Events Page')).toHaveURL(/quilvo\/events$/);

  await tab(page, 'Draft');
  const draft = page.getByRole('article', { name: 'Winter Warm-up', exact: true });
  await press(draft, 'Winter Warm-up');
  await expect(await open(draft, 'Create New Webpage')).toHaveURL(/post\.php\?post=\d+/);
  await expect(draft.getByRole('button', { name: 'Update Webpage' })).toBeVisible();
});
