// Battle badges: a crest (square) and a pennant (narrow) for each colour and mark, or with a face of the band.
import { characters, head } from './characters.mjs';
import { bolt, colour, svg } from './elements.mjs';

/**
 * Each pair is the light tone and then the dark one. A key must equal the first word of a badge
 * name, since the loop below looks it up by that word.
 */
const shades = {
  Blue: ['#1e88e5', '#1463ad'],
  Green: ['#2e9e4f', '#1f7439'],
  Orange: ['#f57c00', '#bd5c00'],
  Pink: ['#e91e63', '#b01249'],
  Purple: ['#7e45d8', '#5a2ca8'],
  Red: ['#d32f2f', '#9c1f1f'],
  Yellow: ['#fbc02d', '#c99100'],
};

/** The marks, each drawn in a box from -12 to 12. */
const marks = {
  Bolt: bolt(0, 1, 1.35, colour.white),
  Cross: `<path stroke="${colour.white}" stroke-width="5" stroke-linecap="round" d="m-8-8 16 16M8-8-8 8"/>`,
  Reoccur: `<path fill="none" stroke="${colour.white}" stroke-width="4" stroke-linecap="round" d="M-9-2a9.500 9.500 0 0 1 16-5M9 2a9.500 9.500 0 0 1-16 5"/><path fill="${colour.white}" d="M12-13v10H2zM-12 13V3h10z"/>`,
};

/**
 * Layers go from back to front: a lime rim, the light tone over the whole shield, the dark tone
 * over its right half from x = 36, then `inside`.
 */
function crest([light, dark], inside) {
  return svg(
    72,
    72,
    `<path fill="${colour.lime}" d="M36 1 68 11v24c0 18-13 30-32 36C17 65 4 53 4 35V11z"/><path fill="${light}" d="m36 6 27 8.500V35c0 15-10 25-27 31C19 60 9 50 9 35V14.500z"/><path fill="${dark}" d="m36 6 27 8.500V35c0 15-10 25-27 31z"/>${inside}`,
  );
}

function pennant([light, dark], inside) {
  return svg(
    64,
    126,
    `<path fill="${colour.lime}" d="M4 0h56v122L32 106 4 122z"/><path fill="${light}" d="M9 0h46v114l-23-13-23 13z"/><path fill="${dark}" d="M32 0h23v114l-23-13z"/>${inside}`,
  );
}

export const battleBadges = {};
for (const name of [
  'BlueBolt BlueCross GreenCross GreenReoccur OrangeCross PinkBolt',
  'PinkCross PurpleBolt PurpleCross RedCross RedReoccur YellowCross',
].flatMap((row) => row.split(' '))) {
  // The colour ends before the second capital: BlueBolt gives Blue and Bolt, the keys for `shades`
  // and `marks`.
  const [, tone, mark] = name.match(/^(.[a-z]+)(.+)$/);
  // A mark 24 wide becomes 28.8 wide around (36, 35).
  battleBadges[`Tournaments${name}`] = crest(
    shades[tone],
    `<g transform="translate(36 35) scale(1.2)">${marks[mark]}</g>`,
  );
  battleBadges[`Tournaments${name}Narrow`] = pennant(
    shades[tone],
    `<g transform="translate(32 60) scale(1.250)">${marks[mark]}</g>`,
  );
}

export const faceBadges = {};
for (const [name, { accent }] of Object.entries(characters)) {
  // On the lime rim a lime accent would not stand out, so violet takes its place. The test
  // compares the strings of two palettes.
  const tones = [accent === colour.lime ? colour.violet : accent, colour.purple];
  // The head, 100 wide, shrinks to 52 and spans 10 to 62 of the 72.
  faceBadges[`Tournaments${name}`] = crest(tones, `<g transform="translate(10 8) scale(.520)">${head(name)}</g>`);
  faceBadges[`Tournaments${name}Narrow`] = pennant(
    tones,
    `<g transform="translate(3 28) scale(.580)">${head(name)}</g>`,
  );
}
