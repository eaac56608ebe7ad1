/**
 * What the style sheets need ready-made:
 *   public/assets/themes/{id}.css   a style sheet for each colour theme that is fetched on demand
 *   src/styles/fonts/symbols.woff2  the symbol font, cut down to the symbols that the client names; not kept in git
 *   public/assets/fonts/            the fonts of documents, cut from their packages; not kept in git
 *
 *   npm run styles                 writes all, as `npm start` does; run it after changing a theme or naming a new symbol
 *   npm run styles check           writes the fonts, and fails when a theme's style sheet is out of date
 */
import { mkdir, readFile, writeFile, glob } from 'node:fs/promises';
import { dirname } from 'node:path';
import { compileString } from 'sass';
import subsetFont from 'subset-font';
import * as harfbuzz from 'harfbuzzjs';
import { convert } from 'fontverter';
import './document-fonts.mjs';

const themesFolder = 'public/assets/themes';
const symbolFont = 'src/styles/fonts/symbols.woff2';
const symbolList = 'src/styles/fonts/symbols.txt';

/** The style sheets by the ids of their themes. The first themes are part of the main style sheet. */
function themeSheets() {
  const source = `
    @use 'sass:map';
    @use 'themes/list';
    @each $id in map.keys(map.merge(list.$coloured, list.$two-coloured)) {
      @if $id != 'purple' and $id != 'purple-default' { @include list.sheet($id); }
    }`;
  const { css } = compileString(source, { loadPaths: ['src/styles'], style: 'compressed' });
  return [...css.matchAll(/\.([\w-]+)-theme\{[^}]*\}/g)].map(([rule, id]) => ({ id, css: rule + '\n' }));
}

const wholeFont = async () =>
  convert(await readFile('node_modules/material-symbols/material-symbols-rounded.woff2'), 'truetype');

/**
 * Makes a function that finds the code point under which the font has a symbol besides its name. For any other word it
 * gives nothing.
 */
function symbolFinder(fontData) {
  const face = new harfbuzz.Face(new harfbuzz.Blob(fontData));
  const font = new harfbuzz.Font(face);
  const byGlyph = new Map();
  for (const code of face.collectUnicodes()) if (code >= 0xe000) byGlyph.set(font.nominalGlyph(code), code);
  return (word) => {
    const buffer = new harfbuzz.Buffer();
    buffer.addText(word);
    buffer.guessSegmentProperties();
    harfbuzz.shape(font, buffer);
    const glyphs = buffer.getGlyphInfos();
    return glyphs.length === 1 ? byGlyph.get(glyphs[0].codepoint) : undefined;
  };
}

/**
 * All words in the sources that are also names of symbols, with their code points. Some of them mean something else,
 * but they make the font hardly larger.
 */
async function namedSymbols(codeOf) {
  const words = new Set();
  for await (const file of glob('src/app/**/*.{ts,html}')) {
    if (file.endsWith('.spec.ts')) continue;
    const source = await readFile(file, 'utf8');
    for (const [, word] of source.matchAll(/['"`>]\s*([a-z]\w+)\s*(?=['"`<])/g)) words.add(word);
  }
  const symbols = [...words].sort().map((word) => [word, codeOf(word)]);
  return new Map(symbols.filter(([, code]) => code));
}

async function writeSymbols(fontData, symbols) {
  const text = 'abcdefghijklmnopqrstuvwxyz0123456789_' + String.fromCodePoint(...symbols.values());
  const font = await subsetFont(fontData, text, {
    targetFormat: 'woff2',
    noLayoutClosure: true,
    noHinting: true,
    variationAxes: { wght: 400, GRAD: 0, opsz: 24, FILL: { min: 0, max: 1 } },
  });
  await writeFile(symbolFont, font);
  await writeFile(symbolList, [...symbols.keys()].join('\n') + '\n');
}

const fontData = await wholeFont();
const symbols = await namedSymbols(symbolFinder(fontData));
const present = (await readFile(symbolList, 'utf8').catch(() => '')).split('\n');
if ([...symbols.keys()].some((name) => !present.includes(name))) {
  await mkdir(dirname(symbolFont), { recursive: true });
  await writeSymbols(fontData, symbols);
}

if (process.argv[2] === 'check') {
  const stale = [];
  for (const { id, css } of themeSheets()) {
    const written = await readFile(`${themesFolder}/${id}.css`, 'utf8').catch(() => '');
    if (written !== css) stale.push(id);
  }
  if (stale.length) {
    console.error(`Out of date: the style sheets of ${stale.join(', ')}.`);
    console.error('Run "npm run styles" and commit what it writes.');
    process.exit(1);
  }
} else {
  await mkdir(themesFolder, { recursive: true });
  await Promise.all(themeSheets().map(({ id, css }) => writeFile(`${themesFolder}/${id}.css`, css)));
}
