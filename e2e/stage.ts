import { test as base, expect, type Locator, type Page } from '@playwright/test';
import { barriersOf, unknownCalls } from './barriers.ts';
import { type Host, startHost } from './host.ts';

/** Sets the key without which the production build keeps its errors from the console. */
function keepConsole(): void {
  try {
    localStorage.setItem('qlvo_debugger', '1');
  } catch {
    // a page without storage
  }
}

/** Nobody answers a dialog before having read it: in its first moment it takes no Enter. */
async function beforeKey(page: Page, key: string): Promise<void> {
  if (key === 'Enter')
    await page
      .locator('.settling')
      .waitFor({ state: 'detached', timeout: 3000 })
      .catch(() => {});
}

/** Has keys wait for dialogs, as clicks do by themselves. */
function pressAsPeopleDo(page: Page): void {
  const { keyboard } = page;
  const press = keyboard.press.bind(keyboard);
  keyboard.press = async (key, options) => {
    await beforeKey(page, key);
    await press(key, options);
  };
  const locators = Object.getPrototypeOf(page.locator('html')) as Locator & { waits?: true };
  if (locators.waits) return;
  const pressIn = locators.press;
  Object.assign(locators, {
    waits: true,
    async press(this: Locator, ...[key, options]: Parameters<Locator['press']>) {
      await beforeKey(this.page(), key);
      await pressIn.call(this, key, options);
    },
  });
}

/** Each worker has a client and a local service of its own, and each journey starts from the seed. */
export const test = base.extend<{ seeded: void }, { stage: Host }>({
  stage: [
    async ({}, use, { parallelIndex }) => {
      const port = Number(process.env['JOURNEYS_PORT'] ?? 4400) + 2 * parallelIndex;
      const host = await startHost(port);
      await use(host);
      host.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ stage }, use) => use(stage.address),
  page: async ({ page }, use) => {
    pressAsPeopleDo(page);
    await use(page);
  },
  seeded: [
    async ({ stage, context }, use) => {
      await fetch(`${stage.service}/control/reset`, { method: 'POST' });
      await context.addInitScript(keepConsole);
      await use();
      expect(await unknownCalls(stage.service)).toEqual([]);
    },
    { auto: true },
  ],
});

async function takeSession(page: Page, address: string, credentials: object): Promise<string> {
  const reply = await page.request.post(address, { data: credentials });
  const { jwt } = (await reply.json()) as { jwt: string };
  await page.context().addCookies([{ name: 'jwt', value: jwt, domain: 'localhost', path: '/' }]);
  return jwt;
}

/**
 * Signs an adult in without the form.
 * @returns the token of the session, for calls that the journey makes by itself
 */
export function signIn(page: Page, service: string, email: string, password: string): Promise<string> {
  return takeSession(page, `${service}/user/auth3/email`, { email, password });
}

/** Signs in a pupil (organisation 101), a family's child (201) or a tutee (301) without the form. */
export function signInLearner(page: Page, service: string, username = 'mila.tarn', orgId = 101): Promise<string> {
  return takeSession(page, `${service}/user/auth3/un/pw/school/${orgId}`, { username, password: 'Guitar12' });
}

/** Signs in a pupil of the demo school at the form. Such a session belongs to this browser alone. */
export async function signInPupil(page: Page, username = 'mila.tarn'): Promise<void> {
  await page.goto('/auth/school/student/101/password');
  await page.getByLabel('Username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill('Guitar12');
  await page.keyboard.press('Enter');
  // The hub loads the most when it is first opened, and may take long.
  await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible({ timeout: 30_000 });
}

/** @param expected errors in the console that the journey has brought about on purpose */
export async function expectNoBarriers(page: Page, expected?: RegExp): Promise<void> {
  expect((await barriersOf(page)).filter((barrier) => !expected?.test(barrier))).toEqual([]);
}

export { expect };
