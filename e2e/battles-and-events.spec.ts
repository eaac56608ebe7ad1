import { makeBattle } from './battles';
import { download } from './pressing';
import { expect, expectNoBarriers, minute, signIn, signInLearner, test } from './stage';

test('from the hub’s tile to a battle’s results, and back', async ({ page, stage }) => {
  await signInLearner(page, stage.service);
  await page.goto('/school/student/game/home');
  const tile = page.locator('qlv-play2-tournament-battle-tile').filter({ hasText: 'Lightning Round' }).first();
  await tile.locator('a').press('Enter');

  const panel = page.getByRole('group', { name: 'Lightning Round' });
  await expect(panel.getByRole('button', { name: 'Collapse panel' })).toBeVisible();
  await panel.getByRole('tab', { name: 'Group Results' }).click();
  await expect(panel.getByRole('listitem')).toHaveCount(3);
  await expectNoBarriers(page);

  await panel.getByRole('tab', { name: 'Player Results' }).click();
  // Pupils read each other's vorlnames, not their real names. Wren has chosen to be hidden.
  await expect(panel.getByRole('listitem').filter({ hasText: 'Student is Hidden' })).toHaveCount(1);
  await expect(panel).not.toContainText(/Otto|Wren/);
  await expect(panel.getByRole('button', { name: 'Real Names' })).toBeHidden();
  await expectNoBarriers(page);

  await page.getByRole('button', { name: 'Completed' }).click();
  await expect(page.getByRole('heading', { name: 'Homework Heroes' })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible();
});

test('no link opens a battle whose results the teacher has hidden', async ({ page, stage }) => {
  const token = await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  const startTs = Date.now() - minute;
  const id = await makeBattle(page, stage.service, token, { name: 'Secret Gig', startTs, hideResults: true });
  const inPlay = 1;

  await signInLearner(page, stage.service);
  await page.goto(`/school/student/tournaments/battles?filter=${inPlay}&open=${id}&openStartTs=${startTs}`);
  const panel = page.getByRole('group', { name: 'Secret Gig' });
  await panel.getByText('Results are hidden by teacher').click();
  await expect(panel.getByRole('tab').or(panel.getByRole('button'))).toHaveCount(0);
  await expect(panel).not.toContainText('Your Score');
});

test('a pupil opens a national event’s results from its card', async ({ page, stage }) => {
  await signInLearner(page, stage.service);
  await page.goto('/school/student/game/home');
  await page.getByRole('link', { name: 'Battles', exact: true }).click();
  await page.getByRole('tab', { name: 'Rad ad ida Vezaz' }).click();
  const card = page.getByRole('article').filter({ hasText: 'Chart position', hasNotText: 'Neighbours’ Cup' });
  await expect(card).toBeVisible();
  await expectNoBarriers(page);

  await card.getByRole('button').click();
  const dialog = page.getByRole('dialog', { name: 'Rad ad ida Vezaz' });
  await expect(dialog).toContainText('classes taking part');
  await dialog.getByRole('button', { name: 'Student score' }).click();
  await dialog.getByRole('switch', { name: 'Only my school' }).click();
  await expect(dialog.getByRole('listitem').filter({ hasText: 'Student is Hidden' })).toHaveCount(1);
  await expect(dialog).not.toContainText(/Otto|Wren/);
  await expectNoBarriers(page);

  await page.keyboard.press('Escape');
  await page.goBack();
  await expect(page.getByRole('tab', { name: 'Battles' })).toHaveAttribute('aria-selected', 'true');
});

test('a tournament’s tile leads to its page, and Back to the hub', async ({ page, stage }) => {
  await signInLearner(page, stage.service);
  await page.goto('/school/student/game/home');
  for (const name of ['Fenshire Festival of Tables', 'Rad ad ida Vezaz']) {
    const tile = page.locator('qlv-play2-tournament-viru-tile').filter({ hasText: name }).first();
    // The click is sent by hand, since the tile may stand outside the slider's window.
    await tile.locator('a').dispatchEvent('click');
    await expect(page).toHaveURL(/tournaments\/topofthevorls\/\d+/);
    await expect(page.getByRole('heading', { name, level: 1 })).toBeVisible();
    await page.goBack();
    await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible();
  }
});

test('a teacher downloads an event’s classes, each with its own total', async ({ page, stage }) => {
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto('/school/teacher/viru?tab=completed');
  await page.getByRole('article').filter({ hasText: 'Nines at Noon' }).getByRole('button').click();
  const csv = await download(page.getByRole('button', { name: 'Download CSV' }));
  expect(csv.name).toBe('Competition Results Nines at Noon.csv');
  expect(csv.bytes.toString()).toMatch(/\n\d+,Robins Maths,Larkhill Primary School,\d+,\d+/);
});

test('a visitor reads a tournament’s public results and finds a school', async ({ page }) => {
  await page.goto('/t/fenshire');
  await expect(page).toHaveURL(/\/public\/t\/p\/fenshire$/);
  await expect(page.getByText(/Out of \d+ schools taking part/)).toBeVisible();
  await expectNoBarriers(page);

  await page.getByRole('button', { name: 'Class Total Correct' }).click();
  await page.getByRole('combobox').fill('Larkhill');
  await page.getByRole('option', { name: /Larkhill Primary School/ }).click();
  await page.getByRole('switch', { name: 'Only my school' }).click();
  await expect(page.getByRole('listitem')).toHaveText([/Larkhill/, /Larkhill/, /Larkhill/]);

  // This event hides the schools from each other.
  await page.goto('/t/quavers');
  await expect(page.getByText('Find your school to see its results.')).toBeVisible();
  await expect(page.getByRole('listitem')).toHaveCount(0);

  await page.goto('/t/no-such-event');
  await expect(page.getByRole('heading', { name: 'This tournament was not found.' })).toBeVisible();
});
