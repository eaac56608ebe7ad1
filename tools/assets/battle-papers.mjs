// The posters, social pictures and slides of battles, their tiles, and the poster of a tournament between schools.
// Run: npx node tools/assets/battle-papers.mjs. The client writes names and dates into the places left empty here.
import { withPainter } from './bitmaps.mjs';
import { colour, glyph, svg } from './elements.mjs';
import {
  a4Pixels,
  at,
  audience,
  box,
  headline,
  marquee,
  mix,
  places,
  player,
  rule,
  stars,
  sunburst,
  text,
  trophy,
  wordmark,
} from './sheets.mjs';
import { confetti, place } from './stage.mjs';

const { ink, white, lime, pink, purple, ground } = colour;
const title = 'VIVOVO VO VUZ UDORE';
const cup = trophy(places[0]);
const filled = (fill) => `fill="${fill}"`;
/**
 * The night-coloured copy has to come first, so that the words cover all of it but the part that
 * shows below them, 6 % of the size lower: 6.6 units at size 110.
 */
const shadowed = (words, x, y, size, fill = white) =>
  headline(words, x, y + size * 0.06, size, colour.night) + headline(words, x, y, size, fill);

/** A4 in tenths of a millimetre. The daily times are written in white at 2380, so both colours are dark there. */
function battlePoster(full, name) {
  const look = { title, subtitle: 'A TIMES TABLES BATTLE IS ON!', tone: purple, full, band: ['Star', 'Tev'], name };
  const label = (words, y) => text(words, 1050, y, 46, full ? pink : purple, 800);
  // In full colour the dark foot runs from 2280 to the paper's end at 2970. In reduced colour it
  // is a box that ends at 2580, so the last line of text moves from 2630 to 2740 and turns from
  // white to ink, to stay clear of the box and readable on white.
  const foot = full
    ? box(0, 2280, 2100, 690, 0, filled(ground)) + audience(2100, 2970, 150, purple)
    : box(90, 2280, 1920, 300, 50, filled(purple));
  return svg(
    2100,
    2970,
    box(0, 0, 2100, 2970, 0, filled(white)) +
      marquee({ ...look, foot: 1280 }, at(1050, 1220, 5.2, cup)) +
      rule(750, 1610, 600, lime) +
      label('WHO', 1750) +
      label('WHEN', 2085) +
      foot +
      stars(2100, [[200, 2360, 40]], [lime]) +
      headline('EVERY CORRECT ANSWER SCORES A POINT', 1050, 2520, 108, lime) +
      text('Log in, pick any game and play for your team.', 1050, full ? 2630 : 2740, 60, full ? white : ink, 700),
  );
}

/** The daily times are written at the right, but only if a battle has any, so the poster must not announce them. */
function tournamentPoster() {
  const look = { title: 'RAD AD IDA VEZAZ', subtitle: 'SCHOOL AGAINST SCHOOL', tone: '#27309c', full: true };
  return svg(
    2100,
    2970,
    box(0, 0, 2100, 2970, 0, filled(white)) +
      marquee({ ...look, band: ['Dazzle', 'Groove'], foot: 1420 }, at(1050, 1340, 6, cup)) +
      text('We are taking part in', 1050, 1570, 62, ink, 600) +
      rule(150, 1860, 1800, lime) +
      text('WHEN', 150, 1985, 46, pink, 800, 'start') +
      box(0, 2220, 2100, 750, 0, filled(ground)) +
      audience(2100, 2970, 150, look.tone) +
      headline('EVERY CORRECT ANSWER SCORES A POINT', 1050, 2430, 108, lime) +
      text('Log in, pick any game and play for your school.', 1050, 2560, 60, white, 700),
  );
}

/** A picture 1080 wide. Below `foot` it is dark, so that the name and the dates can be read on it. */
function social(height, foot, name) {
  // Only the picture 1920 high gets 130 free at the top and a crowd at the bottom; those of 1080
  // and 1350 start at 0.
  const top = height > 1400 ? 130 : 0;
  // What remains between the heading and `foot`: 550 - 0 - 260 = 290 for the square picture, 880 -
  // 130 - 260 = 490 for the tallest. Players and cup both take their size from it.
  const size = foot - top - 260;
  return svg(
    1080,
    height,
    sunburst(1080, height, purple, foot - 120) +
      stars(1080, [
        [90, top + 70, 26],
        [290, top + 60, 16],
        [70, top + 300, 18],
      ]) +
      (name ? wordmark(540, top + 90, 64, { name }) : '') +
      shadowed(title, 540, top + 215, 116) +
      box(0, foot, 1080, height, 0, filled(colour.deep)) +
      box(0, foot, 1080, 10, 0, filled(lime)) +
      at(540, foot, size / 140, cup) +
      player('Star', 220, foot + 6, size, true) +
      player('Tev', 860, foot + 6, size, true) +
      (top ? audience(1080, height, 110, colour.violet) : ''),
  );
}

/** A slide of 1600 by 900. */
const slide = (content, tone = ground) => svg(1600, 900, sunburst(1600, 900, tone, 620) + content);
const heading = (words) =>
  shadowed(words, 800, 140, 110) +
  stars(1600, [
    [90, 90, 30],
    [200, 150, 18],
  ]);
/**
 * The floor fills 828 to 900. Figures drawn after it, with their base a little below 828, stand in
 * front of it instead of being cut off.
 */
const stageFloor = box(0, 828, 1600, 72, 0, filled(colour.night));
const lineUp = (cheering) =>
  ['Vibe', 'Star', 'Tev', 'Pop', 'Groove'].map((name, i) => player(name, 240 + i * 280, 840, 370, cheering)).join('');

function cards(steps) {
  // A step is a symbol, a heading and then its lines of text, 46 apart. The row holds three cards:
  // they begin at 110, 580 and 1050, the last ends at 1490 with the same margin of 110, and there
  // are just three circle colours.
  const card = ([symbol, head, ...lines], i) =>
    at(
      110 + i * 470,
      220,
      1,
      box(0, 0, 440, 540, 36, filled(white)) +
        `<circle cx="220" cy="140" r="95" fill="${[pink, colour.violet, colour.teal][i]}"/>` +
        at(160, 80, 5, `<path fill="${white}" d="${glyph(symbol)}"/>`) +
        headline(head, 220, 330, 68, purple) +
        lines.map((line, row) => text(line, 220, 400 + row * 46, 32, ink, 600)).join(''),
    );
  return audience(1600, 900, 70, purple) + steps.map(card).join('');
}

/**
 * The symbol is drawn with radius 50 and then scaled, so `r` is the final radius, not counting the
 * outer half of the edge. The triangle reaches 27 to the right but 15 to the left, which keeps its
 * centre of gravity near the middle.
 */
const play = (x, y, r) =>
  at(
    x,
    y,
    r / 50,
    `<circle r="50" fill="${pink}" stroke="${white}" stroke-width="5"/><path fill="${white}" d="M-15-25 27 0-15 25z"/>`,
  );

const videoThumb = slide(
  shadowed('READY TO BATTLE?', 800, 220, 170) +
    stageFloor +
    player('Electra', 340, 850, 580) +
    player('Tev', 1250, 850, 580) +
    play(800, 450, 130),
  '#8a1250',
);

const howToPlay = (product) =>
  slide(
    heading('HOW TO PLAY') +
      cards([
        ['login', 'LOG IN', `Sign in to ${product}`, 'as you always do.'],
        ['gamepad-variant', 'PICK A GAME', 'Every game mode', 'counts for the battle.'],
        ['lightning-bolt', 'ANSWER!', 'Get as many right', 'as you can.'],
      ]),
  );

/**
 * The order matters: the place in this list gives the file its number, and the PRESENTATION tile
 * picks the entries 2 and 4, the third and fifth slide.
 */
const introSlides = [
  slide(heading(title) + stageFloor + player('Air', 165, 840, 340) + player('Alto', 1440, 840, 340)),
  slide(
    heading('OUR BATTLE') + stageFloor + box(110, 230, 930, 400, 36, filled(white)) + player('Electra', 1290, 850, 580),
  ),
  howToPlay('Quilvo'),
  slide(
    heading('HOW TO WIN') +
      cards([
        ['check-bold', 'SCORE', '1 correct answer', 'is 1 point.'],
        ['account-group', 'TEAM UP', 'Your points count', 'for your group.'],
        ['trophy', 'WIN', 'The group with the', 'most points per', 'player wins.'],
      ]),
  ),
  slide(
    shadowed('GOOD LUCK!', 800, 270, 240, lime) +
      shadowed('LET THE BATTLE BEGIN', 800, 400, 96) +
      stageFloor +
      lineUp(),
  ),
];

/**
 * The steps of the podium, the first place first. Each has the left edge of its name and the height of its top, in per
 * cent.
 */
function podium(words, steps) {
  const step = ([left, top], i) => {
    const { light, dark, ordinal } = places[i];
    // One per cent is 16 units across and 9 down. The step starts one per cent to the left of its
    // name: [39, 61] gives x = 39 * 16 - 16 = 608 and y = 61 * 9 = 549.
    const [x, y] = [left * 16 - 16, top * 9];
    // The top slab is 416 wide and the body 12 narrower at each side. The body ends at 830, 2
    // below the floor's upper edge, so that no gap shows between them.
    return (
      box(x + 12, y, 392, 830 - y, 0, filled(light)) +
      box(x, y, 416, 30, 10, filled(dark)) +
      headline(ordinal, x + 208, (y + 860) / 2 + 45, 140, mix(ink, dark, 85))
    );
  };
  const speakers = place('speaker', 70, 830, 1.9) + place('speaker', 1530, 830, 1.9);
  // `stageFloor` comes last here, unlike on the other slides, to cover the lower edges of steps
  // and speakers.
  return slide(heading(words) + speakers + steps.map(step).join('') + stageFloor, colour.deep);
}

/**
 * First, second and third place, since `podium` reads `places` by the same index. The winner's
 * step has the smallest top and is therefore the highest; the second stands to its left, the third
 * to its right.
 */
const threeSteps = [
  [39, 61],
  [11.5, 66],
  [65.5, 71],
];
const twoSteps = [
  [52, 62],
  [25, 72],
];
const awardsCeremony = (name) =>
  slide(
    wordmark(800, 110, 70, { name }) +
      shadowed(title, 800, 260, 150) +
      shadowed('AWARDS CEREMONY', 800, 390, 110, lime) +
      stageFloor +
      at(800, 830, 3.7, cup) +
      player('Star', 380, 840, 420) +
      player('Tev', 1220, 840, 420),
  );

/**
 * The keys go straight into the file names, such as awards3-2.jpg. The podiums stay without names;
 * 3-1 has two steps and 3-2 has three.
 */
const awardSlides = {
  1: awardsCeremony('quilvo'),
  2: slide(
    shadowed('DRUM ROLL, PLEASE', 800, 210, 160) +
      shadowed('AND THE WINNERS ARE...', 800, 335, 96, lime) +
      stageFloor +
      player('Alto', 800, 800, 430) +
      place('drum', 560, 835, 2.6) +
      place('drum', 1040, 835, 2.6),
  ),
  '3-1': podium('TOP GROUPS', twoSteps),
  '3-2': podium('TOP GROUPS', threeSteps),
  4: podium('TOP PLAYERS', threeSteps),
  5: slide(
    confetti(1600, 900, { number: 70 }) +
      shadowed('WELL DONE, EVERYONE!', 800, 250, 152, lime) +
      shadowed('THANK YOU FOR PLAYING', 800, 385, 90) +
      stageFloor +
      lineUp(true),
  ),
};

/**
 * The frame is a fiftieth of the width, so it shrinks with the picture: 42 on a poster of 2100,
 * about 6 once that is scaled by 0.15.
 */
const framed = (drawing, width, height) =>
  drawing + box(0, 0, width, height, 0, `fill="none" stroke="${white}" stroke-width="${width / 50}"`);

/** A tile, drawn twice as large as the page shows it. */
const tile = (words, tone, content) =>
  svg(
    428,
    650,
    sunburst(428, 650, tone, 270) +
      content +
      box(0, 530, 428, 120, 0, filled(ink)) +
      headline(words, 214, 612, 64, white),
  );

/**
 * The headlines follow the finished drawing as its siblings, in the same coordinates, so the
 * result is a fragment that has to be placed within another svg, as `tile` does.
 */
const examplePoster = (name) =>
  battlePoster(true, name) +
  headline('SPRING SHOWDOWN', 1050, 1530, 170, ink) +
  headline('OTTERS, ROBINS, FOXES', 1050, 1910, 130, ink) +
  headline('3 MARCH - 7 MARCH', 1050, 2210, 110, ink);
const exampleSocial = (height, foot, name) =>
  social(height, foot, name) +
  headline('Spring Showdown', 540, foot + 200, 140, '#ff5a00') +
  headline('3rd - 7th MARCH', 540, foot + 390, 110, white);

/** Pictures that contain the product's name, so that each edition needs its own. */
const tilesFor = (name) => ({
  'images/competition-resource-1.jpg': tile(
    'POSTER',
    '#11508f',
    at(42, 55, 0.15, framed(examplePoster(name), 2100, 2970), -3),
  ),
  'images/ruza_social_thumbnail.jpg': tile(
    'SOCIAL PACK',
    '#b4480d',
    at(190, 35, 0.2, framed(exampleSocial(1920, 880, name), 1080, 1920), 5) +
      at(22, 250, 0.235, framed(exampleSocial(1080, 550, name), 1080, 1080), -5),
  ),
});

const tiles = {
  ...tilesFor('quilvo'),
  'images/competition-resource-3.jpg': tile(
    'PRESENTATION',
    '#0f6b52',
    at(26, 60, 0.225, framed(introSlides[2], 1600, 900), -3) + at(44, 270, 0.225, framed(introSlides[4], 1600, 900), 3),
  ),
  '../../local-service/content/battle-video-tile.jpg': tile(
    'VIDEO',
    '#8a1250',
    player('Electra', 205, 535, 340) + play(214, 115, 75),
  ),
};

/**
 * The example names sit over the middle of their steps: (39 + 12) * 16 = 816 equals the step's
 * left edge 608 plus half its width, 208. Their baseline is 40 above the step's top.
 */
const ceremony =
  awardSlides['3-2'] +
  ['OTTERS', 'ROBINS', 'FOXES']
    .map((name, i) => headline(name, (threeSteps[i][0] + 12) * 16, threeSteps[i][1] * 9 - 40, 110, white))
    .join('');

await withPainter(async ({ save }) => {
  await save('images/ruza_poster2.jpg', battlePoster(true), ...a4Pixels);
  await save('images/ruza_poster2_bw.jpg', battlePoster(false), ...a4Pixels);
  await save('images/totv-poster.jpg', tournamentPoster(), ...a4Pixels);
  // Object keys are strings, so the height has to become a number again before it serves as the
  // size of drawing and page.
  for (const [height, foot] of Object.entries({ 1080: 550, 1350: 740, 1920: 880 })) {
    await save(`images/ruza/ruza_${height}px.jpg`, social(Number(height), foot), 1080, Number(height), { quality: 80 });
  }
  for (const [i, drawing] of introSlides.entries())
    await save(`images/ruza/ruza-slide-0${i + 1}.jpg`, drawing, 1600, 900);
  for (const [name, drawing] of Object.entries(awardSlides))
    await save(`images/ruza/awards${name}.jpg`, drawing, 1600, 900);
  await save('images/ruza/video_thumb.jpg', videoThumb, 960, 540);
  for (const [file, drawing] of Object.entries(tiles)) await save(file, drawing, 428, 650, { quality: 80 });
  // The other edition gets its own copies of just the pictures that contain its name, under the
  // same file names within mrw.
  await save('mrw/images/ruza/ruza-slide-03.jpg', howToPlay('Merrowin'), 1600, 900);
  await save('mrw/images/ruza/awards1.jpg', awardsCeremony('merrowin'), 1600, 900);
  for (const [file, drawing] of Object.entries(tilesFor('merrowin')))
    await save(`mrw/${file}`, drawing, 428, 650, { quality: 80 });
  // `ceremony` is a fragment, a slide with names after it, so it needs this outer svg. `flat`
  // sends the PNG through pngquant.
  await save('images/competition-awards-2.png', svg(1600, 900, ceremony), 720, 405, { flat: true });
});
