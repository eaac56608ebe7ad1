// What certificates, posters and slides are made of. Flat colours throughout: they print evenly, and keep the files small.
import { figure } from './characters.mjs';
import { colour, dice, lettering, star, textWidth } from './elements.mjs';
import { crowd } from './stage.mjs';

const { ink, white, lime } = colour;

/** An A4 page at 150 dots to the inch. Sheets are JPEG files, which a PDF takes in as they are. */
export const a4Pixels = [1240, 1754];

export const text = (words, x, y, size, fill, weight = 900, anchor) =>
  lettering(words, { x, y, size, fill, weight, anchor });
/** Text in the font in which the client writes names. */
export const headline = (words, x, y, size, fill, anchor) =>
  lettering(words, { x, y, size, fill, anchor, weight: 400, family: 'boogaloo' });
export const box = (x, y, w, h, radius, paint) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${radius}" ${paint}/>`;
export const mix = (one, other, share) => `color-mix(in srgb, ${one} ${share}%, ${other})`;
export const rule = (x, y, w, tone) => box(x, y, w, 6, 3, `fill="${tone}"`);
export const at = (x, y, scale, drawing, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${drawing}</g>`;

/** A member of the band, whose feet are on this point. */
export const player = (name, x, y, height, cheering = false) =>
  at(x - height / 2, y - height, height / 300, figure(name, cheering ? { pose: ['up', 'up'] } : {}));

export function sunburst(width, height, tone, centreY) {
  const rays = Array.from(
    { length: 12 },
    (_, i) => `<path transform="translate(${width / 2} ${centreY}) rotate(${i * 30 + 15})" d="M0 0-330-2500h660z"/>`,
  );
  return `${box(0, 0, width, height, 0, `fill="${tone}"`)}<g fill="#fff" opacity=".09">${rays.join('')}</g>`;
}

/** A crowd along the line `foot`, in shades of the ground. */
export const audience = (width, foot, size, tone) =>
  crowd(width, foot, { size, rows: 2, lamps: 0, tones: [mix(tone, '#000', 62), mix(tone, '#000', 36)] });

/** The editions' names, each split at the letter in its accent colour. */
const names = { quilvo: ['quil', 'v', 'o', lime], merrowin: ['merro', 'w', 'in', colour.yellow] };

export function wordmark(middle, y, size, { name = 'quilvo', onPaper = false } = {}) {
  const [before, letter, after, accent] = names[name];
  const [fill, tone] = onPaper ? [colour.purple, colour.limeShade] : [white, accent];
  let x = middle - textWidth(name, size) / 2;
  return [
    [before, fill],
    [letter, tone],
    [after, fill],
  ]
    .map(([part, paint]) => {
      const drawn = text(part, x, y, size, paint, 900, 'start');
      x += textWidth(part, size);
      return drawn;
    })
    .join('');
}

/** Spots of light. Each is `[x, y, radius]` on the left half, and is mirrored on the right. */
export function stars(width, spots, tones = [lime, white, colour.yellow]) {
  const roll = dice(spots.length);
  return [...spots, ...spots.map(([x, y, r]) => [width - x, y, r])]
    .map(([x, y, r], i) => at(x, y, 1, star(0, 0, r, tones[i % tones.length]), roll(-25, 25)))
    .join('');
}

/** The colours of gold, silver and bronze. */
export const places = [
  { ordinal: '1st', light: '#ffd54f', dark: '#e69a00' },
  { ordinal: '2nd', light: '#e3e7f0', dark: '#9aa3b8' },
  { ordinal: '3rd', light: '#f0b183', dark: '#b9692f' },
];

/** A cup 100 high that stands on the point 0 0. */
export function trophy({ light, dark }) {
  const edge = `stroke="${ink}" stroke-width="2.500" stroke-linejoin="round"`;
  const handles = 'M-27-88h-15c0 20 6 30 21 33M27-88h15c0 20-6 30-21 33';
  return (
    `<path fill="none" stroke="${ink}" stroke-width="10" stroke-linejoin="round" d="${handles}"/><path fill="none" stroke="${dark}" stroke-width="5" stroke-linejoin="round" d="${handles}"/>` +
    `<path fill="${dark}" ${edge} d="M-6-44h12c0 14 3 20 11 26h-34c8-6 11-12 11-26z"/><path fill="${light}" ${edge} d="M-30-98h60c0 34-8 56-30 56s-30-22-30-56z"/>` +
    `${star(0, -73, 15, dark)}${box(-26, -18, 52, 18, 4, `fill="${colour.purple}" ${edge}`)}${box(-13, -12, 26, 6, 2, `fill="${light}"`)}`
  );
}

/**
 * The upper part of an A4 sheet, 2100 wide, down to `foot`: the title, and two of the band beside `centrepiece`.
 * Reduced colour leaves the paper white, to spare ink. Only examples bear the `name` of an edition: the client writes it
 * on what it prints.
 */
export function marquee({ title, subtitle, tone, full, band, foot, name }, centrepiece) {
  const spots = [
    [200, 190, 46],
    [470, 160, 28],
    [660, 230, 34],
    [170, 620, 32],
    [400, 590, 22],
  ];
  const ground = full
    ? `<svg width="2100" height="${foot}">${sunburst(2100, foot, tone, foot - 400)}${audience(2100, foot, 130, tone)}</svg>${box(0, foot, 2100, 22, 0, `fill="${lime}"`)}`
    : box(90, 90, 1920, foot - 90, 70, `fill="none" stroke="${tone}" stroke-width="14"`);
  const height = Math.min(760, foot - 660);
  return (
    ground +
    stars(2100, spots, full ? undefined : [colour.amber, tone]) +
    (name ? wordmark(1050, 240, 120, { name, onPaper: !full }) : '') +
    (full ? headline(title, 1050, 473, 198, mix(tone, '#000', 50)) : '') +
    headline(title, 1050, 460, 198, full ? white : tone) +
    text(subtitle, 1050, 580, 72, full ? lime : ink, 800) +
    centrepiece +
    player(band[0], 440, foot - 30, height, true) +
    player(band[1], 1660, foot - 30, height, true)
  );
}
