import type { Locator, Page, Response } from '@playwright/test';
import { expect } from './stage';

/** The question that the game shows; the one that comes next stands beside it. */
export async function questionOf(page: Page): Promise<{ left: number; operator: string; right: number }> {
  const text = await page.locator('qlv-game-footpedal').innerText();
  const question = /(\d+) ([×÷]) (\d+)/.exec(text.replace(/next: \S+ \S \S+/i, ''));
  if (!question) throw new Error(`No question in "${text}"`);
  const [, left, operator, right] = question;
  return { left: Number(left), operator, right: Number(right) };
}

async function solution(page: Page): Promise<string> {
  const { left, operator, right } = await questionOf(page);
  return String(operator === '×' ? left * right : left / right);
}

/** Answers with the keyboard, and lets a second and a half pass: a wrong answer is shown for a while. */
export async function answer(page: Page, how: 'right' | 'wrong' = 'right'): Promise<void> {
  const answer = await solution(page);
  // A wrong answer is the right one with a 1 before it, of four digits at most.
  await page.keyboard.type(how === 'right' ? answer : `1${answer}`.slice(0, 4));
  await page.keyboard.press('Enter');
  await page.clock.runFor(1500);
}

/** Answers by touching the drawn keys, and lets a second and a half pass. */
export async function tapAnswer(page: Page): Promise<void> {
  for (const digit of await solution(page)) await page.getByRole('button', { name: `Number ${digit}` }).tap();
  await page.getByRole('button', { name: 'Enter', exact: true }).tap();
  await page.clock.runFor(1500);
}

/** From the game's page in the hub to its first question. */
export async function begin(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Play', exact: true }).press('Enter');
  await firstQuestion(page);
}

/** Waits for the countdown to end and the first question to come. */
export async function firstQuestion(page: Page): Promise<void> {
  await expect(page.locator('qlv-game-countdown')).toBeAttached();
  await pass(page, 1000, page.locator('qlv-game-footpedal'));
}

/** The pupil's balance, from the user menu. */
export async function coins(page: Page): Promise<number> {
  await page.getByRole('button', { name: 'User menu' }).press('Enter');
  const text = await page.getByRole('dialog', { name: 'User menu' }).innerText();
  await page.keyboard.press('Escape');
  // A busy page takes a moment to close the menu, and must have done so before somebody opens it again.
  await expect(page.getByRole('button', { name: 'User menu', expanded: false })).toBeVisible();
  return Number(/([\d,]+)\s+Current coins/i.exec(text)?.[1].replace(',', ''));
}

/** The service's next answer of this status to a finished game. */
export function uploaded(page: Page, status = 200): Promise<Response> {
  return page.waitForResponse((reply) => reply.url().endsWith('/game/result') && reply.status() === status);
}

/** Lets the clock run out, and waits for the results. */
export async function results(page: Page): Promise<void> {
  await pass(page, 4000, page.getByRole('heading', { name: 'Results' }));
}

/** Waits until the device has done all that the client has asked of its database. This function runs in the page. */
function deviceDone(): Promise<void> {
  return new Promise((resolve) => {
    const opening = window.indexedDB?.open('_qlvo');
    if (!opening) return resolve();
    // The client has yet to make it.
    opening.onupgradeneeded = () => opening.transaction!.abort();
    opening.onerror = () => resolve();
    opening.onsuccess = () => {
      const database = opening.result;
      database.transaction(database.objectStoreNames, 'readwrite').oncomplete = () => resolve();
      database.close();
    };
  });
}

/** Lets time pass in steps, and the device keep up: the client gives up on one that seems to take seconds. */
export async function pass(page: Page, step: number, until: Locator): Promise<void> {
  for (let count = 0; count < 100 && !(await until.isVisible()); count++) {
    await page.evaluate(deviceDone);
    await page.clock.runFor(step);
  }
  await expect(until).toBeVisible();
}
