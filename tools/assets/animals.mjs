// Animal faces in a 100 by 100 box, for the picture keys.
const black = '#221a2b';
/**
 * Here x is the distance of each eye from the middle line at 50, not a coordinate: eyes(17, 44)
 * puts the centres at 33 and 67. Each eye gets a white glint whose place and size follow r, so
 * with r = 4 it lies 1.2 to the right and 1.4 up, at 34.2 and 42.6 for the left eye, with a radius
 * of 1.32. The glint sits to the right in both eyes, as if lit from one side, which is why the
 * pair is not made by mirroring one half.
 */
const eyes = (x, y, r = 4) =>
  [50 - x, 50 + x]
    .map(
      (cx) =>
        `<circle cx="${cx}" cy="${y}" r="${r}" fill="${black}"/><circle cx="${cx + r * 0.3}" cy="${y - r * 0.35}" r="${r * 0.33}" fill="#fff"/>`,
    )
    .join('');
/** Draws the left half of a face, and the same mirrored on the right. */
const both = (half) => `${half}<g transform="matrix(-1 0 0 1 100 0)">${half}</g>`;
/**
 * Draws a short upright line that ends at y, then two arcs side by side that meet below it in the
 * middle. The width is that of one arc, so the mouth is twice as wide: smile(73, 11) runs from 39
 * to 61. The control points lie 5 lower, which makes a quadratic curve sag by half of that, to
 * 75.5. Without fill="none" the arcs would be filled with black.
 */
const smile = (y, width = 9) =>
  `<path fill="none" stroke="${black}" stroke-width="2.600" stroke-linecap="round" d="M50 ${y - 4}v4M${50 - width} ${y}q${width / 2} 5 ${width} 0q${width / 2} 5 ${width} 0"/>`;
/**
 * The sides meet the top edge at y, and the tip is 8 below, so y is not the centre. This decides
 * how far down the smile must be: the panda's nose(64) ends at 72 and the line of its smile(78)
 * begins at 74.
 */
const nose = (y, fill = black) => `<path fill="${fill}" d="M43 ${y}q7-4 14 0q-1 7-7 8q-6-1-7-8z"/>`;

/**
 * Each value is a run of SVG shapes without an svg element around it, so whoever uses it has to
 * supply one with the 100 by 100 box. Later shapes cover earlier ones: ears and manes come first,
 * then the head, then the features. Shapes given to both are drawn for the left and appear again
 * at 100 - x, so the panda's ear at 22 returns at 78. The lion's mane is 14 circles set π/7 apart
 * on a ring of radius 35, from 85 on the right to 15 on the left; with their own radius of 13 they
 * stay inside the box.
 */
export const animals = {
  panda: `${both(`<circle cx="22" cy="24" r="13" fill="${black}"/>`)}<ellipse cx="50" cy="54" rx="40" ry="37" fill="#fff"/>${both(`<ellipse cx="33" cy="52" rx="9" ry="12" fill="${black}" transform="rotate(25 33 52)"/><circle cx="35" cy="50" r="3.600" fill="#fff"/>`)}${nose(64)}${smile(78)}`,
  dog: `<path fill="#d79a5b" d="M50 12c26 0 35 18 34 40S70 92 50 92 17 74 16 52s8-40 34-40z"/><path fill="#fff3e0" d="M50 14c6 12 7 26 8 34 12 2 18 10 18 20 0 14-12 23-26 23s-26-9-26-23c0-10 6-18 18-20 1-8 2-22 8-34z"/>${both('<path fill="#8a4f22" d="M30 14C14 10 4 24 4 44c0 14 4 26 12 26 9 0 9-16 10-28 1-10 4-18 8-24z"/>')}${eyes(17, 44)}${nose(56)}<path fill="#ef6f8e" d="M44 75h12v9c0 8-12 8-12 0z"/>${smile(73, 11)}`,
  zebra: `${both(`<path fill="#fff" d="M30 30C16 24 14 10 18 4c10 2 18 10 20 22z"/><path fill="${black}" d="M29 26c-8-4-9-11-8-16 6 2 10 8 11 14z"/>`)}<path fill="#fff" d="M50 12c18 0 26 12 25 28l-5 36c-2 12-10 18-20 18s-18-6-20-18l-5-36c-1-16 7-28 25-28z"/><path fill="${black}" d="M42 2h16l4 20-12 14-12-14z"/>${both(`<path fill="${black}" d="M26 32l15 5-16 1zM25 54l13-1-12 6zM27 66l12-4-11 9z"/>`)}<path fill="#55505c" d="M30 74c4-8 36-8 40 0 2 14-8 22-20 22s-22-8-20-22z"/>${eyes(14, 46)}${both('<ellipse cx="42" cy="80" rx="3" ry="4" fill="#221a2b"/>')}`,
  sheep: `<g fill="#fff">${[
    [50, 18, 17],
    [30, 24, 15],
    [70, 24, 15],
    [18, 42, 14],
    [82, 42, 14],
    [18, 62, 13],
    [82, 62, 13],
    [28, 78, 13],
    [72, 78, 13],
    [50, 50, 32],
  ]
    .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`)
    .join(
      '',
    )}</g>${both('<path fill="#5d4a52" d="M30 46C18 38 6 44 6 52c6 8 18 8 26 2z"/>')}<path fill="#6f5a63" d="M50 34c16 0 23 8 22 22-1 20-9 36-22 36S29 76 28 56c-1-14 6-22 22-22z"/><path fill="#fff" d="M30 40c0-12 8-16 12-12 4-6 12-6 16 0 4-4 12 0 12 12-10 4-30 4-40 0z"/>${both(`<circle cx="40" cy="56" r="6" fill="#fff"/><circle cx="41" cy="57" r="3.600" fill="${black}"/>`)}<path fill="#ffb3c4" d="M43 74q7-4 14 0q-2 7-7 7t-7-7z"/>`,
  lion: `<g fill="#b5561c">${Array.from({ length: 14 }, (_, i) => `<circle cx="${(50 + 35 * Math.cos((i * Math.PI) / 7)).toFixed(1)}" cy="${(51 + 35 * Math.sin((i * Math.PI) / 7)).toFixed(1)}" r="13"/>`).join('')}</g><circle cx="50" cy="51" r="36" fill="#d9701f"/>${both('<circle cx="27" cy="27" r="9" fill="#ffc24d"/><circle cx="27" cy="27" r="4.500" fill="#b5561c"/>')}<ellipse cx="50" cy="54" rx="30" ry="29" fill="#ffc24d"/><ellipse cx="50" cy="69" rx="17" ry="13" fill="#fff3e0"/>${eyes(14, 49)}${nose(58, '#7a3412')}${smile(74)}`,
  crocodile: `${both('<circle cx="28" cy="24" r="14" fill="#3f9d3a"/><circle cx="28" cy="23" r="8.500" fill="#fff"/><ellipse cx="30" cy="24" rx="3" ry="6" fill="#221a2b"/>')}<path fill="#4caf45" d="M50 26c22 0 30 6 30 18 10 6 14 14 14 24 0 16-20 24-44 24S6 84 6 68c0-10 4-18 14-24 0-12 8-18 30-18z"/><path fill="#2f7d2c" d="M8 70c12 10 72 10 84 0 0 4 0 6-2 8-16 9-64 9-80 0-2-2-2-4-2-8z"/><path fill="#fff" d="M16 74l5 9 5-7 6 9 5-8 6 9 7-9 7 9 6-9 5 8 6-9 5 7 5-9C66 80 34 80 16 74z"/>${both('<ellipse cx="41" cy="56" rx="3" ry="4" fill="#1f5a1d"/>')}`,
  cat: `${both('<path fill="#f08a34" d="M14 50 12 10c0-3 3-4 5-2l25 18z"/><path fill="#ffc9b0" d="m20 36-2-18 13 10z"/>')}<path fill="#f08a34" d="M50 20c26 0 38 14 38 34S72 90 50 90 12 74 12 54s12-34 38-34z"/><path fill="#b95a14" d="M45 20h10l-2 16h-6zM32 23l8-2 2 13zM68 23l-8-2-2 13z"/><ellipse cx="50" cy="69" rx="18" ry="13" fill="#fff3e0"/>${both('<path fill="none" stroke="#fff" stroke-width="2.200" stroke-linecap="round" d="M24 64 6 60M24 70 6 73"/><ellipse cx="33" cy="50" rx="6" ry="7.500" fill="#d7f07a"/><ellipse cx="33" cy="50" rx="2.500" ry="6.500" fill="#221a2b"/>')}${nose(61, '#d6446a')}${smile(76)}`,
  donkey: `${both('<path fill="#8d8794" d="M36 32C20 26 14 10 18 0c14 2 24 14 26 28z"/><path fill="#e8b9c4" d="M34 27c-8-4-12-12-12-20 8 3 13 11 15 18z"/>')}<path fill="#9d97a5" d="M50 16c18 0 25 12 24 28l-4 34c-2 12-10 18-20 18s-18-6-20-18l-4-34c-1-16 6-28 24-28z"/><path fill="#4b4553" d="M40 8c4-6 16-6 20 0 2 8-2 20-10 26-8-6-12-18-10-26z"/><path fill="#f1ecf3" d="M29 72c3-10 39-10 42 0 2 16-8 24-21 24s-23-8-21-24z"/>${both('<circle cx="36" cy="48" r="7" fill="#f1ecf3"/>')}${eyes(13, 49)}${both('<ellipse cx="41" cy="76" rx="3" ry="4" fill="#4b4553"/>')}<path fill="none" stroke="#4b4553" stroke-width="2.600" stroke-linecap="round" d="M41 87q9 5 18 0"/>`,
  elephant: `${both('<path fill="#8fa3bd" d="M34 26C16 12 2 26 2 46s14 32 30 24z"/><path fill="#e5b8c9" d="M30 34C18 26 10 34 10 46s8 20 20 16z"/>')}<path fill="#a5b8d0" d="M50 12c22 0 30 14 29 32-1 14-8 22-15 25 0 8 1 13 3 17 2 8-5 12-12 11-10-1-17-10-18-27-8-3-15-12-16-26-1-18 7-32 29-32z"/><path fill="none" stroke="#7d91ab" stroke-width="2.500" stroke-linecap="round" d="M42 66q8 4 18 0M44 76q8 3 17 0M49 86q6 2 13-1"/><path fill="#fff" d="M31 64c-3 6-2 12 2 15 3-3 4-8 4-13zM69 64c3 6 2 12-2 15-2-3-3-8-3-13z"/>${eyes(15, 44)}`,
  tortoise: `<path fill="#8a5a2b" d="M4 66C4 34 24 12 50 12s46 22 46 54c0 8-92 8-92 0z"/><path fill="#c98f4a" d="M50 18l14 10-5 17H41l-5-17zM30 32l6 17-12 13-12-3c2-12 9-21 18-27zM70 32l-6 17 12 13 12-3c-2-12-9-21-18-27z"/>${both('<ellipse cx="17" cy="80" rx="13" ry="9" fill="#5d9c3c"/>')}<path fill="#7cc04f" d="M50 42c17 0 24 11 24 26S64 95 50 95 26 83 26 68s7-26 24-26z"/>${eyes(12, 64, 4.5)}<path fill="none" stroke="#2c5a17" stroke-width="3" stroke-linecap="round" d="M39 80q11 9 22 0"/>`,
  unicorn: `<path fill="#ffd54f" d="m50 0 8 30H42z"/><path stroke="#f0a800" stroke-width="2" d="m46 16 9 4M44 23l12 4"/>${both('<path fill="#fff" d="M34 34C22 28 20 16 24 10c8 2 14 8 17 18z"/>')}<path fill="#fff" d="M50 20c18 0 25 10 24 26l-4 32c-2 12-10 18-20 18s-18-6-20-18l-4-32c-1-16 6-26 24-26z"/><path fill="#f06ba8" d="M52 22C34 20 18 32 18 52c0 10 2 20 8 26 0-10 2-14 6-22 6-10 18-16 20-34z"/><path fill="#8e6be0" d="M52 22c14-4 26 6 26 20-10 0-22-6-26-20z"/><path fill="#ffdbe7" d="M30 74c3-9 37-9 40 0 2 15-8 22-20 22s-22-7-20-22z"/>${eyes(12, 52)}${both('<ellipse cx="42" cy="80" rx="2.500" ry="3.500" fill="#c2185b"/>')}`,
};
