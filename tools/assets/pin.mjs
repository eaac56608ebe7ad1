// Picture PINs: animals, and the keys of the PIN pad that carry them. Run: npx node tools/assets/pin.mjs
import { animals } from './animals.mjs';
import { lettering, svg, write } from './elements.mjs';

const keys = [
  ['panda', '#706f6f'],
  ['dog', '#ee7302'],
  ['zebra', '#18abe4'],
  ['sheep', '#be1922'],
  ['lion', '#9933cc'],
  ['crocodile', '#0f8d36'],
  ['cat', '#935f37'],
  ['donkey', '#d82c87'],
  ['elephant', '#2d2e82'],
  ['tortoise', '#16aaae'],
];

const shade = (hex, by) =>
  `#${hex.slice(1).replace(/../g, (pair) =>
    Math.round(parseInt(pair, 16) * by)
      .toString(16)
      .padStart(2, '0'),
  )}`;

/** The same drawing without colours, for the pad with high contrast. */
const grey = (drawing) =>
  drawing.replace(/#([0-9a-f]{6}|[0-9a-f]{3})\b/g, (hex, digits) => {
    const [r, g, b] =
      digits.length === 3
        ? [...digits].map((d) => parseInt(d + d, 16))
        : digits.match(/../g).map((d) => parseInt(d, 16));
    const level = Math.round(0.3 * r + 0.59 * g + 0.11 * b)
      .toString(16)
      .padStart(2, '0');
    return `#${level.repeat(3)}`;
  });

/** A key with a thick lower edge that disappears while it is pressed. */
function key(fill, face, { down, white }) {
  const [top, edge, line] = white
    ? [down ? '#d9d9d9' : '#ffffff', '#000000', '#000000']
    : [shade(fill, down ? 0.82 : 1), shade(fill, 0.6), shade(fill, 0.6)];
  return svg(
    160,
    124,
    `<rect x="3" y="11" width="154" height="110" rx="18" fill="${edge}"/><rect x="3" y="${down ? 9 : 3}" width="154" height="110" rx="18" fill="${top}" stroke="${line}" stroke-width="${white ? 4 : 0}"/>${white || down ? '' : '<path fill="#fff" opacity=".160" d="M21 3h118a18 18 0 0 1 18 18v14H3V21A18 18 0 0 1 21 3z"/>'}<g transform="translate(0 ${down ? 6 : 0})">${face}</g>`,
  );
}

function writeKeys(name, fill, face) {
  for (const down of [false, true])
    for (const white of [false, true])
      write(
        `pin/${name}-${down ? 'down' : 'up'}${white ? '-white' : ''}-key.svg`,
        key(fill, face(white), { down, white }),
      );
}

// On its own the donkey is never shown: the client asks for the unicorn in its place.
for (const [name, drawing] of Object.entries(animals))
  if (name !== 'donkey') write(`pin/${name}.svg`, svg(100, 100, drawing));

keys.forEach(([name, fill], digit) =>
  writeKeys(`${digit}-${name}`, fill, (white) => {
    const animal = white ? grey(animals[name]) : animals[name];
    const outline = white ? `<g stroke="#000" stroke-width="5" stroke-linejoin="round">${animal}</g>` : '';
    return `${lettering(String(digit), { x: 24, y: 34, size: 28, weight: 800, fill: white ? '#000000' : '#ffffff' })}<g transform="translate(41 11) scale(.940)">${outline}${animal}</g>`;
  }),
);

const sign = (path) => (white) =>
  `<g fill="none" stroke="${white ? '#000000' : '#ffffff'}" stroke-width="9" stroke-linecap="round" stroke-linejoin="round">${path}</g>`;
writeKeys(
  'delete',
  '#b3261e',
  sign('<path d="M62 32h52a6 6 0 0 1 6 6v40a6 6 0 0 1-6 6H62L38 58zM76 48l20 20M96 48 76 68"/>'),
);
writeKeys('enter', '#12803c', sign('<path d="m50 60 20 20 42-44"/>'));
