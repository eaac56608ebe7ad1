/*
 * Builds SVG strings for guitars, a keytar and things held in one hand, then fits them to a
 * figure. Each is drawn round its own 0, 0 in the colours passed in, which must be a hash and six
 * hex digits because the pen cuts them at fixed places to mix them. The last three functions take
 * such a string and return a function of a pose, which moves and turns it to the ends of the arms.
 */
import {
  type Art,
  bolt,
  box,
  circle,
  colour,
  darker,
  degreesFrom,
  flat,
  heart,
  inked,
  lighter,
  line,
  oval,
  path,
  placed,
  star,
} from '#local/avatar/drawing/pen';
import { type Pose } from '#local/avatar/drawing/pose';

const { ink, white, silver, coal, wood, brown } = colour;

/**
 * The pegs come first, so that the head covers their middles and only the ends stick out. The
 * board stops at 112, under the head that starts at 109; `from` must stay left of the first fret
 * at 44.
 */
const neck = (from: number, head: string) =>
  [115, 123, 131].map((x) => box(x - 2, -12, 4.5, 24, 2, silver)).join('') +
  box(from, -5, 112 - from, 10, 1, brown) +
  line(wood, 1.2, [44, 54, 64, 75, 87, 100].map((x) => `M${x}-3.5v7`).join('')) +
  path(head, 'M109-5l5-3h20q6 8 0 16h-20l-5-3z');
const strings = box(-22, -8, 6, 16, 2, silver) + line('#fff8e6', 0.8, 'M-19-2.6H130M-19 0H132M-19 2.6H130');
const pickups = box(-7, -7, 6, 14, 2, coal) + box(6, -7, 6, 14, 2, coal);
/**
 * Later shapes cover earlier ones, so the strings come last. The colour goes to `inked` too, which
 * gives a dark guitar its rim.
 */
const electric = (c: string, shapes: string) => inked(shapes + neck(18, c) + pickups + strings, c);

/** The body's middle is at 0, 0; the neck runs along x, to 137. */
export const guitars = {
  classic: (c: string, plate: string = white) =>
    electric(
      c,
      path(
        c,
        'M-40 0c0-18 10-28 24-28 12 0 16 8 26 8s16-8 28-6c6 2 2 6-3 9q-8 5-7 17-1 8 4 12c4 3 4 8-2 9-8 2-12-2-20-2-10 0-14 9-26 9-14 0-24-10-24-28z',
      ) +
        flat(
          path(plate, 'M-12-11q14-3 34-2v24q-10 0-18 4-10 8-18 4 4-14 2-30z') +
            circle(-24, 17, 2.6, plate) +
            circle(-30, 10, 2.6, plate),
        ) +
        line(lighter(c, 0.5), 2.5, 'M-34-8q2-11 11-14'),
    ),
  arrow: (c: string) =>
    electric(
      c,
      path(c, 'M36-7-44-33q-6 1-4 7L-28 0l-20 26q-2 6 4 7L36 7z') + line(white, 3, 'M-38-25 20-7M-38 25 20 7'),
    ),
  // The quarter turn points the star's top tip along x, to 42 - 3 = 39, so that the body reaches
  // under the neck, which starts at 18.
  star: (c: string, plate: string = white) =>
    electric(c, placed([-3, 0], 90, star(0, 0, 42, c, 0.58) + flat(star(0, 0, 28, plate, 0.58)))),
  heart: (c: string, plate: string = white) =>
    electric(c, placed([0, 0], -90, heart(0, 0, 38, c) + flat(heart(0, -2, 25, plate)))),
  acoustic: (c: string) =>
    inked(
      path(
        c,
        'M-40 0c0-20 11-29 25-29 13 0 17 9 25 9 6 0 8-3 14-3 10 0 14 10 14 23s-4 23-14 23c-6 0-8-3-14-3-8 0-12 9-25 9-14 0-25-9-25-29z',
      ) +
        flat(circle(8, 0, 13, brown) + circle(8, 0, 9.5, ink)) +
        line(lighter(c, 0.5), 2.5, 'M-34-8q2-12 12-15') +
        neck(19, darker(c)) +
        strings,
      c,
    ),
  keytar: (c: string) =>
    inked(
      path(c, 'M-42-20h88l14 13h62q8 7 0 14H66L48 20h-82z') +
        box(-30, -4, 74, 20, 1, white) +
        line(ink, 1.2, Array.from({ length: 8 }, (_, i) => `M${-22 + i * 8.2}-4v20`).join('')) +
        line(ink, 4, [0, 1, 3, 4, 5, 7].map((i) => `M${-22 + i * 8.2}-2v8`).join('')) +
        flat(circle(14, -12, 3, colour.yellow) + circle(24, -12, 3, colour.sky) + circle(34, -12, 3, white)),
      c,
    ),
};

/** Things that one hand holds. They are drawn upright, with the grip at 0, 0. */
export const handheld = {
  microphone: (c: string) =>
    inked(
      path(darker(c, 0.35), 'M-5.5-20h11l-2 40h-7z') +
        circle(0, -29, 11.5, c) +
        line(darker(c, 0.35), 1.3, 'M-9-33H9M-10-28h20M-4-38v16M4-38v16') +
        box(-8, -21, 16, 5, 2, lighter(c)),
    ),
  stick: (c: string) => inked(path(c, 'M-3.2 18-2-42h4l1.2 60q-3.2 3-6.4 0z') + oval(0, -45, 4, 5.5, lighter(c))),
  maraca: (c: string) =>
    inked(box(-3, -20, 6, 38, 3, wood) + oval(0, -31, 12, 15, c) + line(white, 2.5, 'm-9-30 4.5-4 4.5 5 4.5-5 4.5 4')),
  // Each jingle is drawn 22 above the drum's middle and turned about it, onto the rim. None is at
  // 180 degrees, since that would be 0, 0, where the hand is.
  tambourine: (c: string) =>
    inked(
      circle(0, -22, 23, c) +
        circle(0, -22, 16, '#fff4d6') +
        flat(bolt(0, -22, 10, c)) +
        [-115, -58, 0, 58, 115].map((turn) => placed([0, -22], turn, oval(0, -22, 6, 3.5, silver))).join(''),
    ),
};

/** Places a guitar under the left hand, with its neck in the right one. */
export const strummed =
  (guitar: string) =>
  ({ arms: [[, , [x, y]], [, , grip]] }: Pose): Art => {
    const middle = [x + 16, y + 8] as const;
    // With `avatarPose` the hands are at 117, 216 and 219, 188. The middle is then 133, 224 and
    // the angle about -23 degrees, so the neck rises to the right and meets the hand some 93
    // along, short of the head.
    return { whole: placed(middle, degreesFrom(middle, grip), guitar) };
  };

export const inRightHand =
  (thing: string, lean = -14) =>
  ({ arms }: Pose): Art => ({
    whole: placed(arms[1][2], lean, thing),
  });

export const inBothHands =
  (thing: string, left = 38, right = 18) =>
  ({ arms }: Pose): Art => ({
    whole: placed(arms[0][2], left, thing) + placed(arms[1][2], right, thing),
  });
