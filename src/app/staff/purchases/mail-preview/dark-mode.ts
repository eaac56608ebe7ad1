const inversion = 'filter: invert(1) hue-rotate(180deg)';
const style = `<style>html { background: #fff; ${inversion} } img { ${inversion} }</style>`;

/** Roughly what a mail client in dark mode makes of a page; pictures keep their colours. */
export const inDarkMode = (html: string): string => html.replace(/<\/head\s*>/i, (end) => style + end);
