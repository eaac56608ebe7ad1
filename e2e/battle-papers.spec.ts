import type { Page } from '@playwright/test';
import { strFromU8, unzipSync } from 'fflate';
import { panelOf, signInForBattles, tournamentsPage } from './battles.ts';
import { button, download, pageCount } from './pressing.ts';
import { expect, expectNoBarriers, test } from './stage.ts';

const save = (page: Page, name: string) => download(button(page, name));

async function openBattle(page: Page, status: string, name: string, site = ''): Promise<void> {
  await page.goto(site + tournamentsPage);
  await button(page, status).click({ timeout: 30_000 });
  await button(panelOf(page, name), 'Expand panel').click();
}

/** Without full screen, the window can be resized, as `expectNoBarriers` does it. */
const offerFullScreen = (page: Page, offered: boolean) =>
  page.evaluate(
    (value) => void Object.defineProperty(document, 'fullscreenEnabled', { value, configurable: true }),
    offered,
  );

test.beforeEach(({ page, stage }) => signInForBattles(page, stage.service));

test('a teacher prints the certificates of a battle', async ({ page }) => {
  await openBattle(page, 'Completed', 'Photo Finish');
  const blank = await save(page, 'Get blank certificate');
  expect([blank.name, pageCount(blank.bytes)]).toEqual(['Vivovo vo vuz Udore Generic Certificates.pdf', 2]);
  await expectNoBarriers(page);

  // They are for the three best players, the two classes, and the three best of each class.
  await button(page, 'Download all certificates').click();
  await page.route('**/certificates/ruza/*', (route) => route.fulfill({ status: 503 }), { times: 1 });
  await button(page, 'Download 11 certificates').click();
  await expect(page.locator('qlv-alert')).toContainText('There was an error downloading the certificate.');
  await page.locator('qlv-alert').getByRole('button').last().click();
  const all = await save(page, 'Download 11 certificates');
  expect([all.name, pageCount(all.bytes)]).toEqual(['Vivovo vo vuz Udore Certificates.pdf', 11]);
  await page.keyboard.press('Escape');

  await page.getByRole('tab', { name: 'Group Results' }).click();
  await button(page, 'Certificates').click();
  await page.getByRole('radio', { name: 'Reduced colour' }).check();
  await page.getByRole('radio', { name: 'Separate PDFs' }).check();
  await expectNoBarriers(page);
  const zip = await save(page, 'Download 2 certificates');
  expect(Object.keys(unzipSync(zip.bytes)).sort()).toEqual(['3F bw.pdf', '5K bw.pdf']);
});

test('the second edition prints and shows its own name', async ({ page, stage }) => {
  const named = new Set<string>();
  page.on('response', (reply) => {
    const [, own] = reply.url().split('/assets/mrw/');
    if (own && reply.ok()) named.add(own);
  });
  const [session] = await page.context().cookies();
  await page.context().addCookies([{ ...session, domain: 'merrowin.localhost' }]);
  await openBattle(page, 'Completed', 'Photo Finish', stage.address.replace('localhost', 'merrowin.localhost'));
  await save(page, 'Get blank certificate');
  await button(page, 'Launch Presentation').click();
  await save(page, 'Microsoft PowerPoint');
  expect([...named].sort()).toEqual([
    'images/competition-awards-1.png',
    'images/ruza/awards1.jpg',
    'logo/print-name-on-white.png',
    'logo/print-name.png',
  ]);
});

test('a teacher runs the ceremony, after a failure too, and takes it as a deck', async ({ page }) => {
  await openBattle(page, 'Completed', 'Photo Finish');
  await page.route(/recurringScores\/groups/, (route) => route.fulfill({ status: 503 }), { times: 1 });
  await offerFullScreen(page, false);
  await button(page, 'Launch Presentation').click();
  await button(page, 'Online Presentation').click();
  const screen = page.getByRole('dialog', { name: 'Awards' });
  await expect(screen).toBeVisible();
  // This press comes too early, and must not end the ceremony.
  await page.keyboard.press('Space');
  await button(screen, 'Try again').click();
  await expect(button(screen, 'Next slide')).toBeFocused();
  for (let slide = 0; slide < 3; slide++) await page.keyboard.press('Space');
  // The two classes have the same score, and so have the two best players: nobody is second.
  await expect(screen).toContainText(/Photo Finish\s*1st place:\s*(3F & 5K|5K & 3F)/);
  for (let slide = 0; slide < 2; slide++) await page.keyboard.press('Space');
  await expect(screen.getByText(/place:/)).toHaveText(['3rd place:']);
  await expectNoBarriers(page);
  await button(screen, 'End Presentation').click();

  await expect(button(page, 'Launch Presentation')).toBeFocused();
  await page.keyboard.press('Enter');
  const deck = await save(page, 'Microsoft PowerPoint');
  expect(deck.name).toBe('Photo Finish.pptx');
  expect(strFromU8(unzipSync(deck.bytes)['ppt/slides/slide3.xml']!).match(/<p:pic>/g)).toHaveLength(3);
});

test('a teacher announces a battle with poster, social pack, deck and slides', async ({ page }) => {
  await openBattle(page, 'Coming up', 'Festival Week');
  await page.getByRole('tab', { name: 'Resources' }).click();
  const pack = await save(page, 'Social pack');
  expect(Object.values(unzipSync(pack.bytes)).map(pageCount)).toEqual([1, 1, 1]);
  await expectNoBarriers(page);
  await button(page, 'Poster').click();
  expect((await save(page, 'Download')).name).toBe('Vivovo vo vuz Udore Poster.pdf');

  await button(page, 'Introduction presentation').click();
  const deck = await save(page, 'Microsoft PowerPoint');
  expect(deck.name).toBe('Festival Week Introduction.pptx');
  expect(strFromU8(unzipSync(deck.bytes)['ppt/slides/slide2.xml']!)).toContain('DAILY MINUTE LIMIT: 30');

  await offerFullScreen(page, false);
  await button(page, 'Introduction presentation').click();
  await button(page, 'Online Presentation').click();
  const screen = page.getByRole('dialog', { name: 'Introduction presentation' });
  await button(screen, 'Next slide').click();
  await expect(screen).toContainText('Daily minute limit: 30');
  await expectNoBarriers(page);
  await button(screen, 'Previous slide').click();
  const [video] = await Promise.all([page.context().waitForEvent('page'), screen.getByRole('link').click()]);
  await expect(video).toHaveURL(/battle-video/);
  await expect(screen).toBeHidden();
  await video.close();

  await offerFullScreen(page, true);
  await button(page, 'Introduction presentation').click();
  await button(page, 'Online Presentation').click();
  await expect(screen.locator(':fullscreen')).toContainText('Watch the video');
  await page.evaluate(() => document.exitFullscreen());
  await expect(button(page, 'Introduction presentation')).toBeFocused();
});
