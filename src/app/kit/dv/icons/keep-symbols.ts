/** Milliseconds before each further try. Then the font is given up until the page is loaded anew. */
const PAUSES_MS = [0, 2000, 10_000, 60_000, 300_000];

/**
 * Fetches the symbols' font once more if it was lost on the way. The browser itself asks only once, and would then show
 * the first letters of the symbols' names in their place.
 */
export function keepSymbols(): void {
  // Before that, the style sheet that names the font may still be on its way.
  addEventListener('load', () => {
    const font = [...document.fonts].find(({ family }) => family.includes('Material Symbols'));
    // Safari tells nobody who asks after the failure.
    if (font?.status === 'error') void fetchAgain();
    else font?.loaded.catch(fetchAgain);
  });
}

/** Under another name: the browser goes on counting the lost font among those of the old one. */
async function fetchAgain(): Promise<void> {
  const { style } = document.documentElement;
  const file = getComputedStyle(document.documentElement).getPropertyValue('--symbols-file');
  for (const pause of PAUSES_MS) {
    await new Promise((resolve) => setTimeout(resolve, pause));
    if (!navigator.onLine) await new Promise((resolve) => addEventListener('online', resolve, { once: true }));
    try {
      document.fonts.add(await new FontFace('Symbols', file).load());
      return style.setProperty('--symbols', 'Symbols');
    } catch (error) {
      console.warn('The symbols could not be loaded:', error);
    }
  }
}
