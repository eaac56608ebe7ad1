/*
 * Draws the figure, its clothes and what it wears on its back or chest as SVG shapes, each piece
 * with a `whole` and sometimes a `front` that repeats what must show again above a held object.
 * Pieces that follow the limbs are made in two steps, colours first and the pose second, and the
 * same pose has to go to the body, top, bottoms and shoes or the cloth will miss the limbs. The
 * trunk, neck and head stay put in any pose. Skirts, medal, cape and wings need no pose and are
 * finished after the colours.
 */
import {
  type Art,
  bolt,
  both,
  box,
  circle,
  colour,
  cord,
  darker,
  degreesFrom,
  faint,
  flat,
  heart,
  inked,
  lighter,
  line,
  merged,
  oval,
  path,
  placed,
  rainbow,
  star,
  through,
} from '#local/avatar/drawing/pen';
import { type Hand, type Limb, type Pose, along, tube } from '#local/avatar/drawing/pose';

const { ink, white, amber } = colour;

/** The top of the head is at y = 56, the eyes at 116, the chin at 160. */
export const head = (skin: string): string =>
  inked(
    both(circle(99, 118, 9.5, skin) + line(darker(skin), 2, 'M97 114q-4 4 0 8')) +
      path(skin, 'M100 106c0-32 20-50 50-50s50 18 50 50v6c0 30-22 48-50 48s-50-18-50-48z') +
      faint(0.3, both(oval(116, 134, 8, 5, '#ff5c6c'))) +
      line(darker(skin, 0.4), 2.2, 'M146 128q4 3.5 8 0'),
    skin,
  );

/** A hand whose fingers point along x and whose thumb lies towards y. */
function hand(kind: Hand, skin: string): string {
  const fingers = (length: number, ...angles: number[]) =>
    angles.map((angle) => placed([0, 0], angle, box(0, -2.6, length, 5.2, 2.6, skin))).join('');
  const palm = circle(0, 0, 9, skin);
  // The three fingers reach 17 from the middle of a palm of radius 9, so 8 of each shows. Any kind
  // other than 'open' gets the closed fist below, with two ink lines for the folded fingers.
  if (kind === 'open') return merged(palm + fingers(17, -36, -8, 20) + fingers(15, 72));
  return merged(palm + circle(0, 7, 4, skin)) + line(ink, 1.5, 'M4-4h4.5M4.5 1h4.5');
}

/**
 * The body with its arms. The left forearm lies before a guitar and the right one behind its neck; both hands close
 * round what they hold.
 */
export const trunk =
  (skin: string) =>
  ({ arms, hands, legs }: Pose): Art => {
    // The second and third points of an arm are its bend and its end, and the hand is turned to
    // carry on the line between them. Arm 0 is the left one; for arm 1 the hand is flipped across
    // its own length, so that the thumb changes sides.
    const grips = arms
      .map(([, bend, end], side) =>
        placed(end, degreesFrom(bend, end), `<g transform="scale(1 ${side ? -1 : 1})">${hand(hands[side]!, skin)}</g>`),
      )
      .join('');
    const limbs = legs.map((leg) => tube(leg, 18, skin)).join('') + arms.map((arm) => tube(arm, 14, skin)).join('');
    const neck = box(139, 150, 22, 28, 4, darker(skin, 0.14));
    const vest = path(colour.silver, 'M128 165h10q12 14 24 0h10q10 2 10 14v43h-64v-43q0-12 10-14z');
    // Hands come last in both parts so that they cover the wrists. The front repeats the left arm
    // from 0.52 of its length, roughly the forearm, but the hands of both arms.
    return { whole: inked(limbs + neck + vest + grips), front: inked(tube(arms[0], 14, skin, 0.52) + grips) };
  };

export const body =
  (skin: string) =>
  (pose: Pose): Art => {
    const { whole, front } = trunk(skin)(pose);
    return { whole: whole + head(skin), front };
  };

/**
 * The neckline from 137, 162 to 163, 162 is the same curve as the upper edge of `collar`; change
 * both together or a gap opens at the neck.
 */
const torso = 'M127 163l10-1q13 16 26 0l10 1q11 3 11 16l1 44q-35 7-70 0l1-44q0-13 11-16z';
const collar = (c: string) => path(c, 'M137 162q13 16 26 0l5 .5q-18 25-36 0z');

/**
 * `long` moves the end of the sleeve from 0.4 to 0.84 of the arm. `sleeve` falls back to the
 * colour of the top, and `cuff` to a darker tone of the sleeve, not of the top.
 */
interface Cut {
  readonly long?: boolean;
  readonly sleeve?: string;
  readonly cuff?: string;
}

const top =
  (c: string, details: string, { long, sleeve = c, cuff = darker(sleeve) }: Cut = {}) =>
  ({ arms }: Pose): Art => {
    const end = long ? 0.84 : 0.4;
    // The cuff is laid over the last 0.08 of the sleeve, so a long one runs from 0.76 to 0.84 and
    // a short one from 0.32 to 0.4.
    const cloth = (arm: Limb, from: number) => tube(arm, 19, sleeve, from, end) + tube(arm, 19, cuff, end - 0.08, end);
    const sleeves = arms.map((arm) => circle(...arm[0], 9.5, sleeve) + cloth(arm, 0)).join('');
    // The details cover the edge of the cloth, so its outline is drawn once more above them.
    const whole = inked(sleeves + path(c, torso), c) + inked(details + path('none', torso));
    // The front sleeve starts at 0.46, a little before the bare forearm that `trunk` repeats from
    // 0.52, so no skin shows at the join. A short sleeve ends at 0.4, before that forearm begins,
    // and needs no front.
    return long ? { whole, front: inked(cloth(arms[0], 0.46)) } : { whole };
  };

/** What can be printed on the chest of a top. */
export const prints = {
  star: (c: string) => star(150, 197, 16, c),
  bolt: (c: string) => bolt(150, 197, 17, c),
  heart: (c: string) => heart(150, 197, 14, c),
  times: (c: string) => cord(c, 6, 'm141 188 18 18m0-18-18 18'),
  note: (c: string) => flat(oval(141, 206, 6, 5, c) + oval(158, 203, 6, 5, c)) + line(c, 3.5, 'M145 205v-18l17-3v18'),
  rainbow: [colour.pink, colour.yellow, colour.sky]
    .map((c, i) => line(c, 5.5, `M${128 + i * 5} 207a1 1 0 0 1 ${44 - i * 10} 0`))
    .join(''),
};

/**
 * Bands start at y = 179 and follow every `step`: the striped top gets 179, 194 and 209. The
 * rainbow's bands are 7.2 high at a step of 7, and the overlap of 0.2 prevents hairlines between
 * the colours.
 */
const hoops = (tones: readonly string[], height: number, step: number) =>
  flat(tones.map((c, i) => box(116, 179 + i * step, 68, height, 0, c)).join(''));

export const tops = {
  tee: (c: string, print = '') => top(c, collar(darker(c)) + print),
  stripes: (c: string, stripe: string) =>
    top(c, hoops([stripe, stripe, stripe], 7, 15) + collar(stripe), { long: true, cuff: stripe }),
  rainbow: top(white, hoops(rainbow, 7.2, 7) + collar(colour.pink), { long: true, sleeve: colour.sky }),
  hoodie: (c: string, print = '') =>
    top(
      c,
      path(darker(c), 'M115 217q35 7 70 0v6q-35 7-70 0z') +
        print +
        both(path(lighter(c, 0.25), 'M150 172q-10-2-16-13-12 0-13 8 10 13 29 5z') + line(white, 2, 'M137 176l-2 12')),
      { long: true },
    ),
  // The bolt on the shirt is pink on white and white on anything else. The test compares strings,
  // so white spelt in another way would get a white bolt.
  jacket: (c: string, trim: string, shirt: string = white) =>
    top(
      c,
      path(shirt, 'M137 162q13 16 26 0l-1 64h-24z') +
        both(path(trim, 'M137 161l3 36-12-15 4-5-7-4 4-10z') + line(trim, 2.5, 'm122 208 9 3')) +
        flat(bolt(150, 197, 10, shirt === white ? colour.pink : white)),
      { long: true, cuff: trim },
    ),
  // The shirt's colour goes to `top`, which makes sleeves and torso from it; the dungarees
  // themselves are details laid over that torso.
  dungarees: (c: string, shirt: string) =>
    top(
      shirt,
      both(path(c, 'M127 163l8-1 4 26h-8z')) +
        path(c, 'M130 186h40q1 18 15 22v15q-35 7-70 0v-15q14-4 15-22z') +
        path(darker(c), 'M141 198h18v8q-9 9-18 0z') +
        flat(both(circle(136, 191, 2.6, amber))),
    ),
  football: (c: string, trim: string, striped = false) =>
    top(
      c,
      flat(
        striped
          ? both(box(124, 166, 9, 58, 0, trim)) + box(145, 170, 10, 56, 0, trim)
          : path(trim, 'M117 172l8-8 59 46v13h-6z'),
      ) +
        collar(trim) +
        path(amber, 'M163 182h13v7q-1 6-6.5 8-5.5-2-6.5-8z'),
      { cuff: trim },
    ),
  space: top(
    white,
    collar(colour.orange) +
      box(133, 186, 34, 24, 5, colour.silver) +
      flat([colour.pink, colour.lime, colour.blue].map((c, i) => circle(141 + i * 9, 194, 3, c)).join('')) +
      line(ink, 2, 'M140 203h20'),
    { long: true, cuff: colour.orange },
  ),
};

/**
 * `length` is the share of the leg that is covered, and the trim takes its last 0.12: 0.78 to 0.9
 * on trousers, 0.43 to 0.55 on shorts. The seat joins the two legs.
 */
const legwear =
  (c: string, length: number, trim: string) =>
  ({ legs }: Pose): Art => {
    const cloth = legs.map((leg) => tube(leg, 27, c, 0, length) + tube(leg, 27, trim, length - 0.12, length)).join('');
    const seat = path(c, 'M120 226v-12h60v12') + flat(path(c, 'M122 222h56l-20 14h-16z'));
    return { whole: inked(cloth + seat, c) };
  };

export const bottoms = {
  trousers: (c: string, trim = lighter(c)) => legwear(c, 0.9, trim),
  shorts: (c: string, trim = lighter(c)) => legwear(c, 0.55, trim),
  skirt: (c: string): Art => ({
    whole: inked(
      path(c, 'M119 214h62l13 32q-44 13-88 0z') +
        line(darker(c), 2.5, 'm128 226-6 21M143 228l-2 22M157 228l2 22M172 226l6 21'),
      c,
    ),
  }),
  // Six scallops of 16.67 bring the hem from x = 200 back to about 100, and six of 14.67 bring the
  // upper layer from 194 to about 106. Three fall and three rise, so the hem ends at the height
  // where it began.
  tutu: (c: string): Art => ({
    whole: inked(
      path(c, `M120 214h60l20 30${'q-6 12-16.67 3'.repeat(3)}${'q-10.67 9-16.67-3'.repeat(3)}z`) +
        path(lighter(c, 0.5), `M120 214h60l14 18${'q-6 11-14.67 2'.repeat(3)}${'q-8.67 9-14.67-2'.repeat(3)}z`),
    ),
  }),
};

/** A shoe is drawn round the ankle, its toe to the left. */
const footwear =
  (c: string, shoe: string) =>
  ({ legs }: Pose): Art => {
    const worn = legs.map((leg, side) => {
      // The last tenth of the leg gives its direction. A shin that points straight down has 90
      // degrees, which leaves a lean of 0.
      const lean = degreesFrom(along(leg, 0.9), leg[2]) - 90;
      // An ankle below y = 265 counts as standing, and its shoe stays level however the shin
      // slants; a raised foot turns with the shin.
      const onTheGround = leg[2][1] > 265;
      return placed(leg[2], onTheGround ? 0 : lean, `<g transform="scale(${side ? -1 : 1} 1)">${shoe}</g>`);
    });
    return { whole: inked(worn.join(''), c) };
  };

export const shoes = {
  trainers: (c: string, sole: string) =>
    footwear(
      c,
      path(c, 'M-11-4h23l1 15h-36q-1-10 12-11z') + line(sole, 2.2, 'm-9 2 4 3M-4-1l4 3') + box(-24, 9, 38, 6, 3, sole),
    ),
  boots: (c: string, trim: string) =>
    footwear(
      c,
      path(c, 'M-14-13h28v24h-37q-1-10 9-12z') +
        box(-15.5, -16, 31, 6, 3, trim) +
        flat(star(1, 1, 5.5, trim)) +
        box(-24, 9, 39, 6, 2, trim),
    ),
  skates: (c: string, wheel: string) =>
    footwear(
      c,
      path(c, 'M-13-10h26v19h-36q-1-9 10-11z') +
        flat(bolt(1, -1, 6, wheel)) +
        circle(-14, 13, 5.5, wheel) +
        circle(6, 13, 5.5, wheel),
    ),
};

export const medal = (metal: string, ribbon: string): Art => ({
  whole: inked(
    both(
      path(
        ribbon,
        `M${through([
          [130, 163],
          [138, 162],
          [154, 188],
          [146, 190],
        ])}z`,
      ),
    ) +
      circle(150, 196, 11, metal) +
      flat(star(150, 196.5, 7, darker(metal, 0.3))),
  ),
});

export const cape = (c: string): Art => ({
  whole: inked(
    path(c, 'M124 164h52q30 40 42 100-18-6-32 6-18-10-36 0-18-10-36 0-14-12-32-6 12-60 42-100z') +
      flat(path(darker(c), 'M128 180h44l14 88q-18-9-36 0-18-9-36 0z')),
    c,
  ),
});

export const wings = {
  feathers: (c: string): Art => ({
    whole: inked(
      both(
        path(c, 'M130 184C104 150 72 150 44 128q-8 20 8 32-8 16 12 24-2 16 18 18 6 16 24 10 12 8 24-6z') +
          line(darker(c), 2, 'M54 160q14 8 28 10M66 184q12 2 22 0'),
      ),
    ),
  }),
  dragon: (c: string, skin: string): Art => ({
    whole: inked(
      both(
        path(skin, 'M130 190 76 132q-34 18-40 62 18-10 26 12 18-12 28 12 16-12 40-4z') +
          cord(c, 3, 'M128 188 76 132q-34 18-40 62M76 132q-16 36-14 72M76 132q2 44 14 84'),
      ),
    ),
  }),
  // The lower wing comes first so that the upper one overlaps it, with the white spots on top. The
  // roots near x = 134 meet the back of the figure.
  butterfly: (c: string, spot: string): Art => ({
    whole: inked(
      both(
        path(spot, 'M134 198c-50-8-76 20-62 42s50 0 62-30z') +
          path(c, 'M134 190C106 136 46 126 44 160s40 52 90 42z') +
          flat(circle(66, 160, 9, white) + circle(86, 230, 6, white)),
      ),
    ),
  }),
};
