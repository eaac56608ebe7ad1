import { expect, expectNoBarriers, failNext, signIn, test } from './stage';

const overview = '/school/teacher/manage/subscriptions/overview';

test('the retrial link in the mailbox replaces the session and starts a trial', async ({ page, stage }) => {
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto(`${stage.service}/mailbox`);
  const { pathname } = new URL((await page.getByRole('link', { name: 'Start the trial' }).getAttribute('href'))!);
  await page.goto(`${pathname}?r=${encodeURIComponent(overview.slice(1))}`);
  await expect(page.getByRole('heading', { name: 'Subscriptions - Lapsley' })).toBeVisible({ timeout: 30_000 });
  await expect(page.getByRole('region', { name: 'Quilvo' })).toContainText(/Current\s*Trial/);
  await page.goBack();
  expect(page.url()).not.toContain('retrial');

  await page.goto(pathname);
  await expect(page.getByText('Your free trial has started.')).toBeVisible({ timeout: 30_000 });
});

test('who is let in without the trial is told so', async ({ page, stage }) => {
  await failNext(stage.service, 'buy3');
  // The link ends with the product of the trial: 1 is Quilvo.
  await page.goto('/subscription/retrial/lapsley-retrial/s/1');
  await expect(page.getByText('your trial could not be started')).toBeVisible({ timeout: 30_000 });
  await expect(page).toHaveURL(/\/school\/teacher\//);
});

test('a token link signs in, and a link that is no good says so', async ({ page, stage }) => {
  const token = await signIn(page, stage.service, 'manager@midway.example', 'Manager1');
  await page.goto('/register/school/retrial/used/s/1');
  await expect(page.getByRole('heading', { name: 'This link has now expired' })).toBeVisible();
  expect(page.url()).not.toContain('used');
  await expectNoBarriers(page, /401/);
  await page.goto('/subscription/jwt/forged');
  await expect(page.getByRole('heading', { name: 'Something went wrong' })).toBeVisible();

  await page.goto(`/school/teacher/manage/subscriptions/jwt/${token}`);
  await expect(page).toHaveURL('/school/teacher/qlvo/dashboard');
});

test('a link, or the answer of an outside sign-in, is still good when the service was not reached', async ({
  page,
  stage,
}) => {
  const tryAgain = page.getByRole('button', { name: 'Try again' });
  await failNext(stage.service, 'token/refresh');
  await page.goto('/subscription/retrial/lapsley-retrial/s/1');
  await expect(tryAgain).toBeVisible({ timeout: 30_000 });
  await expectNoBarriers(page, /503/);
  await tryAgain.click();
  await expect(page).toHaveURL(/\/school\/teacher\//, { timeout: 30_000 });

  await page.context().clearCookies();
  await page.goto('/auth/school');
  await page.getByRole('button', { name: 'MyLogin' }).click();
  await failNext(stage.service, 'token/myLogin');
  await page.getByRole('link', { name: 'Hazel Bright' }).click();
  await tryAgain.click();
  await expect(page).toHaveURL(/\/school\/teacher\//);
});

test('after a logout, nobody is signed in again on the way back', async ({ page, stage }) => {
  const token = await signIn(page, stage.service, 'manager@midway.example', 'Manager1');
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto(`/subscription/jwt/${token}`);
  await expect(page).toHaveURL('/school/teacher/qlvo/dashboard');
  await page.getByRole('button', { name: 'User menu' }).press('Enter');
  await page.getByRole('button', { name: 'Logout' }).click();
  const forVisitors = page.getByRole('link', { name: /^(Log In|School)$/ });
  do {
    await expect(forVisitors).toBeVisible();
    await page.goBack();
  } while (page.url() !== 'about:blank');
});

test('another site hands its user over, to the page that it names; a school-data code signs in too', async ({
  page,
  context,
  stage,
}) => {
  const token = await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  // "+++" stands for each slash.
  await page.goto(`/auth/jwt/${token}/page/school+++teacher+++qlvo+++resources+++downloads`);
  await expect(page).toHaveURL('/school/teacher/qlvo/resources/downloads');
  await expect(page.getByRole('heading').first()).toBeVisible();

  await context.clearCookies();
  await page.goto('/auth/school');
  await page.getByRole('button', { name: 'MyLogin' }).click();
  const answer = await page.getByRole('link', { name: 'Hazel Bright' }).getAttribute('href');
  await page.goto(`/auth/oauth?code=${new URL(answer!).searchParams.get('code')}`);
  await expect(page).toHaveURL(/\/school\/teacher\//);
});
