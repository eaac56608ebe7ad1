import { answer, begin, results } from './playing';
import { expect, expectNoBarriers, signInPupil, test } from './stage';

const larkhill = 101;
/** Id of the maths class that the pupil belongs to. */
const robinsMaths = 1001;

/** Calls the older API as the pupils' teacher. */
async function askAsTeacher(service: string, call: string, payload: object): Promise<void> {
  const headers = { 'content-type': 'application/json' };
  const body = JSON.stringify({ email: 'teacher@larkhill.example', password: 'Teacher1' });
  const reply = await fetch(`${service}/user/auth3/email`, { method: 'POST', headers, body });
  const { jwt } = (await reply.json()) as { jwt: string };
  const [namespace, name] = call.split('/');
  const answer = await fetch(`${service}/legacy/apiV3/a/e/${namespace}/f/${name}`, {
    method: 'POST',
    headers: { ...headers, authorization: `Bearer ${jwt}` },
    body: JSON.stringify({ b: payload }),
  });
  expect(answer.ok).toBe(true);
}

test('a pupil finds a game by keyboard, reads its preview and plays', async ({ page }) => {
  await signInPupil(page);
  await expectNoBarriers(page);
  await page.getByRole('link', { name: 'Single Player' }).focus();
  await page.keyboard.press('Enter');

  await expect(page.getByRole('heading', { name: 'Single Player' })).toBeVisible();
  await expectNoBarriers(page);
  await page.getByRole('link', { name: /^Garage/ }).focus();
  await page.keyboard.press('Enter');

  await expect(page.getByRole('heading', { name: "You've been set:" })).toBeVisible();
  await expectNoBarriers(page);
  await page.getByRole('button', { name: 'Play', exact: true }).focus();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/game\/play\/garage$/);
});

test('a session set by the teacher keeps the other games closed', async ({ page, stage }) => {
  const session = { bandIds: [robinsMaths], game_type: 'studio', number_of_games: 2 };
  await askAsTeacher(stage.service, 'Session/newSessions', { orgId: larkhill, session });
  await signInPupil(page);
  await page.getByRole('link', { name: 'Single Player' }).click();
  await expect(page.getByRole('link', { name: /^Garage/ })).toBeDisabled();

  await page.getByRole('button', { name: /0 \/ 2/ }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('Your teacher has setup sessions for you to complete.');
  await expect(dialog).toContainText('You have 2 more minutes to complete');
  await page.keyboard.press('Escape');

  await page.goto('/school/student/game/play/garage');
  await expect(page.getByRole('heading', { name: 'Game Closed' })).toBeVisible();
  await page.goto('/school/student/game/play/studio');
  await expect(page).toHaveURL(/play\/studio$/);
});

test('with the last game of a session every game is open again', async ({ page, stage }) => {
  const session = { bandIds: [robinsMaths], game_type: 'studio', number_of_games: 1 };
  await askAsTeacher(stage.service, 'Session/newSessions', { orgId: larkhill, session });
  await page.clock.install();
  await signInPupil(page);
  await page.getByRole('link', { name: 'Single Player' }).click();
  await page.getByRole('link', { name: /^Studio/ }).click();
  await begin(page);
  for (let count = 0; count < 5; count++) await answer(page);
  await results(page);
  await page.getByRole('button', { name: 'Leave the game' }).click();

  await expect(page).toHaveURL(/game\/home/);
  await page.getByRole('link', { name: 'Go back' }).click();
  await expect(page.getByRole('button', { name: /1 \/ 1/ })).toBeVisible();
  await expect(page.getByRole('link', { name: /^Garage/ })).toBeEnabled();
});

test('a game that is left in the middle is reported once', async ({ page }) => {
  const reports: unknown[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/game/leave')) reports.push(request.postDataJSON());
  });
  await signInPupil(page);
  await page.goto('/school/student/game/play/studio');
  await page.getByRole('button', { name: 'Number 7' }).click();
  await page.keyboard.press('Enter');
  // The device keeps the game as soon as it has time. A game that is left in the countdown doesn't count.
  const leftGame = expect.stringContaining('"stage":"game"');
  await expect.poll(() => page.evaluate(stored)).toContainEqual(leftGame);

  const visit = async () => {
    await page.goto('/school/student/game/home');
    await expect(page.getByRole('link', { name: 'Single Player' })).toBeVisible();
    await expect.poll(() => reports, { timeout: 10_000 }).toHaveLength(1);
  };
  // A device may be too busy to look for the game, which then waits for the next visit.
  await expect(visit).toPass();
  // The game is reported again if the page was left before the service had answered.
  await expect.poll(() => page.evaluate(stored)).not.toContainEqual(leftGame);
  await visit();
  expect(reports).toMatchObject([{ games: [{ gameType: 'studio', stage: 'game' }] }]);
});

test('a pupil answers a challenge, and joins a stage of the Festival', async ({ page }) => {
  await page.clock.install();
  await signInPupil(page);
  await page.getByRole('link', { name: 'Multiplayer' }).click();
  await page.getByRole('link', { name: /^Vorl Slam/ }).click();
  await expect(page.getByRole('heading', { name: 'Challenge Someone' })).toBeVisible();
  await expectNoBarriers(page);
  await page.getByRole('button', { name: 'Accept and play the challenge request.' }).first().click();
  await expect(page).toHaveURL(/play\/vorlslam\/\d+$/);

  await page.goto('/school/student/game/home/festival');
  const lastStage = page.getByRole('listitem').last().getByRole('button');
  await expectNoBarriers(page);
  await lastStage.click();
  await expect(page.locator('[aria-pressed="true"]')).toBeVisible();
  await page.clock.runFor(61_000);
  await expect(page).toHaveURL(/play\/festival$/);
});

/** What the client has written to the device. This function runs in the page. */
function stored(): Promise<unknown[]> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('_qlvo');
    opening.onerror = () => reject(opening.error!);
    opening.onsuccess = () => {
      const database = opening.result;
      const reading = database.transaction('keyvaluepairs').objectStore('keyvaluepairs').getAll();
      reading.onsuccess = () => resolve(reading.result);
      database.close();
    };
  });
}
