// A scene for each game mode: its light, its back wall and what stands on the floor.
import { bolt, colour, dice } from './elements.mjs';
import { beams, confetti, crowd, dust, floor, ground, lights, place, rig } from './stage.mjs';

const walls = {
  garage(w, h) {
    const [x, width, top, foot] = [w * 0.24, w * 0.52, h * 0.26, h * 0.78];
    const slats = Array.from(
      { length: 9 },
      (_, i) =>
        `<rect x="${x}" y="${top + (i * (foot - top)) / 9}" width="${width}" height="${(foot - top) / 9 - h * 0.008}"/>`,
    ).join('');
    return `<rect x="${x - h * 0.03}" y="${top - h * 0.03}" width="${width + h * 0.06}" height="${foot - top + h * 0.03}" rx="${h * 0.015}" fill="#150838"/><g fill="#4a2b9c" opacity=".75">${slats}</g>`;
  },
  studio(w, h) {
    const side = h * 0.11;
    let panels = '';
    for (let row = 0; row < 5; row++)
      for (let column = 0; column < w / side + 1; column++) {
        const [x, y] = [column * side - (row % 2) * side * 0.5, h * 0.18 + row * side];
        panels += `<path opacity="${(row + column) % 2 ? 0.16 : 0.3}" d="M${x} ${y}h${side * 0.92}l-${side * 0.46} ${side * 0.8}z"/>`;
      }
    return `<g fill="#0a2a52">${panels}</g>`;
  },
  jamming(w, h) {
    const rays = Array.from(
      { length: 12 },
      (_, i) =>
        `<path transform="rotate(${i * 30} ${w / 2} ${h * 0.52})" d="M${w / 2} ${h * 0.52}l-${h * 0.09}-${h * 0.9}h${h * 0.18}z"/>`,
    ).join('');
    return `<g fill="#fff" opacity=".06">${rays}</g><circle cx="${w / 2}" cy="${h * 0.52}" r="${h * 0.27}" fill="#fff" opacity=".1"/><circle cx="${w / 2}" cy="${h * 0.52}" r="${h * 0.2}" fill="#fff" opacity=".1"/>`;
  },
  gig(w, h) {
    const folds = Array.from({ length: 6 }, (_, i) => {
      const [x, width] = [i * w * 0.033, w * 0.036];
      return `<path fill="${i % 2 ? '#5d1030' : '#7d1640'}" d="M${x} 0h${width}q${-i * w * 0.004} ${h * 0.4} -${i * w * 0.018} ${h * 0.8}h-${width}z"/>`;
    }).join('');
    return `${folds}<g transform="matrix(-1 0 0 1 ${w} 0)">${folds}</g><path fill="#93204f" d="M0 0h${w}v${h * 0.08}q-${w / 8} ${h * 0.1}-${w / 4} 0t-${w / 4} 0-${w / 4} 0-${w / 4} 0z"/>`;
  },
  soundcheck(w, h) {
    const roll = dice(21);
    const number = 26;
    return `<g fill="${colour.lime}" opacity=".28">${Array.from({ length: number }, (_, i) => {
      const tall = h * roll(0.08, 0.42) * (1 - Math.abs(i - number / 2) / number);
      return `<rect x="${((i + 0.15) * w) / number}" y="${h * 0.78 - tall}" width="${(w / number) * 0.7}" height="${tall}" rx="${h * 0.006}"/>`;
    }).join('')}</g>`;
  },
  festival(w, h) {
    const flags = Array.from({ length: 18 }, (_, i) => {
      const x = (i * w) / 17;
      const y = h * (0.2 + 0.09 * Math.sin((Math.PI * ((i * 2) % 17)) / 17));
      return `<path fill="${[colour.lime, colour.pink, colour.yellow, '#4fc3f7'][i % 4]}" d="M${x - h * 0.02} ${y}h${h * 0.04}l-${h * 0.02} ${h * 0.05}z"/>`;
    }).join('');
    const tent = (x, y, size, tone) =>
      `<path fill="${tone}" d="M${x} ${y - size}l${size} ${size}h-${size * 2}z"/><path fill="#000" opacity=".25" d="M${x} ${y - size}l${size * 0.25} ${size}h-${size * 0.5}z"/>`;
    return `<circle cx="${w * 0.5}" cy="${h * 0.6}" r="${h * 0.22}" fill="${colour.amber}" opacity=".85"/><path fill="#5a1e4f" d="M0 ${h * 0.66}q${w * 0.25}-${h * 0.14} ${w * 0.5} 0t${w * 0.5}-${h * 0.04}V${h}H0z"/>${tent(w * 0.14, h * 0.78, h * 0.13, colour.pink)}${tent(w * 0.27, h * 0.78, h * 0.09, '#26a69a')}${tent(w * 0.86, h * 0.78, h * 0.14, colour.violet)}${tent(w * 0.72, h * 0.78, h * 0.08, colour.amber)}${flags}`;
  },
  arena(w, h) {
    const roll = dice(9);
    const rings = [0.62, 0.5, 0.38]
      .map(
        (r, i) =>
          `<ellipse cx="${w / 2}" cy="${h * 0.8}" rx="${w * r * 1.05}" ry="${h * r}" fill="${['#1b1f6b', '#232a86', '#2c36a3'][i]}"/>`,
      )
      .join('');
    const seats = Array.from({ length: 150 }, () => {
      const [angle, r] = [roll(Math.PI, 2 * Math.PI), roll(0.4, 0.61)];
      return `<circle cx="${(w / 2 + Math.cos(angle) * w * r * 1.05).toFixed(0)}" cy="${(h * 0.8 + Math.sin(angle) * h * r).toFixed(0)}" r="${(h * roll(0.002, 0.005)).toFixed(1)}" opacity="${roll(0.4, 1).toFixed(2)}"/>`;
    }).join('');
    return `${rings}<g fill="${colour.glow}">${seats}</g>`;
  },
  vorlslam(w, h) {
    return `<path fill="#1e4fae" d="M${w * 0.56} 0H${w}v${h}H${w * 0.44}z"/><path fill="#123277" opacity=".7" d="M${w * 0.44} ${h}h${w * 0.56}V${h * 0.6}L${w * 0.5} ${h * 0.5}z"/><path fill="#fff" opacity=".9" d="M${w * 0.555} 0h${w * 0.012}L${w * 0.452} ${h}h-${w * 0.012}z"/>${bolt(w * 0.5, h * 0.4, h * 0.026, colour.yellow)}`;
  },
};

/**
 * `image` names the mode's picture, `second` that of the second edition and its light, where it has one of its own.
 * Props are listed as name, place across and size, with -1 for a mirrored one; `aside` are the two that stay at the
 * sides while the answer panel takes the middle.
 */
export const modes = {
  garage: {
    image: 'GarageBG',
    aside: ['amp', 'guitar'],
    second: ['PracticeBG', lights.green],
    light: lights.purple,
    floor: '#1d0c4a',
    props: [
      ['amp', 0.34, 1],
      ['kit', 0.55, 1.15],
      ['guitar', 0.73, 1],
    ],
  },
  studio: {
    image: 'StudioBG',
    aside: ['speaker', 'mic'],
    second: ['StatusBG', lights.purple],
    light: lights.blue,
    floor: '#08233f',
    props: [
      ['speaker', 0.2, 1],
      ['mic', 0.5, 1.9],
      ['speaker', 0.8, 1],
    ],
  },
  jamming: {
    image: 'JamminBG',
    aside: ['guitar2', 'drum'],
    light: lights.pink,
    floor: '#3a0822',
    props: [
      ['guitar2', 0.26, 1.1],
      ['drum', 0.5, 1.9],
      ['guitar', 0.76, 1.1],
    ],
  },
  gig: {
    image: 'BaselineBG',
    aside: ['kit', 'amp'],
    light: lights.indigo,
    floor: '#1a1f5c',
    props: [
      ['speaker', 0.24, 1.05],
      ['kit', 0.5, 1.2],
      ['mic', 0.36, 1.1],
      ['amp', 0.7, 1],
    ],
  },
  soundcheck: {
    image: 'SoundcheckBG',
    aside: ['speaker', 'speaker'],
    second: ['TimetrialBG', lights.orange],
    light: lights.teal,
    floor: '#053640',
    props: [
      ['speaker', 0.18, 1.35],
      ['speaker', 0.82, 1.35],
      ['desk', 0.5, 1.6],
    ],
  },
  festival: {
    image: 'FestivalBG',
    aside: ['mic', 'speaker'],
    second: ['WorldplayBG', lights.blue],
    light: lights.orange,
    floor: '#3b1233',
    crowded: true,
    props: [
      ['speaker', 0.4, 0.8],
      ['mic', 0.5, 1.1],
      ['speaker', 0.6, 0.8],
    ],
  },
  arena: {
    image: 'ArenaBG',
    aside: ['guitar2', 'guitar'],
    second: ['ClassplayBG', lights.pink],
    light: lights.indigo,
    floor: '#141852',
    crowded: true,
    props: [
      ['guitar2', 0.38, 0.9],
      ['kit', 0.5, 1],
      ['guitar', 0.62, 0.9],
    ],
  },
  vorlslam: {
    image: 'VorlSlamBG',
    aside: ['guitar', 'guitar2'],
    second: ['HeadtoheadBG', lights.purple],
    light: lights.red,
    floor: '#220a2e',
    props: [
      ['guitar', 0.25, 1.6],
      ['guitar2', 0.75, 1.6, -1],
    ],
  },
};

/**
 * One moment on a mode's stage.
 * @param open  leaves the middle free for the answer panel
 * @param glow  0 (house lights out) to 1
 * @param sway  degrees by which the beams swing apart
 * @param guest somebody on the stage in place of the instruments
 * @param wall  what stands behind the stage, unless it is the mode's own wall
 * @param rise  how far the crowd has come up, 0 to 1
 * @param party pieces of confetti, and `fall` how far they have come down, 0 to 1
 */
export function scene(
  slug,
  w,
  h,
  {
    open = false,
    glow = 0.5,
    sway = 0,
    people = modes[slug].crowded,
    party = 0,
    rise = 1,
    fall = 1,
    light = modes[slug].light,
    wall = walls[slug](w, h),
    guest = '',
  } = {},
) {
  const mode = modes[slug];
  const instruments = (open ? mode.aside.map((prop, i) => [prop, i ? 0.9 : 0.1, 1.3, i ? -1 : 1]) : mode.props)
    .map(([prop, x, size, flip], i) => place(prop, w * x, h * (0.84 + (i % 2) * 0.03), ((h * 0.26) / 100) * size, flip))
    .join('');
  // Any seeds will do. Taken from the length of the name, they differ between most modes.
  return (
    ground(w, h, light) +
    wall +
    floor(w, h, mode.floor) +
    `<g opacity="${0.35 + 0.65 * Math.min(1, glow * 2)}">${guest ? '' : instruments}</g>` +
    beams(w, h, light, { opacity: glow, sway, seed: slug.length * 3 }) +
    dust(w, h, { seed: slug.length }) +
    rig(w, h, { sway, seed: slug.length * 3 }) +
    guest +
    (people
      ? `<g transform="translate(0 ${h * (0.02 + (1 - rise) * 0.36)})">${crowd(w, h, { size: h * 0.17, seed: slug.length + 2, rows: 2, lamps: 3 })}</g>`
      : '') +
    (party ? `<g transform="translate(0 ${(fall - 1) * h * 0.75})">${confetti(w, h, { number: party })}</g>` : '')
  );
}
