// Logos and app icons. Run: npx node tools/assets/logos.mjs
import { withPainter } from './bitmaps.mjs';
import { colour, lettering, svg, textWidth, write } from './elements.mjs';

/**
 * A name in heavy round letters with one of them in the accent colour. `edge` lays a dark outline and a thick lower
 * side around it, so that it reads on any ground. `line` is a smaller text below.
 */
function wordmark(text, { fill = colour.white, accent = colour.lime, letter = 'v', edge, line } = {}) {
  const size = 100;
  const [before, after] = text.split(letter);
  const parts = [
    [before, fill],
    [letter, accent],
    [after, fill],
  ];
  // The dot of an "i" rises a little above the line.
  const pad = size * (edge ? 0.09 : 0.04);
  const width = Math.ceil(textWidth(text, size) + 2 * pad);
  const baseline = size * 0.79 + pad;
  let x = pad;
  const letters = parts
    .map(([part, tone]) => {
      const drawn = lettering(part, { x, y: baseline, size, anchor: 'start', fill: tone });
      x += textWidth(part, size);
      return drawn;
    })
    .join('');
  const dark = letters.replace(/fill="[^"]+"/g, '');
  // The outline is thick enough to fill the eyes of "q" and "o": they are cut out again, but for a thin rim.
  const eyes = `<mask id="eyes"><path fill="#fff" d="M${-size} ${-size}h${width + 2 * size}v${3 * size}h-${width + 2 * size}z"/><g stroke="#fff" stroke-width="${size * 0.05}">${counters(dark)}</g></mask>`;
  const behind = edge
    ? `${eyes}<g mask="url(#eyes)" fill="${edge}" stroke="${edge}" stroke-width="${size * 0.12}" stroke-linejoin="round">${dark}<g transform="translate(0 ${size * 0.06})">${dark}</g></g>`
    : '';
  let height = Math.ceil(size * 1.02 + 2 * pad + (edge ? size * 0.04 : 0));
  let below = '';
  if (line) {
    const small = (size * 0.27 * width) / Math.max(width, textWidth(line, size * 0.27, 800));
    below = lettering(line, { x: width / 2, y: height + small * 0.8, size: small, weight: 800, fill });
    height += Math.ceil(small * 1.15);
  }
  return { width, height, body: behind + letters + below };
}

/** The inner outlines of drawn letters: those that run against the others. */
function counters(letters) {
  const outlines = [...letters.matchAll(/ d="([^"]+)"/g)].flatMap(([, d]) => d.match(/M[^M]+/g));
  const isCounter = (outline) => {
    const points = [...outline.matchAll(/(-?[\d.]+) (-?[\d.]+)(?=[A-Z]|$)/g)].map(([, x, y]) => [Number(x), Number(y)]);
    const area = points.reduce((sum, [x, y], i) => {
      const [nextX, nextY] = points[(i + 1) % points.length];
      return sum + x * nextY - nextX * y;
    }, 0);
    return area < 0;
  };
  return outlines
    .filter(isCounter)
    .map((outline) => `<path d="${outline}"/>`)
    .join('');
}

const logo = (text, options) => {
  const { width, height, body } = wordmark(text, options);
  return { width, height, drawing: svg(width, height, body) };
};

const edge = '#1a0b4b';
const quilvo = logo('quilvo', { edge });
const quilvoLines = logo('quilvo', { line: 'LEARN YOUR TABLES' });
const cogwickEdge = '#123940';
const merrowin = { letter: 'w', accent: colour.yellow };
const cogwick = { letter: 'w', accent: colour.yellow };

/** The start page's logo: the name before a row of sound bars, in the proportions that the pages keep free for it. */
function loginLogo({ drawing, width, height }, tones) {
  const [across, tall] = [738.25, 401.68];
  const [w, h] = [across - 10, ((across - 10) * height) / width];
  const foot = tall - 0.7 * h;
  const bars = [58, 104, 150, 118, 176, 222, 176, 118, 150, 104, 58].map((level, i) => {
    const [x, top] = [84 + i * 53, 268 - level];
    return `<rect x="${x}" y="${top}" width="36" height="${foot - top}" rx="18" fill="${tones[i % tones.length]}"/>`;
  });
  const name = drawing
    .trim()
    .replace(/width="\d+" height="\d+"/, `x="5" y="${tall - h - 2}" width="${w}" height="${h}"`);
  const behind = bars.join('').replace(/fill="[^"]+"/g, '');
  return {
    width: across,
    height: tall,
    drawing: svg(
      across,
      tall,
      `<g fill="${edge}" stroke="${edge}" stroke-width="16">${behind}</g>${bars.join('')}${name}`,
    ),
  };
}

const vectors = {
  'logo/qlvo_login_logo.svg': loginLogo(quilvo, [colour.violet, colour.pink, colour.lime]),
  'logo/qlvo-logo.svg': quilvo,
  'logo/qlvo-header-logo.svg': logo('quilvo'),
  'logo/qlvo_logo_2_lines.svg': quilvoLines,
  'images/app-logo.svg': quilvo,
  'logo/cogwick-logo.svg': logo('cogwick', { ...cogwick, edge: cogwickEdge }),
  'logo/cogwick-logo-flat.svg': logo('cogwick', cogwick),
  'privacy-notice/cogwick-logo.svg': logo('cogwick', { ...cogwick, edge: cogwickEdge }),
  'logo/mrw_login_logo.svg': loginLogo(logo('merrowin', { ...merrowin, edge }), [
    '#2f6fd6',
    colour.teal,
    colour.yellow,
  ]),
  'logo/mrw-logo.svg': logo('merrowin', merrowin),
  'logo/dranvel-white-logo.svg': logo('dranvel', { accent: colour.white }),
};
for (const [file, { drawing }] of Object.entries(vectors)) write(file, drawing);

/** The q with its lime product sign; `round` is the corner of the tile, 0 where the system cuts the corners itself. */
const appIcon = (round) =>
  svg(
    96,
    96,
    `<rect width="96" height="96" rx="${round}" fill="${colour.purple}"/><path fill="${colour.violet}" opacity=".550" d="M30 0h26l26 96H16z"/>${lettering('q', { x: 38, y: 64, size: 82, fill: colour.white })}<path stroke="${colour.lime}" stroke-width="8.500" stroke-linecap="round" d="m73 13 11 11m0-11L73 24"/>`,
  );
write('app_icons/favicon.svg', appIcon(20));

/** An .ico file is a short table in front of ordinary PNG pictures. */
function ico(pictures) {
  const table = Buffer.alloc(6 + 16 * pictures.length);
  table.writeUInt16LE(1, 2);
  table.writeUInt16LE(pictures.length, 4);
  let offset = table.length;
  pictures.forEach(({ size, png }, i) => {
    const entry = 6 + 16 * i;
    table.writeUInt8(size, entry);
    table.writeUInt8(size, entry + 1);
    table.writeUInt16LE(1, entry + 4);
    table.writeUInt16LE(32, entry + 6);
    table.writeUInt32LE(png.length, entry + 8);
    table.writeUInt32LE(offset, entry + 12);
    offset += png.length;
  });
  return Buffer.concat([table, ...pictures.map(({ png }) => png)]);
}

await withPainter(async ({ draw, save }) => {
  const sized = async (files, { drawing, width, height }, target) =>
    save(files, drawing, target, Math.round((target * height) / width));
  await sized(
    ['logo/cogwick-logo.png', 'images/cogwick-logo.png'],
    logo('cogwick', { ...cogwick, edge: cogwickEdge }),
    640,
  );
  await sized(['images/leaderboards/logo.png'], quilvo, 480);
  await sized(['logo/mrw_logo_2_lines_small.png'], logo('merrowin', { ...merrowin, line: 'LEARN YOUR TABLES' }), 400);
  await sized(
    ['game/black-qlvo-logo.png', 'logo/black-qlvo-logo.png'],
    logo('quilvo', { fill: '#000', accent: '#000' }),
    410,
  );

  const feather = (y, length) => `<path d="M0 ${y}h-${length}c-10 0-12 12-2 13H0z"/>`;
  const wing = feather(0, 90) + feather(18, 66) + feather(36, 42);
  const winged = (text, options) => {
    const { width, height, body } = wordmark(text, { ...options, edge });
    const wings = `<g fill="${colour.pink}"><g transform="translate(104 42)">${wing}</g><g transform="matrix(-1 0 0 1 ${width + 96} 42)">${wing}</g></g>`;
    const drawing = svg(width + 200, height, `${wings}<g transform="translate(100 0)">${body}</g>`);
    return { width: width + 200, height, drawing };
  };
  await sized(['logo/qlvo-logo-wings-colour.png'], winged('quilvo'), 720);
  await sized(['mrw/logo/qlvo-logo-wings-colour.png'], winged('merrowin', merrowin), 720);

  // At the head of printed sheets, all of one size; `laySheet` puts them there.
  const onWhite = { fill: colour.purple, accent: colour.limeShade };
  for (const [file, { width, body }] of Object.entries({
    'logo/print-name.png': wordmark('quilvo'),
    'logo/print-name-on-white.png': wordmark('quilvo', onWhite),
    'mrw/logo/print-name.png': wordmark('merrowin', merrowin),
    'mrw/logo/print-name-on-white.png': wordmark('merrowin', { ...onWhite, letter: 'w', accent: '#e69a00' }),
  })) {
    const name = svg(540, 110, `<g transform="translate(${(540 - width) / 2} 0)">${body}</g>`);
    await save(file, name, 648, 132, { flat: true });
  }

  await save('app_icons/favicon-96x96.png', appIcon(20), 96, 96);
  await save('app_icons/QLVO apple-touch-icon.png', appIcon(0), 180, 180);
  const pictures = [];
  for (const size of [16, 32, 48]) pictures.push({ size, png: await draw(appIcon(20), size, size) });
  const icon = ico(pictures);
  write('app_icons/favicon.ico', icon);
  write('icons/favicon.ico', icon);
});
