// The cover of a tournament's introduction slideshow. Run: npx node tools/assets/slideshow.mjs
import { withPainter } from './bitmaps.mjs';
import { figure } from './characters.mjs';
import { colour, lettering, svg } from './elements.mjs';
import { beams, confetti, floor, ground, lights, rig } from './stage.mjs';

const [width, height] = [1600, 900];
/**
 * Figures are 300 high before scaling, as `player` in sheets.mjs also assumes, so here they are
 * 360 and their feet are at 810. Places 0, 2 and 4 have their arms up and the two between keep the
 * default pose.
 */
const band = ['Vibe', 'Star', 'Tev', 'Pop', 'Groove'].map(
  (name, place) =>
    `<g transform="translate(${110 + place * 260} 450) scale(1.2)">${figure(name, place % 2 ? {} : { pose: ['up', 'up'] })}</g>`,
);
/**
 * The order is that of painting: the titles lie over the lights and confetti, and the band stands
 * in front of everything.
 */
const cover = svg(
  width,
  height,
  [
    ground(width, height, lights.purple),
    floor(width, height, '#1d0c4a', 0.82),
    beams(width, height, lights.pink, { number: 5, opacity: 0.5 }),
    confetti(width, height, { number: 90 }),
    rig(width, height),
    lettering('TIMES TABLES', { x: width / 2, y: 240, size: 110, fill: '#fff' }),
    lettering('COMPETITION', { x: width / 2, y: 400, size: 160, fill: colour.lime }),
    ...band,
  ].join(''),
);

await withPainter(({ save }) => save('images/competition-slideshow-cover.jpg', cover, width, height, { quality: 80 }));
