import type { Page } from '@playwright/test';
import { io } from 'socket.io-client';
import type { Host } from '../../e2e/host.ts';
import { answerUntilTheEnd, lookRoundTheHub } from './answering.ts';
import type { Figure } from './figure.ts';

/** The wait on the stage, the countdown and the game take as long as they do for a class. */
export const takes = 'two and a half minutes';

const players = 30;
/** With the id of a device, which the client makes of two times. */
const headers = { 'content-type': 'application/json', 'dv-client-id': btoa('1-2') };

interface Pupil {
  username: string;
  password: string;
  vorlname: string;
  image: string;
}

/** An Arena game by keyboard, while 29 classmates answer over sockets of their own. */
export async function measure(page: Page, { service }: Host): Promise<Figure[]> {
  await lookRoundTheHub(page);
  const joined = new Promise<string>((resolve) =>
    page.on('websocket', (socket) =>
      socket.on('framesent', ({ payload }) => {
        const [, gameId] = /"join".*"gameId":"([^"]+)"/.exec(String(payload)) ?? [];
        if (gameId) resolve(gameId);
      }),
    ),
  );
  await page.getByRole('link', { name: 'Multiplayer' }).click();
  await page.getByRole('link', { name: 'Arena' }).click();
  // The first stage might begin before the classmates have joined.
  await page.locator('qlv-game-stage button').nth(1).click();
  const stage = { gameType: 'a', gameId: await joined };

  const signIn = async (path: string, credentials: object) => {
    const reply = await fetch(`${service}/user/auth3/${path}`, {
      method: 'POST',
      headers,
      body: JSON.stringify(credentials),
    });
    return ((await reply.json()) as { jwt: string }).jwt;
  };
  const teacher = await signIn('email', { email: 'teacher@larkhill.example', password: 'Teacher1' });
  const band = await fetch(`${service}/user/band/${stage.gameId.split('_')[0]}`, {
    headers: { authorization: `Bearer ${teacher}` },
  });
  const { users } = (await band.json()) as { users: Pupil[] };
  const classmates = users.filter(({ username }) => username !== 'mila.tarn').slice(0, players - 1);
  const sockets = await Promise.all(
    classmates.map(async ({ username, password, vorlname: n, image: i }) => {
      const token = await signIn('un/pw/school/101', { username, password });
      const socket = io(`${service}/vaultline`, { auth: { token }, transports: ['websocket'], forceNew: true });
      await socket.emitWithAck('join', { ...stage, user: { n, i } });
      return socket;
    }),
  );

  await page.locator('qlv-game-footpedal').waitFor({ timeout: 120_000 });
  // The fastest classmates answer as fast as the pupil, so that they climb in sight; the slowest need two seconds.
  const timers = sockets.map((socket, index) => {
    let c = 0;
    return setInterval(() => socket.emit('update', { ...stage, user: { c: ++c, w: 0 } }), 500 + index * 50);
  });
  try {
    return await answerUntilTheEnd(page);
  } finally {
    for (const timer of timers) clearInterval(timer);
    for (const socket of sockets) socket.close();
  }
}
