import { AxeBuilder } from '@axe-core/playwright';
import { createServer, type Server } from 'node:http';
import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import { spawn, type ChildProcess } from 'node:child_process';
import { test as base, expect, type Page } from '@playwright/test';

const built = join(import.meta.dirname, '../dist/quilvo/browser');

const contentTypes: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.avif': 'image/avif',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
  '.webm': 'video/webm',
};

/** Serves the production build as a web host does: paths without an ending answer the start page. */
function serveBuild(port: number): Promise<Server> {
  const server = createServer(async (request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname));
    const file = extname(path) ? path : '/index.html';
    try {
      const body = await readFile(join(built, file));
      response.writeHead(200, { 'content-type': contentTypes[extname(file)] ?? 'application/octet-stream' }).end(body);
    } catch {
      response.writeHead(404).end();
    }
  });
  return new Promise((resolve, reject) =>
    server.once('error', reject).listen(port, '127.0.0.1', () => resolve(server)),
  );
}

async function startLocalService(port: number): Promise<ChildProcess> {
  const service = spawn('node', ['local-service/main.ts'], {
    cwd: join(import.meta.dirname, '..'),
    env: { ...process.env, PORT: String(port) },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  const answers = () =>
    fetch(`http://127.0.0.1:${port}/`).then(
      () => true,
      () => false,
    );
  for (let attempt = 0; attempt < 100; attempt++) {
    if (await answers()) return service;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  throw new Error('The local service did not start');
}

/** Each worker has a client and a local service of its own, and each journey starts from the seed. */
export const test = base.extend<{ seeded: void }, { stage: { address: string; service: string } }>({
  stage: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use, { parallelIndex }) => {
      const port = Number(process.env['JOURNEYS_PORT'] ?? 4400) + 2 * parallelIndex;
      const server = await serveBuild(port);
      const service = await startLocalService(port + 1);
      await use({ address: `http://localhost:${port}`, service: `http://127.0.0.1:${port + 1}` });
      service.kill();
      server.closeAllConnections();
      server.close();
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

/** Signs a member of staff in without the form. */
export async function signIn(page: Page, service: string, email: string, password: string): Promise<void> {
  const reply = await page.request.post(`${service}/user/auth3/email`, {
    data: { email, password },
    headers: { 'dv-client-id': btoa('1-2') },
  });
  const { jwt } = (await reply.json()) as { jwt: string };
  await page.context().addCookies([{ name: 'jwt', value: jwt, domain: 'localhost', path: '/' }]);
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
  const { violations } = await new AxeBuilder({ page })
    .withTags(['wcag2a', 'wcag2aa', 'wcag21aa', 'wcag22aa'])
    .analyze();
  expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 160)}`))).toEqual([]);
}

export { expect };
