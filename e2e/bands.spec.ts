import { expect, expectNoBarriers, failNext, signIn, signInLearner, test } from './stage';

test('a pupil sees the class’s gallery and ranking, and a hidden classmate in neither', async ({ page, stage }) => {
  await page.setViewportSize({ width: 1280, height: 2200 });
  const reply = await page.request.post(`${stage.service}/user/auth3/un/pw/school/101?includeSummary=true`, {
    data: { username: 'wren.shade', password: 'Guitar12' },
  });
  const secret = new RegExp(`Wren|${(await reply.json()).user.qlvo.vorlname}`);

  await signInLearner(page, stage.service);
  await page.goto('/school/student/game/home');
  await page.getByRole('link', { name: 'Bands', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Robins Maths' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Student is Hidden', exact: true })).toBeVisible();
  await expect(page.getByRole('main')).not.toContainText(secret);
  await expectNoBarriers(page);

  await page.getByRole('tab', { name: 'Leaderboard' }).click();
  const rows = page.getByRole('row');
  for (const view of ['Current Balance', 'Total Earnings', 'Speed']) {
    await page.getByRole('group', { name: 'Rank by' }).getByRole('button', { name: view }).click();
    await expect(page.getByRole('table', { name: view })).toBeVisible();
    // "T1" is a first place that several share.
    await expect(rows.nth(1).locator('b')).toHaveText(/^T?1$/);
    await expect(rows.filter({ hasText: 'Student is Hidden' })).toHaveCount(1);
    await expect(page.getByRole('main')).not.toContainText(secret);
  }
  // A classmate who has no player name yet is left out.
  await expect(page.getByRole('cell', { name: '-', exact: true })).toHaveCount(0);
  await expectNoBarriers(page);

  await page.getByRole('link', { name: '4R' }).click();
  await expect(page.getByRole('heading', { name: '4R' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Student is Hidden', exact: true })).toBeVisible();
});

test('a hidden pupil is told so on the own card, and finds the way to the setting', async ({ page, stage }) => {
  await signInLearner(page, stage.service, 'wren.shade');
  await page.goto('/school/student/account/bands');
  await expect(page.getByRole('heading', { name: '(Me) Student is Hidden' })).toBeVisible();
  await page.getByRole('link', { name: /You've chosen to hide yourself/ }).click();
  await expect(page).toHaveURL(/school\/student\/account\/details\?t=settings/);
});

test('a tutor reads the learners’ effort, also after a load that failed', async ({ page, stage }) => {
  await signIn(page, stage.service, 'tutor@quickstep.example', 'Tutor123');
  await failNext(stage.service, 'studentBandStats');
  await page.goto('/tutor/tutor/band');
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('tab', { name: 'Leaderboard' }).click();
  await page.getByRole('button', { name: 'Effort all time' }).click();
  await expect(page.getByRole('columnheader', { name: 'Correct answers' })).toHaveAttribute('aria-sort', 'descending');
  await expect(page.getByRole('cell', { name: /^(\d+m )?\d+s$/ })).toHaveCount(3);
});

test('a teacher has the chart although the class cannot be loaded', async ({ page, stage }) => {
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await failNext(stage.service, 'studentBandStats');
  await page.goto('/school/teacher/account/bands');
  await expect(page.getByRole('tab')).toHaveText(['Charts']);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('tab')).toHaveText(['Charts', 'Gallery']);
});

test('a child without a class still has the family’s gallery and chart', async ({ page, stage }) => {
  await signInLearner(page, stage.service, 'pip.osterley', 201);
  await page.goto('/family/child/band');
  await expect(page.getByRole('listitem').getByRole('heading')).toHaveText([/Clara/, /Juno/, /Pip/]);
  await page.getByRole('tab', { name: 'Leaderboard' }).click();
  await expect(page.getByRole('table', { name: 'Charts' }).getByRole('row')).toHaveCount(1 + 3);
});
