import type { Page } from '@playwright/test';
import { expect, test } from './stage';

const larkhill = 'Larkhill Primary School';

async function toPupilForm(page: Page) {
  await page.goto('/');
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByRole('link', { name: 'School' }).click();
  await page.getByRole('link', { name: 'Student' }).click();
  await page.getByRole('combobox').pressSequentially('larkh');
  await page.getByRole('option', { name: larkhill }).click();
  await expect(page.getByRole('heading', { name: larkhill })).toBeVisible();
}

const isSignedIn = async (page: Page) => {
  await expect(page).not.toHaveURL(/auth/);
  expect((await page.context().cookies()).some(({ name }) => name === 'jwt')).toBe(true);
};

test('a pupil signs in with pictures after a wrong one, and is remembered', async ({ page }) => {
  await toPupilForm(page);
  await page.getByLabel('Username').fill('mila.tarn');
  await page.getByRole('button', { name: 'Select pin' }).click();
  for (const digit of ['1', '2', '3', '5']) await page.getByRole('button', { name: digit, exact: true }).click();
  await page.getByRole('button', { name: 'Enter' }).click();
  await expect(page.getByRole('alert')).toContainText('Your details or PIN do not match');

  await page.keyboard.press('Backspace');
  await page.keyboard.press('4');
  await page.getByRole('button', { name: 'Enter' }).click();
  await isSignedIn(page);
});

test('a pupil signs in with a password, by keyboard alone', async ({ page }) => {
  await page.goto('/auth');
  await expect(page.getByRole('link', { name: 'School' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('link', { name: 'Student' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('combobox')).toBeFocused();
  await page.keyboard.type('larkhill');
  await expect(page.getByRole('option', { name: larkhill })).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('Username')).toBeFocused();
  await page.keyboard.type('otto.finch');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('Password', { exact: true })).toBeFocused();
  await page.keyboard.type('Guitar12');
  await page.keyboard.press('Enter');
  await isSignedIn(page);
});
