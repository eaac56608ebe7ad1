import { expect, test } from './stage';

test('the start page shows, without an error in the console', async ({ page }) => {
  const errors: string[] = [];
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  await page.goto('/');
  await expect(page.getByRole('heading').first()).toBeVisible();
  expect(errors).toEqual([]);
});
