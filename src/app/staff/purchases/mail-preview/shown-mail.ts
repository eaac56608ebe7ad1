const inversion = 'filter: invert(1) hue-rotate(180deg)';
const style = `<style>html { background: #fff; ${inversion} } img { ${inversion} }</style>`;

/** Roughly what a mail client in dark mode makes of a page; pictures keep their colours. */
export const inDarkMode = (html: string): string => html.replace(/<\/head\s*>/i, (end) => style + end);

/** A pressed link opens a tab of its own, as in a mail client, and leaves the mail where it is. */
export const withLinksOutside = (html: string): string =>
  html.replace(/<head(\s[^>]*)?>/i, (begin) => `${begin}<base target="_blank">`);
