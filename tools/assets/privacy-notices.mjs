// The privacy notices to download, from the text that the dialog shows. Run: npx node tools/assets/privacy-notices.mjs
import { readFileSync } from 'node:fs';
import { adultNotice, childNotice, readNotice } from '../../src/app/settings/privacy-notice/notice-text.ts';
import { withPainter } from './bitmaps.mjs';
import { assets } from './elements.mjs';

/**
 * The ampersand has to be replaced first. The other way round, "<" would become "&lt;" and then
 * "&amp;lt;", and the reader would see the code.
 */
const escaped = (text) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
const tags = { date: 'em', heading: 'h2', subheading: 'h3' };

/**
 * A list carries `items` and no running text; the other kinds carry `text`, with an optional
 * `lead` in bold before it. A kind that `tags` doesn't name becomes a plain paragraph.
 */
function markup({ kind, text, lead, items }) {
  if (kind === 'list') return `<ul>${items.map((item) => `<li>${escaped(item)}</li>`).join('')}</ul>`;
  const tag = tags[kind] ?? 'p';
  return `<${tag}>${lead ? `<b>${escaped(lead)}:</b> ` : ''}${escaped(text)}</${tag}>`;
}

/**
 * `points` sets the size of the running text, and h2 and h3 grow with it, while the main title
 * stays at 22pt. The title goes in unescaped, so it must not contain markup characters.
 */
const sheet = (title, notice, points) => `<!doctype html><html lang="en"><title>${title}</title>
<style>
  @page { size: A4; margin: 20mm; @bottom-center { content: counter(page); font: 9pt sans-serif } }
  body { margin: 0; color: #1d1233; font: ${points}pt/1.45 sans-serif }
  header { display: flex; align-items: center; gap: 6mm; margin-bottom: 4mm }
  header svg { width: 20mm; height: 20mm }
  h1, h2, h3 { margin: 1.3em 0 .4em; color: #4a2984; break-after: avoid }
  h1 { margin: 0; font-size: 22pt }
  h2 { padding-bottom: .2em; border-bottom: 2px solid #c8d820; font-size: 1.15em }
  h3 { font-size: 1em }
  p, ul { margin: .5em 0 }
</style>
<header>${readFileSync(`${assets}/icons/dv-main-colour-logo.svg`, 'utf8')}<h1>${title}</h1></header>
${readNotice(notice).flat().map(markup).join('\n')}`;

await withPainter(async ({ page }) => {
  // The keys are the file names. Both notices use the same page one after the other, so each PDF
  // must be finished before the next content is set.
  for (const [file, html] of Object.entries({
    DranvelPrivacyNoticeMarch2024: sheet('Privacy Notice', adultNotice, 10.5),
    DranvelChildFriendlyPrivacy_Notice: sheet('Privacy Notice for Children', childNotice, 12.5),
  })) {
    await page.setContent(html);
    await page.pdf({ path: `${assets}/privacy-notice/${file}.pdf`, preferCSSPageSize: true, tagged: true });
  }
});
