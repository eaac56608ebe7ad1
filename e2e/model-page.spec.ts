import { expect, expectNoBarriers, signIn, test } from './stage';

test('the model page adds, pages and deletes on the narrowest phone, and keeps what was typed after a failure', async ({
  page,
  stage,
}) => {
  test.slow();
  await page.setViewportSize({ width: 320, height: 740 });
  await signIn(page, stage.service, 'staff@quilvo.example', 'Staff123');
  await page.goto('/admin/components/model-page');
  await expect(page.getByRole('heading', { name: '12 clubs' })).toBeVisible({ timeout: 30_000 });
  await expect(page.getByRole('row', { name: /Allegro/ })).toContainText('1.50');
  await expectNoBarriers(page);

  const keys = await page
    .locator('qlv-paginator button:visible')
    .evaluateAll((all) => all.map((key) => key.getBoundingClientRect().top));
  expect(new Set(keys).size, 'rows of the pager').toBe(1);

  const name = page.getByRole('textbox', { name: 'Name' });
  await page.getByRole('button', { name: 'Add club' }).click();
  await name.fill('<i>Zest</i>');
  await name.press('Enter');
  await page.getByRole('button', { name: 'Delete <i>Zest</i>' }).click();
  await expect(page.getByText('<i>Zest</i> will be gone for good.')).toBeVisible();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByRole('heading', { name: '12 clubs' })).toBeVisible();

  await page.getByRole('radio', { name: 'empty' }).click();
  await expect(page.getByText('No clubs yet')).toBeVisible();

  await page.getByRole('radio', { name: 'failed' }).click();
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
  await page.getByRole('button', { name: 'Add club' }).click();
  await name.fill('Zest');
  await name.press('Enter');
  await expect(page.getByRole('dialog').getByRole('alert')).toBeVisible();
  await expect(name).toHaveValue('Zest');
});
