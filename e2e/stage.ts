import { AxeBuilder } from '@axe-core/playwright';
import { test as base, expect, type Page } from '@playwright/test';
import { type Host, startHost } from './host.ts';

/** Each worker has a client and a local service of its own, and each journey starts from the seed. */
export const test = base.extend<{ seeded: void }, { stage: Host }>({
  stage: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use, { parallelIndex }) => {
      const port = Number(process.env['JOURNEYS_PORT'] ?? 4400) + 2 * parallelIndex;
      const host = await startHost(port);
      await use(host);
      host.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ stage }, use) => use(stage.address),
  seeded: [
    async ({ stage }, use) => {
      await fetch(`${stage.service}/control/reset`, { method: 'POST' });
      await use();
    },
    { auto: true },
  ],
});

/** Signs an adult in without the form. Returns the token, for calls of their own. */
export async function signIn(page: Page, service: string, email: string, password: string): Promise<string> {
  const reply = await page.request.post(`${service}/user/auth3/email`, {
    data: { email, password },
    headers: { 'dv-client-id': btoa('1-2') },
  });
  const { jwt } = (await reply.json()) as { jwt: string };
  await page.context().addCookies([{ name: 'jwt', value: jwt, domain: 'localhost', path: '/' }]);
  return jwt;
}

/** A pupil of the demo school signs in at the form. Such a session belongs to this browser alone. */
export async function signInPupil(page: Page, username = 'mila.tarn'): Promise<void> {
  await page.goto('/auth/school/student/101/password');
  await page.getByLabel('Username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill('Guitar12');
  await page.keyboard.press('Enter');
  // The first look at the hub loads the most.
  await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible({ timeout: 30_000 });
}

export async function expectNoBarriers(page: Page): Promise<void> {
  const { violations } = await new AxeBuilder({ page }).analyze();
  expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 160)}`))).toEqual([]);
}

export { expect };
