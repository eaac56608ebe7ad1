// Previews of what a setting does: the answer panel, the hub and the sounds, switched on and off. Run: npx node tools/assets/settings.mjs
import { withPainter } from './bitmaps.mjs';
import { colour, glyph, lettering, svg } from './elements.mjs';
import { scene } from './scenes.mjs';
import { beams, ground, lights } from './stage.mjs';

/**
 * Some drawings below repeat these numbers as literals, such as the 560 by 360 backgrounds in
 * `hub` and the centre 280 180 of the big signs, so a new size has to be carried through there
 * too.
 */
const [width, height] = [560, 360];
const text = (value, x, y, size, fill, more) => lettering(value, { x, y, size, weight: 800, fill, ...more });

/**
 * Kept apart from `schemes` because it is also the default look of `panel`.
 */
const purple = { panel: '#4527a0', edge: '#1a0b4b', key: '#7e4fd6', ink: '#ffffff', light: lights.purple };
/** Coloured themes have a stage behind them; the others are two colours and nothing else. */
const schemes = {
  'deep-purple': purple,
  'satellite-blues': { panel: '#0f4f8c', edge: '#06213d', key: '#2f8fd0', ink: '#ffffff', light: lights.blue },
  'floyd-pink': { panel: '#9c1458', edge: '#3c0420', key: '#e0468c', ink: '#ffffff', light: lights.pink },
  'submarine-yellow': { panel: '#b98300', edge: '#4a3200', key: '#ffd23e', ink: '#2b1d00', light: lights.orange },
  'green-day': { panel: '#17693a', edge: '#05301a', key: '#43b649', ink: '#ffffff', light: lights.green },
  'black-on-white': { ground: '#ffffff', ink: '#000000' },
  'yellow-on-blue': { ground: '#00206b', ink: '#ffeb3b' },
  'black-on-yellow': { ground: '#ffee58', ink: '#000000' },
  'yellow-on-black': { ground: '#000000', ink: '#ffeb3b' },
  'black-on-blue': { ground: '#9fd3ff', ink: '#000000' },
  'black-on-peach': { ground: '#ffd7b5', ink: '#000000' },
  'dark-blue-on-cream': { ground: '#fff8dc', ink: '#0b1f5c' },
};

/** The answer panel on its stage, small. */
function panel(look = purple, { clock = true, score = true, numpad = true, inverted = false, plain = false } = {}) {
  // Only two-colour themes have a `ground`, so this is both their background colour and the switch
  // for every choice between flat and coloured below.
  const flat = look.ground;
  // A flat theme ignores the fill that the caller passes: the box gets the ground colour and an
  // outline in ink, without which it would vanish into the background.
  const box = (x, y, w, h, fill, r = 6) =>
    `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${flat ?? fill}"${flat ? ` stroke="${look.ink}" stroke-width="2"` : ''}/>`;
  // A flat theme wins over `plain`, and only the garage scene uses the theme's light.
  const behind = flat
    ? `<rect width="${width}" height="${height}" fill="${flat}"/>`
    : plain
      ? `<rect width="${width}" height="${height}" fill="#2a1170"/>`
      : scene('garage', width, height, { open: true, light: look.light });
  // One character is one key. `<` and `>` stand for the erase and confirm keys, and are turned
  // into icons below.
  const rows = ['123', '456', '789', '<0>'];
  // The splice takes the three digit rows out before they are put back in reverse, which gives
  // 789, 456, 123. The row with 0 is never taken out, so it stays at the bottom.
  if (inverted) rows.unshift(...rows.splice(0, 3).reverse());
  const keys = rows.flatMap((row, r) =>
    [...row].map((key, c) => {
      // Keys are 58 by 42, so steps of 63 and 48 leave gaps of 5 and 6. The last key, column 2 of
      // row 3, starts at 314 296 and ends at 372 338, inside the inner panel, which ends at 379
      // 347.
      const [x, y] = [188 + c * 63, 152 + r * 48];
      // Erase is red and confirm is green in every coloured theme; in a flat one `box` drops these
      // fills.
      const fill = key === '<' ? '#a52a2a' : key === '>' ? '#12803c' : look.key;
      // A theme's ink is chosen for its own key colour. In submarine-yellow the digits are dark on
      // yellow, while the signs on red and green stay white.
      const ink = flat || (key !== '<' && key !== '>') ? look.ink : '#ffffff';
      // Undefined for a digit, which is how the next step tells icons from text.
      const sign = { '<': 'backspace-outline', '>': 'check-bold' }[key];
      const face = sign
        ? `<path fill="${ink}" transform="translate(${x + 18} ${y + 9})" d="${glyph(sign)}"/>`
        : text(key, x + 29, y + 30, 24, ink);
      return box(x, y, 58, 42, fill) + face;
    }),
  );
  // Later shapes cover earlier ones, so the order runs from the background through the panel to
  // its contents. The inner box is 6 smaller each way and starts 3 further in, which leaves a rim
  // of 3 with or without the number pad: 338 and 332 high, or 134 and 128. A clock or score that
  // is switched off leaves its place empty, and nothing else moves. The keys are always built, but
  // only drawn with `numpad`.
  return svg(
    width,
    height,
    `${behind}${box(178, 12, 204, numpad ? 338 : 134, look.edge, 12)}${box(181, 15, 198, numpad ? 332 : 128, look.panel, 10)}${clock ? box(190, 34, 38, 24, '#123a6b') + text('37', 209, 51, 15, flat ? look.ink : '#4fe3ff') : ''}${score ? box(332, 22, 38, 22, '#0b4a1c') + text('14', 351, 38, 14, flat ? look.ink : '#5dff7a') + box(332, 50, 38, 22, '#6b0f14') + text('1', 351, 66, 14, flat ? look.ink : '#ff8a8a') : ''}${box(236, 28, 88, 38, '#1c1726')}${text('7 × 8', 280, 55, 22, flat ? look.ink : '#ffffff')}${text('=', 204, 117, 30, flat ? look.ink : colour.lime)}${box(224, 88, 146, 42, '#ffffff')}${text('56', 297, 118, 25, flat ? look.ink : '#1c1235')}${numpad ? keys.join('') : ''}`,
  );
}

/** The hub with three cards that both editions have, in the type and colours that the setting gives. */
function hub({ size = 20, weight = 800, family, plain, tones = [colour.violet, '#1976d2', '#c2185b'] } = {}) {
  const ink = plain ? '#000000' : colour.purple;
  // The name, tone and icon of a card are matched by index, so a fourth card needs an entry in all
  // three lists.
  const cards = ['Shop', 'Stats', 'Bands'].map((name, i) => {
    // Cards are 160 wide and start at 24, 200 and 376. The last ends at 536, so both margins are
    // 24.
    const x = 24 + i * 176;
    // Only the top corners are rounded, with the card's own radius of 12, and the picture ends
    // square at 200, halfway down the card. The plain hub has no pictures, so there `tones` has no
    // effect.
    const picture = plain
      ? ''
      : `<path fill="${tones[i]}" d="M${x} 112a12 12 0 0 1 12-12h136a12 12 0 0 1 12 12v88H${x}z"/><path fill="#fff" transform="translate(${x + 50} 118) scale(2.500)" d="${glyph(['shopping', 'chart-bar', 'account-group'][i])}"/>`;
    // The card keeps its size whatever the setting, so a larger name has to fit within the same
    // 160.
    return `<rect x="${x}" y="100" width="160" height="200" rx="12" fill="#fff"${plain ? ' stroke="#000" stroke-width="3"' : ''}/>${picture}${lettering(name, { x: x + 80, y: 240, size, weight, family, fill: ink })}<rect x="${x + 22}" y="262" width="116" height="8" rx="4" fill="${ink}" opacity=".300"/>`;
  });
  // The line at 62 marks where the coloured header would end.
  const behind = plain
    ? '<rect width="560" height="360" fill="#fff"/><path stroke="#000" stroke-width="3" d="M0 62h560"/>'
    : `${ground(width, height, lights.purple)}<rect width="560" height="62" fill="${colour.purple}"/>`;
  // The title grows with the setting: size 20 gives 24, and 30 gives 36.
  return svg(
    width,
    height,
    `${behind}${lettering('Play', { x: 70, y: 40, size: size * 1.2, weight, family, fill: plain ? '#000' : colour.lime })}${cards.join('')}`,
  );
}

/** One big sign on the stage; switched off, the light is out. */
const sign = (name, on) =>
  svg(
    width,
    height,
    `${ground(width, height, on ? lights.purple : { top: '#4a4658', foot: '#1d1b26' })}${on ? beams(width, height, lights.purple, { number: 4 }) : ''}<circle cx="280" cy="180" r="108" fill="${on ? colour.lime : '#77738a'}"/><path fill="${on ? colour.ink : '#d9d6e4'}" transform="translate(208 108) scale(6)" d="${glyph(name)}"/>`,
  );

/**
 * The ring is about 578 round (2π × 92), so a dash of 420 draws nearly three quarters of it. The
 * gap of 600 is longer than what remains, so no second dash begins. A circle's stroke starts at
 * the right; the turn of -90 moves that to the top.
 */
const count = (value) =>
  `<circle cx="280" cy="180" r="92" fill="#0d0428" opacity=".850"/><circle cx="280" cy="180" r="92" fill="none" stroke="${colour.lime}" stroke-width="11" stroke-dasharray="420 600" stroke-linecap="round" transform="rotate(-90 280 180)"/>${text(value, 280, 222, 118, '#ffffff')}`;
/**
 * Five bolts in steps of 90, the first three lit and the other two faint, as a countdown that
 * stands still.
 */
const marks = [0, 1, 2, 3, 4]
  .map(
    (i) =>
      `<path fill="${i < 3 ? colour.lime : '#ffffff'}" opacity="${i < 3 ? 1 : 0.35}" transform="translate(${62 + i * 90} 140) scale(3.300)" d="${glyph('lightning-bolt')}"/>`,
  )
  .join('');

/**
 * The keys are file names and the values finished SVG text; nothing is painted until the end. The
 * spread at the bottom gives every scheme a file ending in `2.png`, so deep-purple has both a JPEG
 * and a PNG. A new scheme gets its PNG by itself, but a JPEG needs its own line.
 */
const pictures = {
  'keypad-setting-standard.png': panel(),
  'keypad-setting-hide-clock.png': panel(purple, { clock: false }),
  'keypad-setting-hide-score.png': panel(purple, { score: false }),
  'keypad-setting-hide-numpad.png': panel(purple, { numpad: false }),
  'keypad-setting-inverted.png': panel(purple, { inverted: true }),
  'keypad-setting-not-inverted.png': panel(),
  'keypad-setting-plain-background.png': panel(purple, { plain: true }),
  'keypad-setting-animated-countdown.png': svg(
    width,
    height,
    scene('garage', width, height, { open: true }) + count('3'),
  ),
  'keypad-setting-non-animated-countdown.png': svg(
    width,
    height,
    `<rect width="560" height="360" fill="#2a1170"/>${marks}`,
  ),
  'user-setting-standard.png': hub(),
  'user-setting-huge.png': hub({ size: 30 }),
  'user-setting-lexie.png': hub({ size: 21, weight: 700, family: 'opendyslexic' }),
  'user-setting-declutter.png': hub({ plain: true }),
  'user-setting-colour-blind.png': hub({ tones: ['#0072b2', '#e69f00', '#009e73'] }),
  'colour-scheme-deep-purple.jpg': panel(),
  'colour-scheme-satellite-blues.jpg': panel(schemes['satellite-blues']),
  'colour-scheme-floyd-pink.jpg': panel(schemes['floyd-pink']),
  ...Object.fromEntries(Object.entries(schemes).map(([name, look]) => [`colour-scheme-${name}2.png`, panel(look)])),
};
// The icons are listed in pairs because their names follow no single pattern: the music icon has
// no suffix when on, and anonymise swaps two different icons.
for (const [name, on, off] of [
  ['anonymise', 'incognito', 'account'],
  ['sound-effects', 'volume-high', 'volume-off'],
  ['music', 'music', 'music-off'],
  ['vibration', 'vibrate', 'vibrate-off'],
  ['mic', 'microphone', 'microphone-off'],
  ['question-reader', 'ear-hearing', 'ear-hearing-off'],
]) {
  pictures[`${name}-on.jpg`] = sign(on, true);
  pictures[`${name}-off.jpg`] = sign(off, false);
}

await withPainter(async ({ save }) => {
  const view = { quality: 80, whole: true };
  // Each picture is awaited before the next is begun.
  for (const [name, drawing] of Object.entries(pictures))
    await save(`images/settings/${name}`, drawing, width, height, view);
  // The two displays between which one can choose before signing in.
  await save('images/standard.png', hub(), width, height, view);
  // Combines what the previews above show separately: no pictures or colour, a larger size and the
  // other font.
  await save(
    'images/high-vis.png',
    hub({ plain: true, size: 23, weight: 700, family: 'opendyslexic' }),
    width,
    height,
    view,
  );
});
