import { test as base, expect, type Locator, type Page } from '@playwright/test';
import type { Fault } from '../local-service/http/faults.ts';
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

/**
 * Signs in a learner without the form: a pupil of the demo school (organisation 101) or of the one that takes the check
 * (141), a family's child (201) or a tutee (301).
 */
export function signInLearner(page: Page, service: string, username = 'mila.tarn', orgId = 101): Promise<string> {
  return takeSession(page, `${service}/user/auth3/un/pw/school/${orgId}`, { username, password: 'Guitar12' });
}

/**
 * Signs in a pupil of the demo school at the form. The service ties such a session to this browser; one that
 * `signInLearner` opens belongs to the first browser that uses it.
 */
export async function signInPupil(page: Page, username = 'mila.tarn'): Promise<void> {
  await page.goto('/auth/school/student/101/password');
  await page.getByLabel('Username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill('Guitar12');
  await page.keyboard.press('Enter');
  // The hub loads the most when it is first opened, and may take long.
  await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible({ timeout: 30_000 });
}

/**
 * Picks the first of the names that a new user is offered, and gives it.
 * @param kind what the edition calls such names
 */
export async function pickName(page: Page, kind: 'vorl' | 'player' = 'vorl'): Promise<string> {
  const group = page.getByRole('group', { name: new RegExp(`^Pick a ${kind} name`) });
  const first = group.getByRole('button').first();
  const name = await first.innerText();
  await first.click();
  await expect(page.getByRole('heading', { name })).toBeVisible();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  return name;
}

const control = (service: string, name: 'fault' | 'advance', data: object) =>
  fetch(`${service}/control/${name}`, { method: 'POST', body: JSON.stringify(data) });

/** Has something go wrong with the next call whose path contains this text. */
export const failNext = (service: string, path: string, how: Fault['how'] = 503, times = 1) =>
  control(service, 'fault', { path, how, times } satisfies Fault);

/** The service gets these calls, but its answers are lost. */
export const loseAnswer = (page: Page, calls: string, options?: { times: number }) =>
  page.route(
    calls,
    async (route) => {
      await route.fetch();
      await route.abort();
    },
    options,
  );

/** Milliseconds. */
export const minute = 60_000;
export const hour = 60 * minute;

/** Lets time pass for the service alone. Its sessions last 12 hours. */
export const advance = (service: string, ms: number) => control(service, 'advance', { ms });

/** Lets the demo school's pupils play no minute a day. This signs its manager in. */
export async function allowNoPlay(page: Page, service: string): Promise<void> {
  const token = await signIn(page, service, 'manager@larkhill.example', 'Manager1');
  await page.request.post(`${service}/user/org/101/daily-limit`, {
    data: { active: true, minutes: 0 },
    headers: { authorization: `Bearer ${token}` },
  });
}

/** Takes away all places where a browser keeps data. This function runs in the page. */
export function keepNothing(): void {
  Object.defineProperty(window, 'indexedDB', { get: () => undefined });
  Storage.prototype.setItem = () => {
    throw new DOMException('blocked', 'SecurityError');
  };
}

/** @param expected errors in the console that the journey has brought about on purpose */
export async function expectNoBarriers(page: Page, expected?: RegExp): Promise<void> {
  expect((await barriersOf(page)).filter((barrier) => !expected?.test(barrier))).toEqual([]);
}

export { expect };
