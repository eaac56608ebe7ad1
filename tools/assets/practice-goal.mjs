// The games before and after the day's practice, for the explanation of practice goals. Run: npx node tools/assets/practice-goal.mjs
import { withPainter } from './bitmaps.mjs';
import { colour, glyph, lettering, svg } from './elements.mjs';

/**
 * Used both for the drawing and for the saved picture, so one unit is one pixel.
 */
const [width, height] = [520, 170];
const modes = [
  ['Garage', 'speaker', colour.violet],
  ['Studio', 'microphone-variant', colour.teal],
  ['Jamming', 'guitar-electric', colour.pink],
];

/**
 * The glyph is taken as 24 units wide and high. Taking off half the size first makes `x` and `y`
 * the centre of the icon.
 */
const icon = (name, x, y, size) =>
  `<path transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 24})" fill="${colour.white}" d="${glyph(name)}"/>`;

function hub(isDone) {
  // Tiles start at 18, 184 and 350. With a width of 152 this leaves gaps of 14 and the same margin
  // of 18 at both ends.
  const tiles = modes.map(([title, prop, tone], place) => {
    const x = 18 + place * 166;
    // The first mode is open even before the practice is done.
    const isLocked = place > 0 && !isDone;
    const tile = `<rect x="${x}" y="28" width="152" height="124" rx="12" fill="${tone}"/>${icon(isLocked ? 'lock' : prop, x + 76, 76, 56)}${lettering(title, { x: x + 76, y: 136, size: 18, fill: colour.white })}`;
    return isLocked ? `<g opacity="0.4">${tile}</g>` : tile;
  });
  const left = isDone
    ? icon('check-bold', 154, 30, 22)
    : lettering('10', { x: 153, y: 37, size: 18, fill: colour.white });
  // The badge reaches over the top edge of the first tile, so it has to be drawn after the tiles.
  const badge = `<rect x="100" y="12" width="76" height="36" rx="18" fill="${isDone ? colour.green : colour.red}" stroke="${colour.white}" stroke-width="2"/>${icon('headphones', 123, 29, 24)}${left}`;
  return svg(
    width,
    height,
    `<rect width="${width}" height="${height}" rx="16" fill="${colour.ground}"/>${tiles.join('')}${badge}`,
  );
}

await withPainter(async ({ save }) => {
  await save('images/game_modes.png', hub(false), width, height, { flat: true });
  await save('images/game_modes_green.png', hub(true), width, height, { flat: true });
});
