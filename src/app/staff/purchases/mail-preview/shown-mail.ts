const inversion = 'filter: invert(1) hue-rotate(180deg)';
const style = `<style>html { background: #fff; ${inversion} } img { ${inversion} }</style>`;

/** Shows an e-mail roughly as mail programs do in dark mode. Pictures keep their colours. */
export const inDarkMode = (html: string): string => html.replace(/<\/head\s*>/i, (end) => style + end);

/** Makes all links open in a new tab, as in a mail program, so that the preview stays. */
export const withLinksOutside = (html: string): string =>
  html.replace(/<head(\s[^>]*)?>/i, (begin) => `${begin}<base target="_blank">`);
