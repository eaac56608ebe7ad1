import { barriersOf } from './barriers.ts';
import { expect, test } from './stage';

test('the check of a screen finds each kind of fault', async ({ page, stage }) => {
  await page.goto('/');
  await expect(page.getByRole('link', { name: 'Log In' })).toBeVisible();
  expect(await barriersOf(page)).toEqual([]);

  await page.getByRole('main').evaluate(async (main, service) => {
    main.innerHTML = `
      <style>@media (width < 400px) { .wide-only { display: none } }</style>
      <h1>undefined second</h1>
      <p>NaN coins</p>
      <p>COMMON.missing</p>
      <a href="/" style="display: block; padding: 20px"><span class="wide-only">Play</span></a>
      <div style="position: relative">
        <button aria-label="[object Object]" style="padding: 20px"></button>
        <p style="position: absolute; inset: 0; margin: 0"></p>
      </div>`;
    document.body.insertAdjacentHTML('beforeend', '<hr style="position: absolute; top: 0; width: 500px">');
    console.error('Something broke');
    await fetch(`${service}/user/no/such/call`);
  }, stage.service);

  const found = (await barriersOf(page)).join('\n');
  for (const fault of [
    /^at 360 px, link-name/m,
    /^covered: <button/m,
    /^at 360 px, overflow/m,
    /^stray word: undefined second/m,
    /^stray word: NaN coins/m,
    /^stray word: \[object Object\]/m,
    /^stray word: COMMON.missing/m,
    /^console: Something broke/m,
    /^unknown call: GET \/user\/no\/such\/call/m,
  ]) {
    expect(found).toMatch(fault);
  }
});
