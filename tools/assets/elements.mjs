// Colours and shapes that every picture is made of.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import opentype from 'opentype.js';
import { Random } from '#local/demo/random';

const require = createRequire(import.meta.url);
export const assets = join(dirname(fileURLToPath(import.meta.url)), '../../public/assets');

export const colour = {
  night: '#080015',
  ground: '#261167',
  deep: '#1a0b4b',
  purple: '#4a2984',
  violet: '#6a3fd0',
  lilac: '#a78bfa',
  lime: '#c8d820',
  limeShade: '#8d9a0c',
  pink: '#e91e63',
  red: '#d32f2f',
  orange: '#f57c00',
  amber: '#ffb300',
  yellow: '#ffd54f',
  green: '#2e9e4f',
  teal: '#00a6a6',
  blue: '#1e88e5',
  navy: '#1f3a93',
  grey: '#8a86a0',
  ink: '#1c1235',
  paper: '#f4f0ff',
  white: '#ffffff',
  glow: '#ffe9a8',
};

export const svg = (width, height, body, viewBox = `0 0 ${width} ${height}`) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${viewBox}">${body}</svg>\n`;

/** Writes below public/assets; pictures keep two decimals, which no eye misses. */
export function write(file, content) {
  const path = join(assets, file);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(
    path,
    typeof content === 'string' ? content.replace(/(\d*\.\d{2})\d+/g, '$1').replace(/>\s+</g, '><') : content,
  );
}

const fonts = {};
function font(weight, family) {
  const file = `@fontsource/${family}/files/${family}-latin-${weight}-normal.woff`;
  return (fonts[file] ??= opentype.parse(new Uint8Array(readFileSync(require.resolve(file))).buffer));
}

export const textWidth = (text, size, weight = 900, family = 'montserrat') =>
  font(weight, family).getAdvanceWidth(text, size, { kerning: true });

/** The outline of a glyph of the Material Design Icons set, in a 24 by 24 box. */
export function glyph(name) {
  const source = readFileSync(require.resolve(`@mdi/svg/svg/${name}.svg`), 'utf8');
  return source.match(/<path d="([^"]+)"/)[1];
}

/** Text as a path, so that no picture depends on an installed font. `x` is the middle unless `anchor` is "start". */
export function lettering(
  text,
  { x = 0, y = 0, size = 10, weight = 900, family, anchor = 'middle', fill = 'currentColor' },
) {
  const left = anchor === 'middle' ? x - textWidth(text, size, weight, family) / 2 : x;
  const path = font(weight, family ?? 'montserrat').getPath(text, left, y, size, { kerning: true });
  const d = path.commands
    .map(({ type, x1, y1, x2, y2, x, y }) => {
      const points = [x1, y1, x2, y2, x, y].filter((value) => value !== undefined);
      return type + points.map((value) => Math.round(value * 100) / 100).join(' ');
    })
    .join('');
  return `<path fill="${fill}" d="${d}"/>`;
}

/** Repeatable "chance", so that the same script always draws the same picture. */
export function dice(seed) {
  const random = new Random(seed);
  return (low = 0, high = 1) => random.between(low, high);
}

export const star = (cx, cy, r, fill, points = 5, inner = 0.45) => {
  const at = Array.from({ length: points * 2 }, (_, i) => {
    const angle = (i * Math.PI) / points - Math.PI / 2;
    const reach = i % 2 ? r * inner : r;
    return `${(cx + reach * Math.cos(angle)).toFixed(2)} ${(cy + reach * Math.sin(angle)).toFixed(2)}`;
  });
  return `<path fill="${fill}" d="M${at.join('L')}Z"/>`;
};

export const bolt = (x, y, scale, fill) =>
  `<path fill="${fill}" transform="translate(${x} ${y}) scale(${scale})" d="M2-10-7 2h5l-3 8L6-3H1z"/>`;
