import type { Page } from '@playwright/test';
import { runInPhoneApp } from './phone';
import { pass } from './playing';
import { button, download } from './pressing';
import { expect, expectNoBarriers, signInLearner, test } from './stage';

const balance = (page: Page) => page.locator('qlv-shop2-home-toolbar').getByRole('status');
const coinsOf = async (page: Page) => Number((await balance(page).innerText()).replace(/\D/g, ''));
const toolbarPicture = (page: Page) =>
  page.locator('header qlv-avatar canvas.complete').evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());

const hat = { id: 125, name: 'Frog hat', coins: 550 };

async function pickHat(page: Page): Promise<void> {
  await button(page, 'Category: Accessories').click();
  await button(page, `${hat.name}, ${hat.coins} coins`).press('Enter');
}

async function confirm(page: Page): Promise<void> {
  await button(page, 'Confirm Purchase').dblclick();
  await expect(page.getByText(`Your purchase of ${hat.name} was successful`)).toBeVisible();
}

test('a pupil buys a hat once, wears it, saves the picture and meets the avatar in a live game', async ({
  page,
  stage,
}) => {
  const sent: string[] = [];
  page.on('request', (request) => sent.push(`${request.method()} ${request.url()} ${request.postData()}`));
  page.on('websocket', (socket) => socket.on('framesent', ({ payload }) => sent.push(String(payload))));
  await page.clock.install();
  await signInLearner(page, stage.service);
  await page.goto('/school/student/game/home');
  await page.getByRole('link', { name: 'Shop' }).click();
  await expect(page.getByRole('heading', { name: 'Store Stats' })).toBeVisible();
  await expect(button(page, 'Zoom in')).toBeEnabled();
  await expectNoBarriers(page);
  const [coins, bareheaded] = [await coinsOf(page), await toolbarPicture(page)];

  await pickHat(page);
  await expectNoBarriers(page);
  await confirm(page);
  expect(sent.filter((call) => /^POST .*shop\/buy/.test(call))).toHaveLength(1);
  expect(await coinsOf(page)).toBe(coins - hat.coins);
  await expect(button(page, hat.name)).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(button(page, hat.name)).toHaveAttribute('aria-pressed', 'true');
  await expect(button(page, hat.name).locator('img')).toHaveAttribute('src', /^blob:/);
  expect(page.workers()).toHaveLength(1);
  await expect.poll(() => toolbarPicture(page)).not.toBe(bareheaded);
  await expectNoBarriers(page);

  await button(page, 'Download your avatar').click();
  const { name, bytes: png } = await download(button(page, 'Download'));
  expect(name).toBe('Crystal Meteor.png');
  // A PNG file has the width of its picture here.
  expect([png.readUInt32BE(16), png.length > 10_000]).toEqual([300, true]);

  const withHat = await toolbarPicture(page);
  await page.goto('/school/student/game/home/festival');
  await expect.poll(() => toolbarPicture(page)).toBe(withHat);
  await button(page, /Stage/).first().press('Enter');
  await pass(page, 1000, page.locator('qlv-festival'));
  const joining = new RegExp(`"join".*"i":"avatar_[\\d-]*-${hat.id}\\.png"`);
  await expect.poll(() => sent.some((message) => joining.test(message))).toBe(true);
});

test('a purchase counts although the shop cannot be loaded again, also without a worker', async ({ page, stage }) => {
  await page.setViewportSize({ width: 320, height: 640 });
  await page.addInitScript(() => Reflect.deleteProperty(window, 'OffscreenCanvas'));
  await signInLearner(page, stage.service);
  await page.goto('/school/student/shop?tab=collections');
  await page.getByRole('group', { name: 'Pet show' }).getByRole('button', { name: 'Equip' }).click();
  const coins = await coinsOf(page);

  await page.route('**/avatar/shop/info', (route) => route.abort());
  await pickHat(page);
  await confirm(page);
  await expect(button(page, hat.name).locator('img')).toHaveAttribute('src', /^blob:/);
  await expect(button(page, `${hat.name}, ${hat.coins} coins`)).toBeHidden();
  expect(await coinsOf(page)).toBe(coins - hat.coins);
  await page.unroute('**/avatar/shop/info');
  await button(page, 'Try again').click();
  await expect(button(page, 'Try again')).toBeHidden();
  expect(await coinsOf(page)).toBe(coins - hat.coins);

  await page.route('**/avatar/shop/info', async (route) =>
    route.fulfill({ json: { ...(await (await route.fetch()).json()), status: { isLocked: true } } }),
  );
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Shop Locked' })).toBeVisible();
  await expectNoBarriers(page, /ERR_FAILED/);
  await page.getByRole('link', { name: 'Shop' }).first().click();
  await expect(balance(page)).toBeVisible();
});

test('a purchase that nobody answers can be tried again', async ({ page, stage }) => {
  await page.clock.install();
  await signInLearner(page, stage.service);
  await page.goto('/school/student/shop');
  await pickHat(page);
  await page.route(/shop\/buy/, () => undefined);
  await button(page, 'Confirm Purchase').click();
  await expect(button(page, 'Confirm Purchase')).toBeDisabled();
  // After two minutes, a call without an answer fails.
  await page.clock.runFor(121_000);
  await page.unrouteAll();
  await confirm(page);
});

test('a long grid keeps every item in its place and within the keyboard’s reach', async ({ page, stage }) => {
  const ids = Array.from({ length: 300 }, (_, index) => 10_000 + index);
  await page.route('**/avatar/prop/all', async (route) => {
    const real = await (await route.fetch()).json();
    const added = ids.map((id) => ({ ...real[0], id, name: `Cap ${id}`, subCategory: 'Hats' }));
    await route.fulfill({ json: [...real, ...added] });
  });
  await page.route('**/avatar/shop/info', async (route) =>
    route.fulfill({ json: { ...(await (await route.fetch()).json()), propIds: ids } }),
  );
  await signInLearner(page, stage.service);
  await page.goto('/school/student/shop');
  await button(page, 'Category: Accessories').click();
  const cap = (index: number) => button(page, new RegExp(`^Cap ${ids[index]},`));
  await cap(0).focus();
  const { x } = (await cap(0).boundingBox())!;
  for (let index = 1; index <= 72; index++) {
    await cap(index).waitFor();
    await page.keyboard.press('Tab');
  }
  await expect(cap(72)).toBeFocused();
  // Only the rows in and near the window are drawn.
  await expect(cap(0)).toHaveCount(0);

  await page.keyboard.press('End');
  await expect(cap(299)).toBeInViewport();
  // The last row begins with this one.
  expect((await cap(294).boundingBox())!.x).toBe(x);
  await page.keyboard.press('Home');
  await expect(cap(0)).toBeVisible();
});

test.describe(() => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Chrome/130.0 Mobile', viewport: { width: 390, height: 800 } });

  test('the Android app asks for the storage and puts the avatar into the gallery', async ({ page, stage }) => {
    const calls: unknown[] = [];
    await runInPhoneApp(page, {
      AndroidPermissions: {
        checkPermission: () => ({ hasPermission: false }),
        requestPermission: () => calls.push('asked'),
      },
      Gallery: { save: ({ prefix, data }: { prefix: string; data: string }) => calls.push([prefix, data.slice(0, 5)]) },
    });
    await signInLearner(page, stage.service);
    await page.goto('/school/student/shop');
    await button(page, 'Download your avatar').click();
    await button(page, 'Download').click();
    await expect(page.getByText('Your avatar has been downloaded.')).toBeVisible();
    // The file has the pupil's vorlname, and begins as PNG files do in Base64.
    expect(calls).toEqual(['asked', ['Crystal Meteor', 'iVBOR']]);
  });
});

test('during the charity campaign the toolbar shows how much was raised', async ({ page, stage }) => {
  await page.clock.setSystemTime(new Date('2021-03-15T10:00'));
  await signInLearner(page, stage.service);
  await page.goto('/school/student/shop');
  await button(page, 'Red Nose').click();
  await expect(page.getByRole('dialog').getByRole('listitem')).toHaveText([
    '£5000',
    '£4000',
    '£3000',
    '£2000',
    '£1000',
    '£0',
  ]);
  await expectNoBarriers(page);
  await page.getByText('Current Total = £3,124.50').click();
  await expect(page.getByRole('dialog')).toBeHidden();
});
