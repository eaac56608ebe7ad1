import { allowNoPlay, expect, expectNoBarriers, keepNothing, signIn, signInLearner, signInPupil, test } from './stage';

const teacherHome = '/school/teacher/qlvo/dashboard';

test('a teacher comes home, finds a link by its address, and leaves', async ({ page, stage }) => {
  await signIn(page, stage.service, 'teacher@larkhill.example', 'Teacher1');
  await page.goto('/');
  await expect(page).toHaveURL(teacherHome);
  await expect(page.getByRole('heading', { name: 'Welcome' })).toBeVisible();
  await expectNoBarriers(page);

  await page.goto(`${teacherHome}?note=1`);
  await expect(page.getByRole('heading', { name: 'Welcome' })).toBeVisible();
  await expect(page).toHaveURL(`${teacherHome}?note=1`);

  for (const key of ['Escape', 'Shift+Tab']) {
    await page.getByRole('button', { name: 'User menu' }).press('Enter');
    await expect(page.getByRole('dialog', { name: 'User menu' })).toBeFocused();
    await page.keyboard.press(key);
    await expect(page.getByRole('button', { name: 'User menu' })).toBeFocused();
  }
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Logout' }).click();
  await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
  await page.goto(teacherHome);
  await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
});

test('a link opened by a visitor is there after signing in, after a reload and on the way back', async ({ page }) => {
  const link = '/school/teacher/game/home?from=mail';
  await page.goto(link);
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByRole('link', { name: 'School' }).click();
  await page.getByRole('link', { name: 'Teacher' }).click();
  await page.getByLabel(/email/i).first().fill('teacher@larkhill.example');
  await page.getByLabel('Password', { exact: true }).fill('Teacher1');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(link);
  await page.reload();
  await expect(page).toHaveURL(link);
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(page).toHaveURL(teacherHome);
  await page.goBack();
  await expect(page).toHaveURL(link);
});

test('a browser that keeps nothing still opens the client, and says so', async ({ page }) => {
  await page.addInitScript(keepNothing);
  await page.goto('/');
  await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
  await expect(page.getByText('Storage unavailable')).toBeVisible();
});

test('a client whose pages can not be fetched offers to start again', async ({ page, stage }) => {
  await signInLearner(page, stage.service);
  await page.route(/\/chunk-.*\.js$/, (route) => route.abort());
  await page.goto('/');
  await expect(page.getByRole('alert')).toContainText('Quilvo could not start');
  await page.unroute(/\/chunk-.*\.js$/);
  await page.getByRole('button', { name: 'Reload' }).click();
  await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible();
});

test('a pupil is told that a page can not be had, and gets it later, though a newer release has replaced its code', async ({
  page,
}) => {
  await signInPupil(page);
  const bands = page.locator('a[href$="/student/band"]').first();
  await page.route(/\/chunk-|\/student\/band/, (route) => route.abort());
  await bands.click();
  await expect(page.getByRole('dialog')).toContainText('This could not be loaded.');
  await page.keyboard.press('Escape');
  await page.unrouteAll();

  let isReleased = false;
  await page.route(/\/chunk-/, (route) => (isReleased ? route.continue() : route.fulfill({ status: 404 })));
  page.on('request', (request) => (isReleased ||= request.isNavigationRequest()));
  await bands.click();
  await expect(page.getByRole('heading', { name: 'Robins Maths' })).toBeVisible();
});

test('a visitor reads the privacy notice, by keyboard', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Privacy Notice' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'WHO ARE WE?' })).toBeVisible();
  await page.getByRole('button', { name: 'ADULT VERSION' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'YOUR RIGHTS' })).toBeAttached();
  await expectNoBarriers(page);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 360, height: 740 }, userAgent: 'Mozilla/5.0 (Linux; Android 14) Mobile' });

  test('a pupil whose time is up is told why, and signs out', async ({ page, stage }) => {
    await allowNoPlay(page, stage.service);
    await page.context().clearCookies();
    await signInPupil(page);
    await page.goto('/game/play/studio');
    await expect(page.getByRole('dialog')).toContainText('It’s time to take a break.');
    await expect(page).toHaveURL('/school/student/game/home');
    await expectNoBarriers(page);
    await page.keyboard.press('Escape');

    await page.getByRole('link', { name: 'Me', exact: true }).click();
    await page.getByRole('button', { name: 'Logout' }).click();
    await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
  });
});
