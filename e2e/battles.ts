import type { Page } from '@playwright/test';
import { expect, hour, signIn } from './stage.ts';

export { panelOf } from './pressing.ts';

export const tournamentsPage = '/school/teacher/qlvo/online/tournaments';
/** Path of the battles of the demo school, Larkhill, in the local service. */
export const battlesPath = 'user/recurringCompetitions/101';

/**
 * Signs in the demo teacher as one who has dismissed the tour of the tournaments page.
 * @returns the token of the session
 */
export async function signInForBattles(page: Page, service: string): Promise<string> {
  const token = await signIn(page, service, 'teacher@larkhill.example', 'Teacher1');
  await page.request.post(`${service}/user/user/savePromoSettings`, {
    headers: { authorization: `Bearer ${token}` },
    data: { DismissedFeaturedPromos: ['tournamentsTour'] },
  });
  return token;
}

/** Robins Maths and Finches Maths. */
const twoClasses = [{ bandId: 1001 }, { bandId: 1003 }];

/**
 * Makes a battle of one hour in the demo school, without the builder. It is between two classes, unless other groups
 * are named.
 * @returns its id
 */
export async function makeBattle(
  page: Page,
  service: string,
  token: string,
  battle: { name: string; startTs: number; groups?: object[]; settings?: object; hideResults?: boolean },
): Promise<number> {
  const reply = await page.request.post(`${service}/${battlesPath}`, {
    headers: { authorization: `Bearer ${token}` },
    data: { groups: twoClasses, ...battle, endTs: battle.startTs + hour },
  });
  expect(reply.ok()).toBe(true);
  return ((await reply.json()) as { id: number }).id;
}
