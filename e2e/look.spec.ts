import { violationsOf } from './barriers';
import { expect, signIn, test } from './stage';

const themes = [
  'purple-default',
  'purple2',
  'blue2',
  'pink2',
  'yellow',
  'green',
  'cyan',
  'blue-grey',
  'black-on-white',
  'yellow-on-blue',
  'black-on-yellow',
  'yellow-on-black',
  'black-on-blue',
  'black-on-peach',
  'darkblue-on-cream',
];

for (const first of [0, 3, 6, 9, 12]) {
  const some = themes.slice(first, first + 3);

  test(`every control can be read and used in ${some.join(', ')}`, async ({ page, stage }) => {
    await signIn(page, stage.service, 'staff@quilvo.example', 'Staff123');
    await page.goto('/admin/components');
    // This page holds all controls at once, and opens slowly on a busy machine.
    await expect(page.getByText('Speed of the week')).toBeVisible({ timeout: 45_000 });

    for (const theme of some) {
      await page.evaluate(async (id) => {
        if (id !== 'purple-default') {
          const link = Object.assign(document.createElement('link'), { rel: 'stylesheet' });
          const loaded = new Promise((resolve) => (link.onload = resolve));
          link.href = `/assets/themes/${id}.css`;
          document.head.append(link);
          await loaded;
        }
        const highContrast = id.includes('-on-');
        for (const element of document.querySelectorAll('[class*="-theme"]')) {
          element.className = element.className.replace(/\S+-theme/g, '').trim();
          element.classList.add(`${id}-theme`);
          element.classList.toggle('a11y-theme', highContrast);
        }
        // The colours change gradually: they count only once that has ended.
        const ending = document
          .getAnimations()
          .filter((animation) => Number.isFinite(animation.effect?.getComputedTiming().endTime));
        await Promise.allSettled(ending.map((animation) => animation.finished));
      }, theme);
      // Another theme changes nothing but colours, so only their contrast is looked at again.
      const runOnly = theme === themes[0] ? ['wcag2a', 'wcag2aa', 'wcag21aa', 'wcag22aa'] : ['color-contrast'];
      const found = await violationsOf(page, { runOnly });
      expect(found, theme).toEqual([]);
    }
  });
}
