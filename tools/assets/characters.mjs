// The band: eleven characters that share one head and body and differ in hair, colours and instrument.
import { colour } from './elements.mjs';

export const characters = {
  Tev: { skin: '#e9a97c', hair: colour.purple, style: 'quiff', accent: colour.lime },
  Air: { skin: '#f6cfae', hair: '#5ec8f2', style: 'long', accent: colour.blue },
  Alto: { skin: '#8a5a3c', hair: '#2a1a14', style: 'afro', accent: colour.orange },
  Dazzle: { skin: '#f1bf98', hair: colour.pink, style: 'buns', accent: colour.yellow },
  Electra: { skin: '#c98a5e', hair: colour.yellow, style: 'spikes', accent: colour.violet },
  Groove: { skin: '#6d4630', hair: '#1f1420', style: 'band', accent: colour.green },
  Pop: { skin: '#f8d5b8', hair: colour.red, style: 'bob', accent: colour.pink },
  Spark: { skin: '#a86f49', hair: colour.orange, style: 'mohawk', accent: colour.red },
  Star: { skin: '#f3c6a2', hair: '#7b4a24', style: 'curls', accent: colour.amber },
  Vibe: { skin: '#5c3a28', hair: colour.teal, style: 'beanie', accent: colour.teal },
  Vorx: { skin: '#d79a6d', hair: '#2c2f6b', style: 'cap', accent: colour.navy },
};

const fringe = (fill) =>
  `<path fill="${fill}" d="M25 52C22 26 38 19 50 19s28 7 25 33c-4-8-8-12-12-13-9 4-20 4-27 1-4 2-8 5-11 12z"/>`;

/** Hair behind and before the face, in the head's 100 by 100 box. */
const hair = {
  quiff: (c) => [
    '',
    `<path fill="${c.hair}" d="M25 50C20 30 28 22 36 20 42 6 66 2 82 12c-4 1-6 4-6 7 5 9 4 21-1 31-2-8-5-12-9-14-12 4-24 3-32 0-4 3-7 7-9 14z"/>`,
  ],
  long: (c) => [
    `<path fill="${c.hair}" d="M50 14c-26 0-34 20-34 42v36h20V60h28v32h20V56c0-22-8-42-34-42z"/>`,
    `<path fill="${c.hair}" d="M50 18c-18 0-26 12-26 34 8-4 20-14 26-28 6 14 18 24 26 28 0-22-8-34-26-34z"/>`,
  ],
  afro: (c) => [`<circle cx="50" cy="38" r="37" fill="${c.hair}"/>`, fringe(c.hair)],
  buns: (c) => [
    `<circle cx="24" cy="20" r="14" fill="${c.hair}"/><circle cx="76" cy="20" r="14" fill="${c.hair}"/>`,
    fringe(c.hair) + `<path fill="${c.accent}" d="m30 27 9-6-3-4-9 7zM70 27l-9-6 3-4 9 7z"/>`,
  ],
  spikes: (c) => [
    '',
    `<path fill="${c.hair}" d="M24 52 12 38l11-3-7-16 14 5-1-18 14 10L50 1l7 15L71 6l-1 18 14-5-7 16 11 3-12 14c-3-9-7-12-11-14-9 4-22 4-30 0-4 2-8 5-11 14z"/>`,
  ],
  band: (c) => [
    `<path fill="${c.hair}" d="M50 12c-24 0-32 18-31 40l5 16h52l5-16c1-22-7-40-31-40z"/>`,
    fringe(c.hair) + `<path fill="${c.accent}" d="M22 34c16-9 40-9 56 0v9c-16-9-40-9-56 0z"/>`,
  ],
  bob: (c) => [
    `<path fill="${c.hair}" d="M50 12c-26 0-34 18-34 38v26c0 5 8 6 14 5h40c6 1 14 0 14-5V50c0-20-8-38-34-38z"/>`,
    `<path fill="${c.hair}" d="M25 48c0-20 10-30 25-30s25 10 25 30c-14-5-36-5-50 0z"/>`,
  ],
  mohawk: (c) => [
    `<path fill="${c.hair}" d="m38 34-6-20 9 4 1-16 9 10 8-11 2 15 9-4-7 22z"/>`,
    `<path fill="${c.hair}" d="M40 33c0-9 4-14 10-14s10 5 10 14c-6 3-14 3-20 0z"/>`,
  ],
  curls: (c) => [
    [20, 44, 12, 22, 60, 10, 80, 44, 12, 78, 60, 10]
      .reduce((all, n, i, list) => (i % 3 ? all : [...all, list.slice(i, i + 3)]), [])
      .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${c.hair}"/>`)
      .join(''),
    [
      [30, 28, 13],
      [43, 20, 13],
      [57, 20, 13],
      [70, 28, 13],
    ]
      .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${c.hair}"/>`)
      .join(''),
  ],
  beanie: (c) => [
    `<circle cx="50" cy="10" r="8" fill="${colour.white}"/>`,
    `<path fill="${c.hair}" d="M22 40c0-20 11-30 28-30s28 10 28 30z"/><rect x="19" y="32" width="62" height="12" rx="6" fill="${colour.white}" opacity=".85"/>`,
  ],
  cap: (c) => [
    `<path fill="${c.hair}" d="M24 44h52v16l-4 6H28l-4-6z"/>`,
    `<path fill="${colour.lime}" d="M23 41c0-19 11-28 27-28s27 9 27 28z"/><path fill="${colour.limeShade}" d="M40 36h50c3 0 4 7 0 7H23v-4z"/>`,
  ],
};

const face = (skin) =>
  `<circle cx="25" cy="56" r="6" fill="${skin}"/><circle cx="75" cy="56" r="6" fill="${skin}"/><path fill="${skin}" d="M25 46c0-16 11-24 25-24s25 8 25 24v10c0 18-12 29-25 29S25 74 25 56z"/>`;

/** A head in a 100 by 100 box, looking at you. */
export function head(name) {
  const c = characters[name];
  const [behind, before] = hair[c.style](c);
  return `${behind}${face(c.skin)}<circle cx="40" cy="54" r="4" fill="${colour.ink}"/><circle cx="60" cy="54" r="4" fill="${colour.ink}"/><path fill="${colour.white}" d="M39 66h22c0 8-5 11-11 11s-11-3-11-11z"/>${before}`;
}

/** Where a head sits on a figure of 300 by 300. */
const onShoulders = (drawing) => `<g transform="translate(55 4) scale(1.900)">${drawing}</g>`;

/** From shoulder to hand. */
const arms = {
  down: 'M116 184Q98 204 96 226',
  up: 'M116 184Q84 168 74 132',
  out: 'M116 184Q84 186 56 176',
  hip: 'M116 184Q86 204 118 224',
};
const mirror = (drawing) => `<g transform="matrix(-1 0 0 1 300 0)">${drawing}</g>`;
const arm = (pose, tone, width, part = '') =>
  `<path fill="none" stroke="${tone}" stroke-width="${width}" stroke-linecap="round" ${part} d="${arms[pose]}"/>`;

/** Bare body with shoes; clothes follow the same lines. */
const body = (skin, [left, right]) =>
  `<g fill="${skin}">${arm(left, skin, 17)}${mirror(arm(right, skin, 17))}<path d="M138 156h24v20h-24zM114 178q36-14 72 0l-4 56h-64z"/><path d="M122 226h25v52h-22zM178 226h-25v52h22z"/></g><path fill="${colour.ink}" d="M121 274h26v20h-36c-4-8 2-15 10-17zM179 274h-26v20h36c4-8-2-15-10-17z"/>`;

const top = (tone, print, [left, right]) =>
  `${arm(left, tone, 23, `stroke-dasharray="24 200"`)}${mirror(arm(right, tone, 23, `stroke-dasharray="24 200"`))}<path fill="${tone}" d="M110 176q18-10 28-11 12 12 24 0 10 1 28 11l-5 60h-70z"/>${print}`;

const trousers = '<path fill="#2b2350" d="M115 226h70l-3 50h-31l-1-32-1 32h-31z"/>';

/** A member of the band, head to shoe, in a 300 by 300 box. */
export function figure(name, { pose = ['down', 'down'], holding = '' } = {}) {
  const { skin, accent } = characters[name];
  const print = `<path fill="${colour.white}" d="m154 186-15 20h10l-4 18 16-23h-10z"/>`;
  return `${body(skin, pose)}${trousers}${top(accent, print, pose)}${onShoulders(head(name))}${holding}`;
}
