/**
 * A layer cannot hide another, so hair and hats keep a bargain: above the `brim`, all hair stays within the dome that
 * every hat covers. Below it hair is free.
 */
import {
  type Art,
  type Point,
  around,
  bolt,
  both,
  box,
  circle,
  cloud,
  colour,
  cord,
  darker,
  faint,
  flat,
  inked,
  lighter,
  line,
  oval,
  path,
  star,
  through,
} from '#local/avatar/drawing/pen';

const { white, amber, yellow, pink, coal, ink } = colour;

export const brim = 88;
/**
 * Half an ellipse round 150, 92 that spans x = 87 to 213 and reaches up to y = 27. `shell` fills
 * it for the hats, so hair that leaves it above the brim would stick out of them.
 */
const dome = 'M87 92a63 65 0 0 1 126 0';

/** The outline of spiky hair. Its tips touch the dome, and between them it is cut down to `valley` of its size. */
function zigzag(from: number, to: number, tips: number, valley: number): string {
  // Tips fall on even steps and valleys on odd ones, so the line starts and ends with a tip. Eight
  // tips from -88 to 88 give 15 points about 12.6 degrees apart.
  const points = Array.from({ length: tips * 2 - 1 }, (_, i): Point => {
    const reach = i % 2 ? valley : 1;
    // The centre is that of the dome and the radii are 4 smaller than its 63 and 65, which leaves
    // room for the outline under a hat. A larger reach than 1 would break the bargain.
    return around([150, 92], 59 * reach, 61 * reach, from + ((to - from) * i) / (tips * 2 - 2));
  });
  return through(points);
}

/** Shows on the shop's tile of a wig where the face is. On an avatar the head hides it. */
const wigStand = oval(150, 109, 48, 49, '#e9e2f7');

/**
 * `behind` and `before` are strings of shapes for either side of the head. In the whole, the stand
 * lies between them and fills the place of the face; the front holds the hair before the face once
 * more, with the sheen, and has to be layered above the head. What is put into `behind` therefore
 * never covers the face.
 */
const style = (c: string, behind: string, before: string, sheen = 'M116 70q8-11 22-14'): Art => {
  const front = inked(before + line(lighter(c, 0.3), 3.5, sheen));
  return { whole: inked(behind, c) + wigStand + inked(before, c), front };
};

/**
 * Leaves off at 203, 114, the right temple. The three hairlines below carry on from there in
 * relative steps that must add up to -106, 0, back to the start at 97, 114; otherwise closing the
 * path draws a stray edge.
 */
const cap = 'M97 114C88 68 112 45 150 45s62 23 53 69';
const parted = `${cap}c-22-6-44-20-53-40-9 20-31 34-53 40z`;
const swept = `${cap}q-6-14-16-20-26 0-56-18-8 18-24 22-7 5-10 16z`;
const fringed = `${cap}q-4-9-7-19-14-3-27-3l-4-10-4 10q-26-2-57 3-3 10-7 19z`;
/**
 * `hem` is a relative path from 209, 106 back to 91, 106, so its steps must add up to -118, 0. The
 * darker tone sets the hair behind apart from the hair in front.
 */
const mane = (c: string, hem: string) => path(darker(c, 0.16), `M91 106C88 66 112 44 150 44s62 22 59 62${hem}z`);

export const hair = {
  quiff: (c: string) =>
    style(
      c,
      '',
      path(
        c,
        'M100 114C90 92 96 72 108 64c2-20 30-34 62-28-5 2-7 5-7 8 10-3 20 1 26 7-4 1-6 3-6 6 20 10 25 34 17 57q-4-18-13-27-20 8-46-1-14-4-26 0-11 10-15 28z',
      ) + line(darker(c), 2.2, 'M128 78q8-16 30-20M150 82q10-11 26-12'),
      'M117 64q6-15 24-19',
    ),
  long: (c: string) =>
    style(c, mane(c, 'c0 26 9 46 5 66q-10 14-34 10h-60q-24 4-34-10c-4-20 5-40 5-66'), path(c, parted)),
  bob: (c: string) => style(c, mane(c, 'q8 30-1 46-14 9-34 4h-48q-20 5-34-4-9-16-1-46'), path(c, fringed)),
  curls: (c: string) =>
    style(
      c,
      cloud([150, 96], 52, 53, 13, darker(c, 0.12)) + both(cloud([99, 116], 13, 17, 6, darker(c, 0.12))),
      both(cloud([108, 88], 9, 13, 5, c)) + cloud([150, 68], 45, 19, 11, c),
      'M124 68q3-7 10-5M146 60q5-5 11-1M166 72q5-5 11 0',
    ),
  afro: (c: string) =>
    style(
      c,
      cloud([150, 98], 56, 61, 20, c),
      flat(path(c, 'M97 110C92 70 114 50 150 50s58 20 53 60q-6-24-24-26h-58q-18 2-24 26z')) +
        line(ink, 2.4, 'M100 110q3-24 22-26h56q19 2 22 26'),
      'M114 68q3-7 10-7M136 52q6-5 12-2M170 60q7-2 11 4',
    ),
  spikes: (c: string) =>
    style(
      c,
      '',
      path(c, `M100 114 ${zigzag(-88, 88, 8, 0.76)} 200 114l-11-26-12 7-9-12-14 11-10-12-14 11-8-9-11 8z`),
      'm124 70 4-10M148 64V52',
    ),
  // The shaved sides are a faint layer of ink that lets the skin show through, and the crest
  // stands on it. Its five tips keep within 36 degrees of the middle.
  mohawk: (c: string) =>
    style(
      c,
      '',
      faint(0.25, path(ink, 'M101 108c0-34 19-51 49-51s49 17 49 51q-8-24-26-26h-46q-18 2-26 26z')) +
        path(c, `M134 80 ${zigzag(-36, 36, 5, 0.72)} 166 80 150 92z`),
      'M150 78V56',
    ),
  crop: (c: string) => style(c, '', path(c, 'M100 112C92 72 112 50 150 50s58 22 50 62l-8-12q0-12-8-16h-68q-8 4-8 16z')),
  // The buns sit beside the ears, with their tops near y = 98. Any higher than the brim at 88 they
  // would leave the dome and show beside a hat.
  buns: (c: string, tie: string = yellow) =>
    style(c, both(cloud([82, 116], 17, 18, 8, c) + oval(96, 106, 5, 9, tie)), path(c, parted)),
  // The parts of a plait are listed from the lowest up, so each covers the top of the one below;
  // 15 apart and 21 high, they overlap by 6. The tie comes last, over the end.
  plaits: (c: string, tie: string = pink) =>
    style(
      c,
      both(
        path(c, 'M92 172q-12 8-8 20 14-2 16-18z') +
          [163, 148, 133].map((y) => oval(96, y, 10, 10.5, c)).join('') +
          box(88, 170, 15, 6, 3, tie),
      ),
      path(c, swept),
    ),
  ponytail: (c: string, tie: string = pink) =>
    style(
      c,
      path(darker(c, 0.12), 'M198 98c24-14 40 10 34 34-3 14 0 24 8 30-26 6-42-10-38-40z') + oval(205, 102, 6, 9, tie),
      path(c, swept),
    ),
  // Two strands a side end at y = 148 and 158, and `both` makes four of them. They start at 92,
  // below the brim, and the bead sits 13 above the lower end: at 135 for the shorter one.
  locs: (c: string) =>
    style(
      c,
      both(
        [
          [92, 148],
          [102, 158],
        ]
          .map(([x, y]) => box(x! - 5, 92, 11, y! - 92, 5.5, c) + box(x! - 5, y! - 13, 11, 5, 1, amber))
          .join(''),
      ),
      path(c, `${cap}q-10-2-11-20-10 6-16-6-9 9-17-1-9 10-18 0-8 10-17 1-6 12-16 6-1 18-11 20z`) +
        line(darker(c, 0.5), 2, 'M141 86q0-22 7-39M159 86q0-22-7-39M124 86q2-22 16-38M176 86q-2-22-16-38'),
      'M112 78q3-11 11-18',
    ),
  scarf: (c: string): Art => {
    // The path holds two outlines, and the even-odd rule leaves the inner one open for the face.
    // The element is written out here because it needs that `fill-rule` attribute.
    const wrap = `<path fill="${c}" fill-rule="evenodd" d="M88 112C88 68 112 45 150 45s62 23 62 67c0 26-8 44-24 54q-12 14-38 16-26-2-38-16c-16-10-24-28-24-54zM150 82c-28 0-44 14-44 36 0 24 20 41 44 41s44-17 44-41c0-22-16-36-44-36z"/>`;
    return style(c, '', wrap + line(darker(c), 2.2, 'M104 96q14-26 46-26t46 26M124 164q26 14 56-4'));
  },
};

/**
 * A hat lies wholly before the head, so both parts hold the same shapes. The front has to be
 * layered above the hair's front to hide it.
 */
const hat = (c: string, shapes: string): Art => ({ whole: inked(shapes, c), front: inked(shapes) });
/**
 * The closing edge runs at y = 92, 4 below the brim, so hair that keeps the bargain is covered
 * right down to it.
 */
const shell = (c: string) => path(c, `${dome}z`) + line(lighter(c, 0.3), 3.5, 'M103 66q7-18 24-25');
/**
 * Runs from x = 85 to 215, 2 beyond the dome on either side, and so hides its lower corners.
 * Shapes that stand on the hat's edge are drawn before it.
 */
const band = (c: string) => path(c, 'M85 77q65-12 130 0 4 9 0 18-65-10-130 0-4-9 0-18z');

export const hats = {
  cap: (c: string, badge: string = white) =>
    hat(
      c,
      oval(150, 27, 7, 4.5, darker(c)) +
        shell(c) +
        line(darker(c), 2, 'M150 29q-30 14-32 50M150 29q30 14 32 50') +
        bolt(150, 56, 14, badge) +
        path(darker(c, 0.18), 'M86 86q50-20 110-9 28 5 40 18-12 8-34 1-56-13-116-1z'),
    ),
  beanie: (c: string) =>
    hat(
      c,
      cloud([150, 20], 10, 10, 8, white) +
        shell(c) +
        line(white, 3, 'm99 66 10-8 10 6 10-8 10 6 11-7 11 7 10-6 10 8 10-6 10 8') +
        band(darker(c, 0.15)) +
        line(
          darker(c, 0.4),
          1.8,
          Array.from({ length: 11 }, (_, i) => `M${95 + i * 11} ${77 + Math.abs(i - 5) * 0.7}v9`).join(''),
        ),
    ),
  crown: hat(
    amber,
    shell(colour.red) +
      path(amber, 'M88 86 78 40l26 20 14-30 16 24 16-36 16 36 16-24 14 30 26-20-10 46z') +
      both(circle(78, 38, 5, yellow) + circle(118, 29, 5, yellow)) +
      circle(150, 16, 6, yellow) +
      band(yellow) +
      oval(150, 62, 6, 8, pink) +
      both(circle(112, 82, 4, colour.sky)) +
      circle(150, 80, 4, colour.lime),
  ),
  // The tall hat, like the cowboy's and the wizard's, has an outline of its own in place of
  // `shell`. A new shape of this kind has to cover the dome itself.
  topHat: (c: string, ribbon: string) =>
    hat(
      c,
      path(c, 'M91 84 88 18q62-16 124 0l-3 66z') +
        path(ribbon, 'M90 62q60 8 120 0l-1 20H91z') +
        line(lighter(c), 3.5, 'm101 26 1 26') +
        path(c, 'M70 76q80 14 160 0 4 14-18 18-62 4-124 0-22-4-18-18z') +
        star(186, 70, 9, yellow),
    ),
  cowboy: (c: string) =>
    hat(
      c,
      path(c, 'M87 86c0-36 14-66 42-66q12 0 21 5 9-5 21-5c28 0 42 30 42 66z') +
        path(darker(c, 0.4), 'M89 68q61 10 122 0l2 18H87z') +
        path(lighter(c, 0.15), 'M56 64q20 20 94 19t94-19q2 30-40 32H96q-42-2-40-32z') +
        star(150, 54, 13, yellow),
    ),
  wizard: (c: string) =>
    hat(
      c,
      path(c, 'M86 86c4-40 28-62 62-78q34-10 56 16-14-3-22 3 26 20 32 59z') +
        flat(star(128, 56, 9, yellow) + star(166, 36, 6, yellow) + star(184, 62, 7, yellow)) +
        path(darker(c, 0.15), 'M62 90q88-30 176 0-6 10-30 7-58-8-116 0-24 3-30-7z'),
    ),
  viking: hat(
    white,
    both(path('#fff4d6', 'M100 72C70 70 58 46 68 18c6 20 20 28 42 28z')) +
      shell(colour.silver) +
      box(143, 26, 14, 54, 3, amber) +
      band(colour.brown) +
      flat([100, 125, 150, 175, 200].map((x) => circle(x, 80 + Math.abs(x - 150) / 14, 2.8, yellow)).join('')),
  ),
  pirate: hat(
    coal,
    path(coal, 'M62 88q18-10 24-32 14-34 64-34t64 34q6 22 24 32-20 12-38 7-50-8-100 0-18 5-38-7z') +
      line(amber, 3, 'M72 87q16-10 21-29 13-29 57-29t57 29q5 19 21 29') +
      line(white, 4, 'm132 58 36 18m0-18-36 18') +
      oval(150, 55, 13, 12, white) +
      flat(box(143, 62, 14, 9, 3, white) + both(circle(145, 55, 3.3, ink))),
  ),
  panda: hat(
    white,
    both(circle(102, 40, 17, coal)) +
      shell(white) +
      flat(both(oval(127, 58, 11, 9, coal) + circle(129, 57, 3, white)) + oval(150, 65, 5, 3.5, ink)) +
      band(coal),
  ),
  frog: hat(
    colour.lime,
    shell('#6cc644') +
      both(circle(118, 36, 17, '#6cc644') + circle(118, 35, 10, white) + flat(circle(120, 35, 5, ink))) +
      line(ink, 2.6, 'M130 58q20 12 40 0') +
      band(colour.green),
  ),
  unicorn: hat(
    white,
    both(path(white, 'M98 58q-10-22-2-36 18 4 28 16z') + flat(path(colour.rose, 'M101 46q-4-10-1-17 8 2 14 9z'))) +
      shell(white) +
      cloud([150, 42], 20, 9, 7, colour.rose) +
      path(yellow, 'M140 42l10-37 10 37q-10 5-20 0z') +
      line(ink, 1.6, 'm143 32 13-4M146 22l8-2') +
      both(line(ink, 2.6, 'M118 59q7 7 14 0')) +
      band(colour.lilac),
  ),
};

/**
 * The band ends at y = 108 behind the cups and pads, which therefore come after it. It has no
 * front, so its place among the layers decides whether hair covers it.
 */
export const headphones = (c: string): Art => ({
  whole: inked(
    cord(c, 4, 'M96 108C92 66 116 46 150 46s58 20 54 62') +
      both(box(85, 103, 14, 28, 7, c) + box(94, 98, 12, 38, 6, coal) + line(lighter(c, 0.6), 2, 'M89.5 112v9')),
  ),
});
