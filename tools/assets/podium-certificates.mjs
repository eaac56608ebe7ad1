// The certificates of battles and of tournaments between schools. Run: npx node tools/assets/podium-certificates.mjs
// A unit is a tenth of a millimetre on A4. `PodiumPrinter` writes into the places left empty here.
import { withPainter } from './bitmaps.mjs';
import { colour, star, svg } from './elements.mjs';
import { a4Pixels, at, box, headline, marquee, places, rule, text, trophy } from './sheets.mjs';

const { ink, white } = colour;
const [battle, tournament] = ['VIVOVO VO VUZ UDORE', 'RAD AD IDA VEZAZ'];
/**
 * One pair for each place, the first place first. `podiumSheet` picks the pair with the same index
 * that it uses for `places`, so the two lists have to stay in step.
 */
const bands = [
  ['Star', 'Tev'],
  ['Dazzle', 'Groove'],
  ['Vibe', 'Pop'],
];

/**
 * Drawn around the origin, so that the caller sets its position and size with `at`. Without `full`
 * only the disc loses its colour and turns white; the ribbon and the jagged ring keep theirs.
 */
function medal({ ordinal, light, dark }, full) {
  // Only the right tail is drawn here. The left one is the same path, mirrored at x = 0.
  const tail = `<path fill="${colour.pink}" stroke="${ink}" stroke-width="10" stroke-linejoin="round" d="M30 150h170l70 250-110-45-65 90z"/>`;
  // An empty ordinal means a sheet without a place, and a star takes the room of the number.
  const face = ordinal
    ? headline(ordinal, 0, 60, 270, ink) + text('PLACE', 0, 140, 56, ink)
    : star(0, 8, 170, dark, 5, 0.5);
  return (
    `${tail}<g transform="scale(-1 1)">${tail}</g><g stroke="${ink}" stroke-width="10" stroke-linejoin="round">${star(0, 0, 310, dark, 20, 0.88)}` +
    `<circle r="235" fill="${full ? light : white}"/></g>${face}`
  );
}

const label = (words, x, y, tone) => text(words, x, y, 44, tone, 800, 'start');

/**
 * Lays out what all certificates share; `content` adds the lines that differ. The white paper
 * comes first, because it would cover anything drawn before it, and in `fan` it also hides the
 * sheets underneath.
 */
function sheet(look, place, content) {
  const top = marquee({ ...look, foot: 1420 }, at(1050, 965, 0.95, medal(place, look.full)));
  const presented = text('Proudly presented to', 1050, 1580, 62, ink, 600) + rule(160, 1805, 1780, look.tone);
  const signed = rule(1240, 2190, 700, ink) + label('SIGNED', 1240, 2255, look.tone);
  const paper = box(0, 0, 2100, 2970, 0, `fill="${white}"`);
  return svg(2100, 2970, paper + top + presented + content + signed + at(1820, 2850, 3.7, trophy(place)));
}

/** @param look.occasion what the line at the foot names; with `twoLines` it has room for two */
function podiumSheet(look, index) {
  // The label moves up by 125 units, 12.5 mm, when two lines have to fit between it and DATES: the
  // gap grows from 295 to 420 units.
  const { among, occasion, twoLines, tone } = look;
  const content =
    text(`for finishing ${places[index].ordinal} ${among}`, 1050, 1925, 58, ink, 600) +
    label(occasion, 130, twoLines ? 2295 : 2420, tone) +
    label('DATES', 130, 2715, tone);
  return sheet({ ...look, band: bands[index] }, places[index], content);
}

/**
 * A certificate for anybody in a battle, without a place. The line after "for" starts further
 * right than the one above it, but both end at x = 1940.
 */
function blankSheet(full) {
  const tone = colour.purple;
  const content =
    text('for', 160, 2000, 62, ink, 600, 'start') +
    rule(280, 2000, 1660, tone) +
    text('BATTLE', 840, 2430, 44, tone, 800) +
    label('DATES', 168, 2705, tone);
  const look = { title: battle, subtitle: 'CERTIFICATE', tone, full, band: bands[0] };
  // The copy keeps the first place's colours and empties the ordinal, which makes `medal` draw its
  // star. `places` itself must stay as it is, since the other sheets read it too.
  return sheet(look, { ...places[0], ordinal: '' }, content);
}

/**
 * The keys go into the file names. `among` ends the sentence that `podiumSheet` begins with "for
 * finishing" and the ordinal.
 */
const ofBattles = {
  pc: { subtitle: 'TOP PLAYER', tone: colour.purple, among: 'of all players in the battle', occasion: 'BATTLE' },
  g: { subtitle: 'TOP GROUP', tone: '#11508f', among: 'of all groups in the battle', occasion: 'BATTLE' },
  pg: { subtitle: 'TOP OF THE GROUP', tone: '#8a1250', among: 'of the players in their group', occasion: 'GROUP' },
};
/**
 * The keys are folder names. `all` is only a word for the sentence about the whole competition and
 * is taken out before the rest becomes the look.
 */
const ofTournaments = {
  student: { subtitle: 'TOP STUDENT', tone: '#27309c', all: 'students' },
  class: { subtitle: 'TOP CLASS', tone: '#0b6a78', all: 'classes' },
  school: { subtitle: 'TOP SCHOOL', tone: '#a3202b', all: 'schools' },
};

/** Three sheets in a fan, as the awards tab of an edition shows them. */
function fan(name) {
  // Fills the empty places of a real sheet with sample entries, so a change to the layout of
  // `podiumSheet` has to be followed here. The grey frame sets the white sheets apart from each
  // other.
  const example = (kind, index, winner) =>
    podiumSheet({ title: battle, full: true, name, ...ofBattles[kind] }, index) +
    headline(winner, 1050, 1760, 150, colour.purple) +
    headline('SPRING SHOWDOWN', 130, 2550, 120, colour.purple, 'start') +
    headline('03.03.2025 - 07.03.2025', 130, 2840, 120, colour.purple, 'start') +
    box(0, 0, 2100, 2970, 0, `fill="none" stroke="${colour.grey}" stroke-width="14"`);
  // The sheet for first place comes last, so that it lies over the two others. At a scale of 0.16
  // it measures 336 by about 475 and fits into the height of 520.
  return svg(
    720,
    520,
    at(6, 110, 0.125, example('g', 1, 'OTTERS'), -9) +
      at(455, 69, 0.125, example('pg', 2, 'KIM SAMPLE'), 9) +
      at(192, 20, 0.16, example('pc', 0, 'SAM EXAMPLE')),
  );
}

await withPainter(async ({ save }) => {
  const print = (file, drawing) => save(file, drawing, ...a4Pixels, { quality: 55 });
  await save('images/competition-awards-1.png', fan('quilvo'), 720, 520, { flat: true });
  await save('mrw/images/competition-awards-1.png', fan('merrowin'), 720, 520, { flat: true });
  for (const full of [true, false]) {
    await print(`images/ruza/ruza-generic-certificate${full ? '' : '-reduced'}.jpg`, blankSheet(full));
    for (const [index, { ordinal }] of places.entries()) {
      for (const [kind, look] of Object.entries(ofBattles)) {
        // These names end in the ordinal, while those of the tournaments end in a number from 1
        // and mark the reduced sheet with `_bw`. A changed ordinal would rename the files of the
        // battles.
        const file = `certificates/ruza/ruza-${kind}-certificate-${full ? 'c' : 'rc'}-${ordinal}.jpg`;
        await print(file, podiumSheet({ ...look, title: battle, full }, index));
      }
      for (const [folder, { all, ...own }] of Object.entries(ofTournaments)) {
        const look = { ...own, title: tournament, full, occasion: 'COMPETITION' };
        const file = (set) => `certificates/viru/${folder}/${set}${full ? '' : '_bw'}_${index + 1}.jpg`;
        await print(file('overall'), podiumSheet({ ...look, among: `of all ${all} in the competition` }, index));
        // On the sheet for classes in full colour, the client writes a single line.
        const twoLines = folder !== 'class' || !full;
        // So `class/my_school_1.jpg` has its label at 2420, and `class/my_school_bw_1.jpg` at
        // 2295. The `overall` sheets leave `twoLines` out and keep the lower position.
        await print(file('my_school'), podiumSheet({ ...look, among: 'on our leaderboard', twoLines }, index));
      }
    }
  }
});
