// The sheets that certificates are printed on, each in full and in reduced colour. Run: npx node tools/assets/certificates.mjs
// A unit is a tenth of a millimetre on A4. `CertService` writes name, speed and date into the places left empty here.
import { withPainter } from './bitmaps.mjs';
import { figure } from './characters.mjs';
import { colour, dice, star, svg, textWidth } from './elements.mjs';
import { a4Pixels, audience, box, mix, rule, stars, sunburst, text, wordmark } from './sheets.mjs';

const [width, height] = [2100, 2970];
const middle = width / 2;
const { ink, white, lime, yellow, amber } = colour;

/**
 * The statuses, the best first: file, title, the member of the band who congratulates, and the colours of ground and
 * ribbon.
 */
const statuses = [
  ['vorl-hero', 'Vorl Hero', 'Star', '#261167', amber],
  ['vorl-legend', 'Vorl Legend', 'Tev', '#4a2984', lime],
  ['vorlant', 'Vorlant', 'Electra', '#8a1250', yellow],
  ['headliner', 'Headliner', 'Spark', '#a3202b', yellow],
  ['support-act', 'Support Act', 'Dazzle', '#6a3fd0', '#ff9ec1'],
  ['breakthrough-artist', 'Breakthrough Artist', 'Air', '#11508f', '#7fd8ff'],
  ['unsigned-act', 'Unsigned Act', 'Vorx', '#27309c', lime],
  ['gigger', 'Gigger', 'Groove', '#0f6b52', amber],
  ['busker', 'Busker', 'Vibe', '#0b6a78', '#ffab70'],
  ['garage-vorler', 'Garage Vorler', 'Alto', '#b4480d', yellow],
  ['wannabe', 'Wannabe', 'Pop', '#c2185b', '#6fe0d6'],
];

/** Sparkles around the heading, each as x, y and size. */
const sparkles = [
  [190, 200, 46],
  [420, 160, 28],
  [610, 240, 36],
  [150, 450, 30],
  [270, 590, 22],
];

/**
 * The tails are drawn first, so that the band covers their inner ends. In reduced colour the fills
 * are white, and an outline in `tone` keeps the shape visible.
 */
function ribbon(title, y, { tone, accent, full }) {
  const words = title.toUpperCase();
  // Letters grow in proportion to their size, so the width at size 100 tells which size makes the
  // title 1400 wide: a width of 1000 gives 140. A short title stops at 200, where 600 would give
  // 233. The band is 1540 wide, which leaves at least 70 at each side.
  const size = Math.min(200, (100 * 1400) / textWidth(words, 100));
  const edge = full ? '' : `stroke="${tone}" stroke-width="10" stroke-linejoin="round"`;
  // The left tail with its notch of 85, and the triangle of the fold below the band. In reduced
  // colour the tail begins at 165 instead of 70, to stay within the frame lines at 90 and 122.
  const tail = `<path fill="${full ? mix(accent, tone, 72) : white}" ${edge} d="M400 ${y + 60}H${full ? 70 : 165}l85 150-85 150h${full ? 330 : 235}z"/><path fill="${tone}" d="M280 ${y + 300}h120v60z"/>`;
  const band = box(280, y, 1540, 300, 0, `fill="${full ? accent : white}" ${edge}`);
  // The right tail is the left one mirrored: x becomes 2100 - x. The baseline lies 0.35 of the
  // size below the band's middle, which centres the capitals.
  return `${tail}<g transform="translate(${width} 0) scale(-1 1)">${tail}</g>${band}${text(words, middle, y + 150 + size * 0.35, size, full ? ink : tone)}`;
}

/** A labelled box, for a text whose letters have their middle at `y`. */
const field = (label, x, y, w, { tone, full }) =>
  box(x, y - 90, w, 180, 36, `fill="${full ? mix(tone, white, 8) : white}" stroke="${tone}" stroke-width="6"`) +
  text(label, x + 40, y - 120, 44, tone, 800, 'start');

/** What all certificates share, around their `content`. Reduced colour leaves the paper white, to spare ink. */
function sheet(content, { tone, accent, full, character, heading = 'CERTIFICATE' }) {
  // Later shapes cover earlier ones: the white panel, from 700 to 2600, has to come after rays and
  // crowd to give the writing a plain ground.
  const ground = full
    ? sunburst(width, height, tone, 1250) +
      audience(width, height, 190, tone) +
      box(150, 700, 1800, 1900, 70, `fill="${white}"`)
    : box(0, 0, width, height, 0, `fill="${white}"`) +
      box(90, 90, width - 180, height - 180, 70, `fill="none" stroke="${tone}" stroke-width="14"`) +
      box(122, 122, width - 244, height - 244, 44, `fill="none" stroke="${accent}" stroke-width="7"`);
  // In reduced colour the head shrinks to nine tenths to fit the frame, and the shift of 105 keeps
  // it centred: 105 + 0.9 * 1050 = 1050. The darker heading, 14 lower, is a shadow and is left out
  // there.
  const head =
    `<g transform="${full ? '' : 'translate(105 90) scale(.9)'}">` +
    stars(width, sparkles, full ? [accent, white, yellow] : [accent, tone]) +
    wordmark(middle, 270, 150, { onPaper: !full }) +
    (full ? text(heading, middle, 514, 196, mix(tone, '#000', 50)) : '') +
    text(heading, middle, 500, 196, full ? white : tone) +
    text('FOR TIMES TABLES', middle, 610, 60, full ? accent : ink, 800) +
    '</g>';
  const signature = rule(260, 2440, 860, ink) + text('SIGNED', 260, 2510, 44, tone, 800, 'start');
  // `figure` fills a box of 300, so these scales give it 945 or 810 units.
  const [x, y, scale] = full ? [1195, 1830, 3.15] : [1240, 1960, 2.7];
  const player = `<g transform="translate(${x} ${y}) scale(${scale})">${figure(character)}</g>`;
  // The player comes last and so stands in front of the fields and the signature.
  return svg(width, height, ground + head + content + signature + player);
}

/**
 * `y` is the baseline of the name that is written in later, between the words above and the line
 * below; the preview writes its example at the same 1000 that `statusSheet` passes.
 */
const awarded = (y, tone) =>
  text('Proudly presented to', middle, y - 160, 62, ink, 600) + rule(300, y + 45, 1500, tone);

function statusSheet(rank, full) {
  const [, title, character, tone, accent] = statuses[rank];
  const look = { tone, accent, full, character };
  // The best rank, 0, lights all eleven stars and each further rank one less: rank 3 lights 11 - 3
  // = 8. The 5 is the index of the middle star, so it depends on the number of statuses.
  const rating = statuses.map((_, i) =>
    star(middle + (i - 5) * 125, 1725, 54, i < statuses.length - rank ? amber : '#e4e1ec', 5, 0.5),
  );
  const content =
    awarded(1000, tone) +
    text('for reaching the Vorl Status of', middle, 1170, 62, ink, 600) +
    ribbon(title, 1250, look) +
    rating.join('') +
    field('STUDIO SPEED', 260, 2050, 510, look) +
    field('DATE', 810, 2050, 530, look);
  return sheet(content, look);
}

function goneGreenSheet(full) {
  const look = { tone: '#0f6b52', accent: lime, full, character: 'Groove', heading: 'GONE GREEN' };
  const greens = ['#1f8a44', colour.green, '#57b85f'];
  const roll = dice(4);
  const tiles = Array.from({ length: 11 }, (_, i) => {
    // Six tiles above and five below. The lower row is set in by 115, half the step of 230, so
    // that both rows are centred on 1050. The index plus 2 gives the tables 2 to 12.
    const [x, y] = i < 6 ? [370 + i * 230, 800] : [485 + (i - 6) * 230, 1030];
    const green = greens[Math.floor(roll(0, greens.length))];
    const paint = full ? `fill="${green}"` : `fill="none" stroke="${green}" stroke-width="10"`;
    return box(x, y, 210, 210, 36, paint) + text(`${i + 2}×`, x + 105, y + 135, 84, full ? white : look.tone);
  });
  const content =
    tiles.join('') +
    awarded(1560, look.tone) +
    text('for turning every fact of the', middle, 1720, 62, ink, 600) +
    text('2 to 12 times tables green', middle, 1805, 62, ink, 600) +
    field('DATE', 260, 2122, 530, look);
  return sheet(content, look);
}

/** The certificate as the dialog shows it, with an example written on it. */
const preview = (full) =>
  statusSheet(3, full).replace(
    '</svg>',
    `${text('Sam Example', middle, 1000, 99, ink, 700)}${text('3.46 s/q', 300, 2085, 95, ink, 700, 'start')}${text('7 Mar 2024', 850, 2075, 74, ink, 700, 'start')}</svg>`,
  );

await withPainter(async ({ save }) => {
  for (const full of [true, false]) {
    const folder = full ? 'full-colour' : 'reduced-colour';
    for (const [rank, [file]] of statuses.entries()) {
      await save(`certificates/vorlstatus/${folder}/${file}.jpg`, statusSheet(rank, full), ...a4Pixels, {
        quality: 62,
      });
    }
    // 420 by 594 is a fifth of the sheet each way, so the proportions stay.
    await save(`certificates/vorlstatus/${folder}/vorlstatus-preview.jpg`, preview(full), 420, 594, { quality: 80 });
    await save(`certificates/gone-green/${folder}/gone-green-certificate.jpg`, goneGreenSheet(full), ...a4Pixels);
  }
});
