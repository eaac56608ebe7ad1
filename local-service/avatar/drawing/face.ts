/** Every eye and mouth has both white and ink in it, so that one of the two stands out on any skin. */
import {
  type Art,
  both,
  box,
  circle,
  colour,
  cord,
  faint,
  flat,
  heart,
  inked,
  line,
  oval,
  path,
  star,
} from '#local/avatar/drawing/pen';

const { ink, white, yellow, pink } = colour;
const tongue = '#ff7d8c';
const throat = '#5a1230';

/**
 * Faces have no `front`, since nothing in them has to be repeated above another layer.
 */
const feature = (shapes: string): Art => ({ whole: inked(shapes) });

/** A line of ink with a light one below it. */
const crease = (d: string) => `<g transform="translate(0 1.7)" opacity=".8">${line(white, 4, d)}</g>${line(ink, 4, d)}`;
const brow = (d = 'M121 100q8-5 16-2') => line(ink, 3, d);

/** @param look how far the iris lies to the right of the middle; left out, both eyes look a little inwards */
const open = (x: number, iris: string, look = x < 150 ? 1 : -1) =>
  oval(x, 116, 10, 11.5, white) +
  flat(
    circle(x + look, 116.5, 7.2, iris) + circle(x + look, 116.5, 4.4, ink) + circle(x + look + 2.6, 113, 2.5, white),
  );
/**
 * With `look` left out, the irises sit at 131 and 169, both a little inwards; a number moves both
 * the same way, so 3 gives 133 and 173. The eyes are drawn one by one, not mirrored, because the
 * highlight has to lie to the right of the pupil in both.
 */
const pair = (iris: string, look?: number) => open(130, iris, look) + open(170, iris, look);
const hazel = '#6b3d1e';

export const eyes = {
  round: (iris: string = hazel) => feature(pair(iris) + both(brow())),
  // The brow and lashes may be mirrored, but the pair stays outside `both`: it already holds two
  // eyes, and mirroring would add a second set of highlights.
  lashes: (iris: string = hazel) => feature(pair(iris) + both(brow() + line(ink, 2.6, 'm121 110-5-3M120 115l-5-1'))),
  sideways: feature(pair(hazel, 3) + brow('M121 101h16') + brow('M163 97q8-6 16 0')),
  determined: (iris: string = hazel) => feature(pair(iris) + both(line(ink, 4.2, 'M120 100q9-3 19 2'))),
  happy: feature(both(crease('M120 119q10-15 20 0') + brow())),
  wink: feature(open(130, hazel) + brow() + crease('m179 112-16 5 16 4') + brow('M163 103q8-3 16 0')),
  stars: feature(
    both(star(129, 116, 15, yellow, 0.55) + flat(circle(129, 116.5, 4.6, ink) + circle(130.5, 115, 1.7, white))),
  ),
  hearts: feature(both(heart(129, 116, 13, pink) + flat(oval(123.5, 111, 3, 2.4, white)) + brow('M121 99q8-5 16-2'))),
  sleepy: feature(
    both(
      path(white, 'M119 113h22a11 12 0 0 1-22 0z') +
        flat(path(ink, 'M125 113h12v2a6 6 0 0 1-12 0z') + circle(133, 116.5, 1.7, white)) +
        line(ink, 3.6, 'M118 113h24') +
        brow('M121 103q8-3 16-1'),
    ),
  ),
};

/**
 * The throat is the ground for the tongue and teeth, which lie inside its outline. `gap` reuses
 * this shape and lays a small box in the throat's colour over the teeth, which then looks like a
 * hole.
 */
const laugh =
  path(throat, 'M133 135q17 3 34 0c0 12-7 19-17 19s-17-7-17-19z') +
  flat(path(tongue, 'M141 150q9-8 18 0-9 6-18 0z') + path(white, 'M134.5 136.5q15.5 2.5 31 0l-1 5q-14.5 2-29 0z'));
const smile = path(white, 'M136 138q14 4 28 0-3 11-14 11t-14-11z');

export const mouths = {
  smile: feature(smile),
  grin: feature(laugh),
  singing: feature(
    path(throat, 'M138 137q12-2 24-2c3 11-3 20-12 20s-14-8-12-18z') +
      flat(oval(150, 150.5, 6.5, 3.2, tongue) + path(white, 'M139.5 138q10-1.6 21.4-1.6l.3 4q-11 0-21.7 1.6z')),
  ),
  cheeky: feature(
    path(white, 'M135 139q16 2 30-4-2 12-15 12-10 0-15-8z') +
      path(tongue, 'M148 143l13-3c6 15-11 19-13 3z') +
      line(ink, 1.4, 'm155 143 1 4'),
  ),
  beam: feature(path(white, 'M130 135q20 5 40 0-3 17-20 17t-20-17z') + line(colour.grey, 1.3, 'M135 142q15 5 30 0')),
  smirk: feature(path(white, 'M139 142q15 1 27-7-1 14-14 14-8 0-13-7z')),
  gap: feature(laugh + flat(box(150, 137, 5, 6, 0, throat))),
  fangs: feature(
    path(throat, 'M133 136q17 4 34 0-3 16-17 16t-17-16z') +
      flat(oval(150, 148, 6, 2.6, tongue) + both(path(white, 'M136 138l14 1.5v2h-5l-3 6z'))),
  ),
};

/**
 * The side pieces and the bridge go below the lenses, which cover their inner ends. The bridge
 * spans 145 to 155 and is not mirrored.
 */
const temples = (c: string) => both(cord(c, 2, 'm113 112-12-3')) + cord(c, 2, 'M145 113q5-4 10 0');
const glint = faint(0.55, path(white, 'M124 108h6l-8 15-3-4z'));

export const glasses = {
  shades: (c: string) =>
    feature(
      temples(c) +
        both(
          path(c, 'M110 103h37v12c0 12-8 17-18 17s-19-5-19-17z') +
            flat(path(colour.coal, 'M114 107h29v8c0 9-6 13-14 13s-15-4-15-13z')) +
            glint,
        ),
    ),
  stars: (c: string) =>
    feature(temples(c) + both(star(127, 116, 24, c, 0.62) + flat(star(127, 116, 16, colour.purple, 0.64)) + glint)),
  hearts: (c: string) =>
    feature(temples(c) + both(heart(128, 117, 20, c) + flat(heart(128, 116.5, 14, '#8c1147')) + glint)),
  // Two half circles of radius 16 make the rim round 129, 116, because a single SVG arc cannot end
  // where it starts. There is no lens, so the eyes stay visible.
  round: (c: string) => feature(temples(c) + both(cord(c, 2.2, 'M113 116a16 16 0 0 0 32 0 16 16 0 0 0-32 0'))),
  // One piece across both eyes, centred on x = 150, so it needs neither mirroring nor a bridge.
  visor: (c: string) =>
    feature(
      box(101, 104, 98, 24, 12, colour.silver) + box(108, 109, 84, 14, 7, c) + line(white, 2.5, 'M117 114h22m7 0h4'),
    ),
};
