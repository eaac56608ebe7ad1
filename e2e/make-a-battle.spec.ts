import type { Locator, Page, Route } from '@playwright/test';
import { makeBattle, panelOf, signInForBattles, tournamentsPage } from './battles';
import { button } from './pressing';
import { expect, expectNoBarriers, hour, minute, signInLearner, test } from './stage';

const builder = `${tournamentsPage}/vivovo-vo-vuz-udore/builder`;

test.beforeEach(({ page, stage }) => signInForBattles(page, stage.service));

const side = (within: Page | Locator, name: string) => within.getByRole('switch', { name, exact: true });

/** Picks a day, and turns to its month first if that is another one. */
async function pickDay(within: Page | Locator, daysFromNow: number): Promise<void> {
  const date = new Date();
  date.setDate(date.getDate() + daysFromNow);
  const day = button(within, date.toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric' }));
  await expect(async () => {
    const first = await within.locator('.mat-calendar-body-cell').first().getAttribute('aria-label');
    if (!(await day.isVisible()))
      await button(within, new Date(first!) > date ? 'Previous month' : 'Next month').click();
    await day.waitFor({ timeout: 1000 });
  }).toPass();
  await day.click();
}

/** Goes through the first three steps, for a battle of a class against the teachers. */
async function goToDates(page: Page, name: string): Promise<void> {
  const next = button(page, 'Next');
  await page.goto(builder);
  await page.getByLabel('Battle’s Name').fill(name);
  await next.click();
  await page.getByRole('radio', { name: 'Star' }).check();
  await next.click();
  await button(page, 'Teachers').click();
  await side(page, 'Kites Maths').click();
  await next.click();
}

async function openEditTab(page: Page, name: string): Promise<Locator> {
  await page.goto(tournamentsPage);
  await button(page, 'Coming up').click();
  const panel = panelOf(page, name).first();
  await button(panel, 'Expand panel').click();
  await expect(button(panel, 'Save changes')).toBeDisabled();
  return panel;
}

test('a teacher makes a battle in five steps, and the pupil has it on her hub', async ({ page, stage }) => {
  const next = button(page, 'Next');
  await page.goto(tournamentsPage);
  await button(page, 'New Battle').click();
  await page.getByLabel('Battle’s Name').fill('Tables <3');
  await expect(page.getByText('Battle names cannot have unusual characters.')).toBeVisible();
  await expect(next).toBeDisabled();
  await page.getByLabel('Battle’s Name').fill('Table Toppers');
  await page.getByLabel('Battle’s Name').press('Enter');

  await page.getByRole('radio', { name: 'Blue Bolt' }).check();
  await expectNoBarriers(page);
  await next.click();

  await side(page, 'Robins Maths').click();
  await expect(next).toBeDisabled();
  await side(page, 'Kites Maths').click();
  await expectNoBarriers(page);
  await next.click();

  await pickDay(page, 1);
  await next.click();

  await page.getByRole('spinbutton', { name: 'Minutes' }).fill('1441');
  await expect(button(page, 'Create Battle')).toBeDisabled();
  await page.getByRole('spinbutton', { name: 'Minutes' }).fill('20');
  await button(page, 'Create Battle').click();
  await expect(panelOf(page, 'Table Toppers')).toBeInViewport();

  const pupil = await page.context().browser()!.newPage({ baseURL: stage.address });
  await signInLearner(pupil, stage.service);
  await pupil.goto('/school/student/game/home');
  await expect(pupil.locator('qlv-play2-tournament-battle-tile').getByText('Table Toppers').first()).toBeAttached();
  await pupil.close();
});

test('a teacher makes a weekly battle, and leaves while it is being made', async ({ page }) => {
  const next = button(page, 'Next');
  await goToDates(page, 'Weekly Wonders');
  await pickDay(page, 1);
  await page.getByRole('group', { name: 'Start time' }).getByLabel('Hour').selectOption('10');
  const endHour = page.getByRole('group', { name: 'End time' }).getByLabel('Hour');
  await endHour.selectOption('09');
  await expect(page.getByText('A Battle must end after it starts.')).toBeVisible();
  await endHour.selectOption('11');
  await page.getByLabel('Make this a recurring Battle').check();
  await expect(next).toBeDisabled();
  await expectNoBarriers(page);
  await button(page, 'Set Battle Frequency').click();
  const dialog = page.getByRole('dialog');
  await button(dialog, 'Weekly').click();
  await pickDay(dialog, 22);
  await expect(dialog).toContainText('4 battles to be created');
  await expectNoBarriers(page);
  await button(dialog, 'Apply').click();
  await next.click();

  // The teacher leaves the page before the service has answered, and saving fails at first.
  let answer = () => {};
  const left = new Promise<void>((resolve) => (answer = resolve));
  const fail = (route: Route) => left.then(() => route.fulfill({ status: 503 }));
  await page.route('**/recurringCompetitions/101', fail, { times: 1 });
  await button(page, 'Create Battle').click();
  await button(page, 'Exit').click();
  await button(page, 'Coming up').click();
  await expect(panelOf(page, 'Spring Encore')).toBeVisible();
  answer();
  await expect(dialog).toContainText('Your Battle “Weekly Wonders” was not created.');
  await button(dialog, 'Try again').click();
  await expect(page.getByText('Battles created')).toBeVisible();
  await expect(panelOf(page, 'Weekly Wonders').nth(1)).toBeVisible();
});

test('a teacher takes up a draft after a reload and a refusal, and discards it', async ({ page }) => {
  const next = button(page, 'Next');
  await goToDates(page, 'Half Done');
  await pickDay(page, 3);
  await next.click();
  await expect(page.getByRole('spinbutton', { name: 'Minutes' })).toHaveValue('30');
  await expectNoBarriers(page);
  await page.route('**/recurringCompetitions/101', (route) =>
    route.fulfill({ status: 400, json: { message: 'Too many.' } }),
  );
  await button(page, 'Create Battle').click();
  await expect(page.getByText('Error: Too many.')).toBeVisible();

  await page.reload();
  await expect(page.getByRole('dialog')).toContainText('Half Done');
  await expectNoBarriers(page, /400/);
  await button(page, 'Yes, continue editing').click();
  await page.getByRole('tab', { name: 'Groups' }).click();
  await expect(side(page, 'Kites Maths')).toBeChecked();

  await button(page, 'Exit').click();
  await button(page, 'Yes, discard Battle').click();
  await button(page, 'New Battle').click();
  await expect(page.getByLabel('Battle’s Name')).toHaveValue('');
});

test('a started battle stays of its kind, and leaving it spares the draft of another', async ({ page, stage }) => {
  const token = await signInForBattles(page, stage.service);
  // The pupils against the teachers, by the numbers that the service knows.
  const settings = { battleType: 7 };
  const groups = [{ roleId: 3 }, { roleId: 2 }];
  const battle = { name: 'Under Way', startTs: Date.now() - minute, settings, groups };
  const id = await makeBattle(page, stage.service, token, battle);
  await goToDates(page, 'Half Done');

  await page.goto(`${builder}/${id}`);
  await expect(page.getByRole('combobox', { name: 'Teachers vs Students in...' })).toBeEnabled();
  await expect(button(page, 'Maths')).toBeDisabled();
  await button(page, 'Exit').click();
  await button(page, 'New Battle').click();
  await expect(page.getByRole('dialog')).toContainText('Half Done');
});

test('a group that was deleted can still be taken out of a battle', async ({ page, stage }) => {
  const token = await signInForBattles(page, stage.service);
  // Between groups made by hand, by the number that the service knows. Nothing has such ids.
  const settings = { battleType: 11 };
  const groups = ['Old Club', 'Older Club'].map((name, index) => ({ customGroupId: 9_000_000 + index, name }));
  const battle = { name: 'Clubs', startTs: Date.now() + hour, settings, groups };
  const id = await makeBattle(page, stage.service, token, battle);
  await page.goto(`${builder}/${id}`);
  await side(page, 'Old Club').click();
  await expect(page.getByText('A Battle needs at least two groups.')).toBeVisible();
});

test('a teacher changes the rules, sides and dates of a battle', async ({ page }) => {
  const dialog = page.getByRole('dialog');
  let panel = await openEditTab(page, 'Festival Week');
  await expectNoBarriers(page);
  await side(panel, '3F').click();
  await expect(panel.getByText('A Battle needs at least two groups.')).toBeVisible();
  await page.getByRole('heading', { level: 1 }).click();
  await expect(dialog).toContainText('You have unsaved changes to Festival Week');
  await button(dialog, 'Save Changes').click();
  await expect(dialog).toContainText('A Battle needs at least two groups.');
  await page.keyboard.press('Escape');

  await side(panel, '4R').click();
  await panel.getByRole('tab', { name: 'Resources' }).press('Enter');
  await expect(dialog).toContainText('You have unsaved changes to Festival Week');
  await button(dialog, 'Continue without saving').click();
  await panel.getByRole('spinbutton', { name: 'Minutes' }).fill('45');
  await button(panel, 'Save changes').click();
  await expect(page.getByText('Your changes have been saved')).toBeVisible();
  await expect(button(panel, 'Save changes')).toBeDisabled();

  await button(panel, 'Edit date and time').click();
  await pickDay(dialog, 14);
  await pickDay(dialog, 15);
  await dialog.getByRole('group', { name: 'End time' }).getByLabel('Hour').selectOption('21');
  await expectNoBarriers(page);
  // The teacher turns to another tab before the answer has come.
  const turn = (name: string) => panel.getByRole('tab', { name }).click();
  await page.route(/updateRecurringInstance/, (route) => turn('Resources').then(() => route.continue()));
  const saved = page.waitForResponse(/updateRecurringInstance/);
  await button(dialog, 'Save changes').click();
  await saved;
  await turn('Edit');
  await expect(panel.locator('qlv-competition-edit dd').last()).toContainText(', 21:');

  panel = await openEditTab(page, 'Festival Week');
  await expect(panel.getByRole('switch', { checked: true })).toHaveCount(2);
  await expect(side(panel, '4R')).toBeChecked();
  await expect(panel.getByRole('spinbutton', { name: 'Minutes' })).toHaveValue('45');
  await expect(panel.locator('qlv-competition-edit dd').last()).toContainText(', 21:');
});

test('a save keeps what a colleague has changed meanwhile', async ({ page, context }) => {
  const panel = await openEditTab(page, 'Festival Week');
  const colleague = await context.newPage();
  const theirs = await openEditTab(colleague, 'Festival Week');
  await side(theirs, '4R').click();
  await theirs.getByLabel('Hide leaderboards from students').check();
  await button(theirs, 'Save changes').click();
  await expect(colleague.getByText('Your changes have been saved')).toBeVisible();

  await panel.getByRole('spinbutton', { name: 'Minutes' }).fill('45');
  await button(panel, 'Save changes').click();
  await expect(page.getByText('Your changes have been saved')).toBeVisible();
  const saved = await openEditTab(colleague, 'Festival Week');
  await expect(saved.getByRole('spinbutton', { name: 'Minutes' })).toHaveValue('45');
  await expect(saved.getByLabel('Hide leaderboards from students')).toBeChecked();
  await expect(saved.getByRole('switch', { checked: true })).toHaveCount(3);
});

test('a teacher makes a series of a battle, changes all of it and stops it', async ({ page }) => {
  const dialog = page.getByRole('dialog');
  const panels = panelOf(page, 'Spring Encore');
  let panel = await openEditTab(page, 'Spring Encore');
  await panel.getByLabel('Recur:').click();
  await button(dialog, 'Weekly').click();
  await dialog.locator('.mat-calendar-body-cell:not([aria-disabled=true])').first().click();
  await expect(dialog).toContainText('1 battle to be created');
  await button(dialog, 'Create Battles').click();
  await expect(panels).toHaveCount(2);

  panel = await openEditTab(page, 'Spring Encore');
  await panel.getByLabel('Hide leaderboards from students').check();
  await button(panel, 'Save changes').click();
  await dialog.getByLabel('This battle & ALL recurring battles').check();
  await expectNoBarriers(page);
  await button(dialog, 'Apply').click();
  await expect(page.getByText('Your changes have been saved')).toBeVisible();
  await button(panels.last(), 'Expand panel').click();
  await expect(panels.last().getByLabel('Hide leaderboards from students')).toBeChecked();

  panel = await openEditTab(page, 'Spring Encore');
  await panel.getByLabel('Recur:').click();
  await button(dialog, 'Cancel').click();
  await expect(panel.getByLabel('Recur:')).toBeChecked();
  // What was changed beside the series stays.
  await panel.getByLabel('Daily minutes limit:').check();
  await panel.getByLabel('Recur:').click();
  await dialog.getByLabel('Battles following this Battle').check();
  await expect(dialog).toContainText('1 Battle will be deleted');
  await expectNoBarriers(page);
  await button(dialog, 'Yes, delete').click();
  await expect(panels).toHaveCount(1);
  await expect(panel.getByLabel('Recur:')).not.toBeChecked();
  await expect(panel.getByLabel('Daily minutes limit:')).toBeChecked();
});
