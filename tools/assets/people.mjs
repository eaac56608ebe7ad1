// The band in person, and what they earn and carry: characters, badges, status pictures, guitars. Run: npx node tools/assets/people.mjs
import { faceBadges } from './badges.mjs';
import { withPainter } from './bitmaps.mjs';
import { characters, figure } from './characters.mjs';
import { bolt, colour, star, svg, write } from './elements.mjs';
import { place } from './stage.mjs';

/**
 * Medals and figures share this 300 by 300 drawing area. The pixel size is chosen only when a
 * picture is saved, so one drawing can serve several sizes.
 */
const square = (drawing) => svg(300, 300, drawing);

/**
 * The files of the status pictures, from the slowest to the fastest; the client asks for one of them with the slip
 * "Artisit" in its name. The higher the status, the more stars and light are around the medal.
 */
const statuses = [
  'Wannabe',
  'Garage-Vorler',
  'Busker',
  'Gigger',
  'Unsigned-Act',
  'Breakthrough-Artisit',
  'Support-Act',
  'Headliner',
  'Vorlant',
  'Vorl-Legend',
  'Vorl-Hero',
];
/**
 * Each row is light, dark and shine, in the order in which `medal` unpacks it. A row serves three
 * levels in a row, and the last one serves levels 9 and 10.
 */
const metals = [
  ['#b9744a', '#8a4f2c', '#dba27f'],
  ['#b7bfcc', '#7f8a9c', '#e3e8f0'],
  ['#f5b921', '#b97f00', '#ffe08a'],
  ['#9b6bff', '#5a2ca8', '#d3bdff'],
];
/**
 * One emblem for each entry of `statuses`, in the same order, because `medal` picks it by level.
 * They are drawn around the origin, since the medal moves them to its own centre. A status added
 * without an emblem would put the word "undefined" into the drawing.
 */
const emblems = [
  '<path fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" d="M-16 22V-24l34-8v44"/><circle cx="-24" cy="23" r="11" fill="#fff"/><circle cx="10" cy="14" r="11" fill="#fff"/>',
  place('amp', 0, 32, 0.85),
  place('mic', 0, 44, 0.85),
  place('drum', 0, 34, 0.82),
  place('speaker', 0, 42, 0.64),
  place('guitar', -4, 44, 0.72),
  place('guitar2', -4, 44, 0.72),
  place('kit', 0, 30, 0.62),
  bolt(0, 2, 4.2, '#fff'),
  star(0, 2, 46, '#fff'),
  `<path fill="#fff" d="M-42 26-48-24l24 18L0-38l24 32 24-18-6 50z"/><path fill="${colour.lime}" d="M-41 32h82v10h-82z"/>`,
];
/**
 * Everything on the medal follows from the level, which counts from 0. The metal changes with
 * every third level and the small stars count the steps within it: level 7 gives the third metal
 * and 7 % 3 + 1 = 2 stars.
 */
function medal(level) {
  // Levels 0 to 10 reach rows 0 to 3 by the division alone. The upper limit matters only from
  // level 12 on, where the division would point past the last row.
  const [light, dark, shine] = metals[Math.min(3, Math.floor(level / 3))];
  const rays = level > 5 ? star(150, 128, 128, colour.lime, 16, 0.86) : '';
  // Half of the row's span is taken off each position, so that the stars stay centred on x = 150
  // however many there are. Two stars stand at 127 and 173, three at 104, 150 and 196.
  const stars = Array.from({ length: (level % 3) + 1 }, (_, i) =>
    star(150 + (i - (level % 3) / 2) * 46, 266, 22, colour.yellow),
  ).join('');
  // The order of the parts is their depth: the ribbon tails lie at the back, then the rays, then
  // the discs from the largest to the smallest, and the emblem and stars on top.
  return square(
    `<path fill="${colour.pink}" d="m92 196-26 78 38-12 24 30 20-72z"/><path fill="#b01249" d="m208 196 26 78-38-12-24 30-20-72z"/>${rays}<circle cx="150" cy="128" r="108" fill="${dark}"/><circle cx="150" cy="124" r="104" fill="${light}"/><circle cx="150" cy="124" r="82" fill="${dark}"/><circle cx="150" cy="127" r="79" fill="${colour.purple}"/><path fill="${shine}" opacity=".700" d="M64 66a104 104 0 0 1 62-43l6 12a92 92 0 0 0-57 39z"/><g transform="translate(150 127)">${emblems[level]}</g>${stars}`,
  );
}

/** A tall electric guitar that stands behind the score ladder; `line` alone draws just its outline. */
function tallGuitar({ body, edge, neck = '#5b3420', line }) {
  // With `line`, the colour passed in is ignored and each shape becomes an unfilled stroke. That
  // is why the outline guitars can leave out `body` and `edge`: neither value reaches the drawing.
  const paint = (fill) =>
    line ? `fill="none" stroke="${line}" stroke-width="5" stroke-linejoin="round"` : `fill="${fill}"`;
  // Twelve frets, 34 units apart from y = 150 to y = 524, each a little narrower than the neck
  // that they lie on.
  const frets = Array.from({ length: 12 }, (_, i) => `M134 ${150 + i * 34}h32`).join('');
  // The coloured body and its plate are left out of an outline. Frets and strings are strokes in
  // either case, so they don't go through `paint` and only swap their colour for `line`.
  return svg(
    300,
    900,
    `<path ${paint(edge)} d="M150 560c-30-40-90-46-96 2-4 36 22 48 4 88-22 48-50 76-40 138 10 60 66 92 132 92s122-32 132-92c10-62-18-90-40-138-18-40 8-52 4-88-6-48-66-42-96-2z"/>${line ? '' : `<path fill="${body}" d="M150 580c-26-36-76-42-80-4-2 30 22 48 4 92-20 46-46 70-38 120 8 48 56 76 114 76s106-28 114-76c8-50-18-74-38-120-18-44 6-62 4-92-4-38-54-32-80 4z"/><path fill="#fff" opacity=".880" d="M118 600h64l32 120c4 36-20 56-64 56s-68-20-64-56z"/>`}<path ${paint(neck)} d="M132 120h36v500h-36z"/><path ${paint(edge)} d="M124 20c14-12 40-12 54 2l-8 100h-40z"/><path fill="none" stroke="${line ?? '#e8dcc8'}" stroke-width="3" d="${frets}"/><g ${paint(colour.ink)}><rect x="112" y="650" width="76" height="18" rx="8"/><rect x="112" y="694" width="76" height="18" rx="8"/><rect x="106" y="744" width="88" height="16" rx="6"/></g><path stroke="${line ?? '#f4efe6'}" stroke-width="1.500" d="M140 60v690M147 60v690M153 60v690M160 60v690"/><g ${paint('#f4efe6')}><circle cx="118" cy="48" r="7"/><circle cx="118" cy="76" r="7"/><circle cx="182" cy="48" r="7"/><circle cx="182" cy="76" r="7"/></g>`,
  );
}
/**
 * The keys become file names under `game/`. An entry holds either `body` and `edge` for a painted
 * guitar or `line` alone for an outline.
 */
const guitars = {
  'deep-purple-guitar': { body: '#7e45d8', edge: '#4a2984' },
  'floyd-pink-guitar': { body: '#f0468a', edge: '#a3124a' },
  'satellite-blue-guitar': { body: '#3a9bf0', edge: '#14599c' },
  'green-day-guitar': { body: '#43b649', edge: '#1f7439' },
  'yellow-submarine-guitar': { body: '#ffd23e', edge: '#c99100' },
  'guitar-outline-yellow': { line: '#ffeb3b' },
  'guitar-outline-darkblue': { line: '#0b1f5c' },
  'guitar-outline-black': { line: '#000000' },
};
for (const [name, look] of Object.entries(guitars)) write(`game/${name}.svg`, tallGuitar(look));

/**
 * The black shape is a shadow, set 6 units to the right and 12 down. It has to come first so that
 * the coloured bubble covers all but its rim.
 */
const bubble = (fill) =>
  svg(
    480,
    300,
    `<path fill="#000" opacity=".250" d="M46 20h400c18 0 30 12 30 30v180c0 18-12 30-30 30H110l-70 36 14-40c-16-2-26-14-26-30V50c0-18 4-30 18-30z"/><path fill="${fill}" d="M40 8h400c18 0 30 12 30 30v180c0 18-12 30-30 30H104l-76 38 16-42C24 240 10 234 10 218V38C10 20 22 8 40 8z"/>`,
  );

/**
 * The headphones are drawn around x = 0 and reach 40 units to each side before scaling. At size
 * 1.25 around x = 60 they fill 10 to 110 of a picture 120 wide.
 */
const phones = (x, size, tone) =>
  `<g transform="translate(${x} 60) scale(${size})"><path fill="none" stroke="${tone}" stroke-width="9" stroke-linecap="round" d="M-30 12V0a30 30 0 0 1 60 0v12"/><rect x="-40" y="6" width="18" height="30" rx="8" fill="${colour.lime}"/><rect x="22" y="6" width="18" height="30" rx="8" fill="${colour.lime}"/></g>`;

const flat = { flat: true };

await withPainter(async ({ save }) => {
  // A character's name is also the key of its two badges. A new entry in `characters` therefore
  // needs both `Tournaments<name>` and `Tournaments<name>Narrow` in `faceBadges`, or `save` is
  // handed undefined.
  for (const name of Object.keys(characters)) {
    await save(`images/characters/${name}.png`, square(figure(name)), 480, 480, flat);
    await save(`images/tournaments/Tournaments${name}.png`, faceBadges[`Tournaments${name}`], 240, 240, flat);
    await save(
      `images/tournaments/Tournaments${name}Narrow.png`,
      faceBadges[`Tournaments${name}Narrow`],
      128,
      252,
      flat,
    );
  }
  const tev = (pose) => square(figure('Tev', { pose }));
  await save('images/tev-character2.png', tev(['hip', 'wave']), 640, 640, flat);
  // A list of paths writes the same picture to each of them.
  await save(['images/Tev.png', 'images/ruza/tev.png'], tev(['up', 'up']), 480, 480, flat);
  await save('images/tev-left.png', tev(['out', 'hip']), 480, 480, flat);
  await save('images/star-character.png', square(figure('Star', { pose: ['hip', 'wave'] })), 480, 480, flat);
  // The position in `statuses` is the level. Moving a name in that list changes its metal, its
  // stars and its emblem all at once.
  for (let level = 0; level < statuses.length; level++)
    await save(`images/Trophy/${statuses[level]}.png`, medal(level), 420, 420);
  for (const [name, fill] of Object.entries({ pink: colour.pink, orange: colour.orange, blue: colour.blue }))
    await save(`images/${name}-speech-bubble.png`, bubble(fill), 720, 450);
  await save('play2/single-player-icon.png', svg(120, 120, phones(60, 1.25, '#fff')), 240, 240);
  // The two pairs overlap between x = 52 and x = 70. The white one comes second and so lies in
  // front.
  await save(
    'play2/multiplayer-icon.png',
    svg(120, 120, phones(38, 0.8, '#d3bdff') + phones(84, 0.8, '#fff')),
    240,
    240,
  );
});
