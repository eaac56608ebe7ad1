/** Draws what stands around a figure. Every background is lightest behind the figure, so that the figure stands out. */
import {
  type Art,
  type Point,
  around,
  box,
  circle,
  cloud,
  colour,
  darker,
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

const { ink, white, yellow, amber, pink, violet, orange, coal, rose, sky, green } = colour;

const many = (count: number, draw: (i: number) => string) => Array.from({ length: count }, (_, i) => draw(i)).join('');
/** A point of a pattern that is evenly strewn, without rows. */
const strewn = (i: number): Point => [
  Math.round(((i * 0.7549 + 0.1) % 1) * 300),
  Math.round(((i * 0.5698 + 0.05) % 1) * 300),
];
/**
 * Keeps a circle of radius 62 round 150, 120 free. For example, `strewn(6)` is 189, 141, which is
 * only about 44 away, so nothing is drawn there.
 */
const clearOfTheFace = ([x, y]: Point) => Math.hypot(x - 150, y - 120) > 62;

/**
 * The glow is laid over the shapes, so it also lightens whatever they put in the middle, and the
 * shadow at the feet comes last to stay dark. The gradients have fixed ids that the fills refer
 * to, so a picture should hold only one backdrop.
 */
const backdrop = (top: string, bottom: string, shapes: string): Art => ({
  whole:
    `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>` +
    '<radialGradient id="glow"><stop stop-color="#fff" stop-opacity=".42"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>' +
    box(0, 0, 300, 300, 0, 'url(#sky)') +
    shapes +
    circle(150, 150, 150, 'url(#glow)') +
    faint(0.25, oval(150, 283, 62, 8, ink)),
});
/**
 * The edge rises from 258 at the sides to 247 in the middle. The floor hides what was drawn before
 * it, so shapes may run down past that edge, but things that lie on the ground must come after it.
 */
const floor = (c: string) => path(c, 'M0 258q150-22 300 0v42H0z');
/**
 * Every fifth one, from 0 on, is a yellow star; the others are dots of radius 1 or 1.6. The string
 * is made once and shared by `night` and `space`.
 */
const stars = many(36, (i) => (i % 5 ? circle(...strewn(i), 1 + (i % 2) * 0.6, white) : star(...strewn(i), 5, yellow)));

/**
 * Backgrounds with open colours are functions; the others are finished drawings. In `disco` the
 * second row of tiles starts three colours on, so that no tile lies below one of its own colour.
 * The arcs of `rainbow` give radii of 1 and 1.35, which SVG scales up until the arc spans its
 * ends: the outer one, 284 wide, gets 142 and about 192.
 */
export const backgrounds = {
  stage: (c: string, beam: string) =>
    backdrop(
      c,
      darker(beam, 0.3),
      faint(0.4, path(beam, 'M40 0h22l150 280H60zM238 0h22l-20 280H88z')) +
        floor(darker(c, 0.1)) +
        faint(0.7, oval(150, 280, 98, 15, beam)),
    ),
  night: backdrop(
    '#131a55',
    '#3c4bb0',
    stars +
      circle(248, 50, 24, '#ffe9a8') +
      path('#222a72', 'M0 250l50-44 56 38 84-40 110 46v50H0z') +
      floor('#39449c'),
  ),
  sunset: backdrop(
    pink,
    amber,
    circle(150, 205, 92, yellow) +
      box(0, 212, 300, 88, 0, violet) +
      line(rose, 3, 'M24 224h50M220 230h56M44 238h28') +
      floor('#f6cf8e'),
  ),
  disco: backdrop(
    '#2a1470',
    '#4a2984',
    faint(
      0.45,
      many(6, (i) =>
        path(
          rainbow[i]!,
          `M46 36 ${through([around([46, 36], 460, 460, 92 + i * 17), around([46, 36], 460, 460, 102 + i * 17)])}z`,
        ),
      ),
    ) +
      many(12, (i) =>
        box(
          (i % 6) * 50,
          256 + Math.floor(i / 6) * 22,
          50,
          22,
          0,
          darker(rainbow[(i + Math.floor(i / 6) * 3) % 6]!, 0.2),
        ),
      ) +
      line(colour.silver, 2, 'M46 0v14') +
      circle(46, 36, 23, colour.silver) +
      line(colour.grey, 1.4, 'M23 36h46M27 24h38M27 48h38M46 13v46M46 13q-24 23 0 46 24-23 0-46'),
  ),
  // Each ray is 15 degrees wide and starts 30 after the last, so rays and gaps are equal. Their
  // length of 230 reaches past the corners, which are about 212 from the middle.
  burst: (c: string) =>
    backdrop(
      c,
      c,
      many(12, (i) =>
        path(
          lighter(c, 0.3),
          `M150 150 ${through([around([150, 150], 230, 230, i * 30), around([150, 150], 230, 230, i * 30 + 15)])}z`,
        ),
      ),
    ),
  space: backdrop(
    '#1a0b4b',
    '#5a35b5',
    stars +
      circle(48, 58, 22, orange) +
      placed([48, 58], -20, line(yellow, 4, 'M-22-5c-30 14 74 14 44 0')) +
      circle(258, 92, 12, sky) +
      floor('#b4b0cc') +
      oval(50, 278, 20, 6, colour.grey) +
      oval(250, 272, 15, 4, colour.grey),
  ),
  rainbow: backdrop(
    sky,
    '#d9f4ff',
    many(6, (i) => line(rainbow[i]!, 11, `M${8 + i * 10} 230a1 1.35 0 0 1 ${284 - i * 20} 0`)) +
      cloud([30, 228], 40, 18, 9, white) +
      cloud([270, 228], 40, 18, 9, white) +
      floor('#6cc644'),
  ),
  sea: backdrop(
    '#35c4e0',
    '#1463ad',
    faint(
      0.4,
      many(16, (i) => circle(...strewn(i), 3 + (i % 4) * 1.5, white)),
    ) +
      line(green, 8, 'M24 262q-14-22 0-40t0-40M274 262q14-18 0-34t2-34') +
      [
        [46, 80],
        [252, 56],
        [262, 128],
      ]
        .map(([x, y]) =>
          placed([x!, y!], 0, path(amber, 'M-14 0q12-15 24 0l9-8v16l-9-8q-12 15-24 0z') + circle(-7, -1, 1.6, ink)),
        )
        .join('') +
      floor('#f6cf8e'),
  ),
  pitch: backdrop(
    colour.blue,
    '#bfe9ff',
    box(0, 120, 300, 80, 0, colour.navy) +
      many(90, (i) => circle(strewn(i)[0], 126 + strewn(i)[1] * 0.22, 3, rainbow[i % 6]!)) +
      many(5, (i) => box(0, 198 + i * 21, 300, 22, 0, i % 2 ? green : '#43b649')) +
      faint(
        0.55,
        line(white, 1, many(13, (i) => `M${42 + i * 18} 96v120`) + many(6, (i) => `M30 ${110 + i * 18}h240`)),
      ) +
      line(white, 5, 'M30 218V96h240v122M0 218h300'),
  ),
};

/**
 * A piece must be drawn round 0, 0, as it is then moved to its point and turned by -45 to 44
 * degrees. Points near the face give an empty string but still use up their number, so fewer than
 * 34 pieces appear and the rest keep their places.
 */
const shower = (piece: (c: string, i: number) => string): Art => ({
  whole: many(34, (i) =>
    clearOfTheFace(strewn(i)) ? placed(strewn(i), ((i * 37) % 90) - 45, piece(rainbow[i % 6]!, i)) : '',
  ),
});

export const foregrounds = {
  confetti: shower((c) => box(-4, -2, 9, 5, 1, c)),
  stars: shower((_, i) => star(0, 0, 4 + (i % 3) * 1.5, i % 2 ? yellow : amber)),
  hearts: shower((_, i) => heart(0, 0, 4 + (i % 3), i % 2 ? pink : rose)),
};

/**
 * The tones repeat along the eight pennants. At least one is needed, or the fill would be the word
 * undefined.
 */
export const banner = (...tones: string[]): Art => ({
  whole: inked(
    line(colour.silver, 2, 'M0 6q150 36 300 0') +
      many(8, (i) => {
        const t = (i + 0.5) / 8;
        // This is the cord's own curve at `t`, so each pennant hangs exactly on it, and the turn
        // closely follows its slope, 13.5 degrees at the ends and 0 in the middle. The first has t
        // = 0.0625, which gives about 18.8, 10.2 and a turn of 11.8 degrees.
        return placed(
          [t * 300, 6 + 72 * t * (1 - t)],
          (0.5 - t) * 27,
          path(tones[i % tones.length]!, 'M-16 0h32L0 34z') + flat(star(0, 11, 6.5, white)),
        );
      }),
  ),
});

/** Something that sits at the figure's feet. It is drawn round the point where it touches the ground. */
const beside = (shapes: string): Art => ({ whole: placed([52, 283], 0, inked(shapes)) });
/**
 * Mirrors at x = 0, for things drawn round their own middle, whereas the pen's `both` mirrors at
 * 150, the middle of the whole picture.
 */
const twice = (shapes: string) => `${shapes}<g transform="scale(-1 1)">${shapes}</g>`;
const gaze = (y: number) => twice(circle(-8, y, 4.6, white) + flat(circle(-7.4, y, 2.9, ink)));
/**
 * `behind` lies under body and head, which hide the roots of tails, wings and upright ears. `face`
 * comes last, so it can cover the head and even the eyes. The ground is at y = 0, where `beside`
 * sets the animal down.
 */
const animal = (c: string, behind: string, face: string, belly = lighter(c, 0.6)) =>
  beside(
    behind +
      oval(0, -17, 17, 17, c) +
      flat(oval(0, -13, 9, 11, belly)) +
      twice(oval(-11, -3, 8, 4.5, c)) +
      oval(0, -44, 21, 17.5, c) +
      gaze(-46) +
      face,
  );
const snout = line(ink, 1.6, 'M-5-36q3 3 5-2 2 5 5 2') + flat(oval(0, -39.5, 2.8, 2, ink));
/**
 * It starts inside the body's oval, so it must be passed as `behind` for the body to cover the
 * joint.
 */
const tail = (c: string) => path(c, 'M-12-6c-24 2-26-20-20-30 8 2 2 18 20 20z');

export const pets = {
  cat: (c: string) =>
    animal(
      c,
      tail(c) + twice(path(c, 'M-20-48v-21l16 10z') + flat(path(rose, 'M-17-54v-9l7 4z'))),
      snout + twice(line(ink, 1.2, 'm-14-39-11-1M-14-36l-10 3')),
    ),
  // The ears hang over the sides of the head, so they belong to `face`, unlike those of the cat.
  // The tongue comes before the snout, so that the mouth's line stays visible across it.
  dog: (c: string) =>
    animal(
      c,
      tail(c),
      oval(0, -32, 3, 4, rose) + snout + twice(path(darker(c, 0.4), 'M-13-59q-16-1-15 22 10 6 12-8z')),
    ),
  rabbit: animal(white, twice(oval(-9, -70, 6.5, 17, white) + flat(oval(-9, -70, 2.6, 11, rose))), snout, '#ffe3ee'),
  dragon: (c: string) =>
    animal(
      c,
      twice(path(orange, 'M-12-22l-16-16q-10 10-8 24 6-5 10 1 6-5 14 0z') + path(yellow, 'M-15-55l-2-15 11 10z')),
      line(ink, 1.6, 'M-7-36q7 5 14 0'),
      yellow,
    ),
  penguin: beside(
    twice(oval(-9, -2, 8, 4, orange) + path(coal, 'M-17-36q-14 12-11 24l12-6z')) +
      oval(0, -29, 20, 27, '#4d4a6b') +
      flat(oval(0, -20, 14, 16, white) + twice(circle(-7, -39, 8, white)) + twice(circle(-7, -40, 2.8, ink))) +
      path(orange, 'M-5-35H5L0-28z'),
  ),
  robot: beside(
    line(colour.grey, 2.5, 'M0-58v-8') +
      circle(0, -69, 4, pink) +
      twice(box(-24, -28, 7, 17, 3, colour.grey)) +
      box(-16, -31, 32, 25, 5, colour.silver) +
      box(-19, -8, 38, 9, 4.5, colour.grey) +
      box(-20, -59, 40, 28, 8, colour.silver) +
      box(-15, -54, 30, 17, 5, coal) +
      flat(twice(circle(-7, -46, 3.5, colour.lime)) + heart(0, -19, 6, pink)),
  ),
  football: beside(
    circle(10, -20, 20, white) +
      placed(
        [10, -20],
        0,
        flat(star(0, 0, 8, coal, 0.81)) +
          many(5, (i) =>
            placed([0, 0], i * 72, line(ink, 1.4, 'M0-8v-6') + flat(path(coal, 'M0-13l-7-5.5q7-3 14 0z'))),
          ),
      ),
  ),
  trophy: beside(
    twice(line(ink, 7, 'M-16-54c-18-2-14 22 4 22') + line(amber, 3, 'M-16-54c-18-2-14 22 4 22')) +
      merged(path(amber, 'M-18-60h36q2 30-14 36v10h-8v-10q-16-6-14-36z')) +
      box(-15, -13, 30, 13, 3, colour.brown) +
      flat(star(0, -45, 9, white)),
  ),
};
