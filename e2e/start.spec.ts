import { expect, test } from './stage';

test('the start page shows, without an error in the console', async ({ page }) => {
  const errors: string[] = [];
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  await page.goto('/');
  await expect(page.getByRole('heading').first()).toBeVisible();
  expect(errors).toEqual([]);
});

test('a visitor chooses the high-visibility display, and has it after a reload', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Open display options' }).click();
  await expect(page.getByRole('button', { name: 'Enable high visibility view' })).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: 'Enable high visibility view' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.reload();
  await expect(page.locator('.layout')).toHaveClass(/a11y-theme/);
  await expect(page.locator('html')).toHaveCSS('font-size', '40px');
});
