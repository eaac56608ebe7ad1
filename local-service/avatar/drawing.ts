/** The parts of an avatar as flat shapes in a 300 by 300 box; the head's middle is at 150, 100. */

export const colour = {
  ground: '#261167',
  purple: '#4a2984',
  violet: '#6a3fd0',
  lime: '#c8d820',
  pink: '#e91e63',
  red: '#d32f2f',
  orange: '#f57c00',
  amber: '#ffb300',
  yellow: '#ffd54f',
  teal: '#00a6a6',
  blue: '#1e88e5',
  navy: '#1f3a93',
  grey: '#8a86a0',
  ink: '#1c1235',
  white: '#ffffff',
} as const;

/** Some things have a part behind the figure and one before it. */
export type Art = string | { readonly back: string; readonly front: string };

const { ink, white, yellow, amber, lime, pink, blue, violet, orange } = colour;

const path = (fill: string, d: string) => `<path fill="${fill}" d="${d}"/>`;
const line = (stroke: string, width: number, d: string) =>
  `<path fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" d="${d}"/>`;
const circle = (x: number, y: number, r: number, fill: string) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"/>`;
const shade = (d: string) => path('#00000022', d);
/** The same shape on the other side of the figure. */
const both = (shape: string) => `${shape}<g transform="matrix(-1 0 0 1 300 0)">${shape}</g>`;

/**
 * The outline has ten points: outer ones at the full radius on even steps and inner ones at 0.45
 * of it on odd steps. For star(150, 188, 17) the first is 150.0 171.0, the tip at the top, and the
 * second, 7.65 from the middle, is 154.5 181.8.
 */
function star(x: number, y: number, r: number, fill: string): string {
  const points = Array.from({ length: 10 }, (_, i) => {
    const reach = i % 2 ? r * 0.45 : r;
    // Steps of 36 degrees, starting a quarter turn back because y grows downwards in SVG; without
    // that the first tip would point to the right.
    const angle = (i * Math.PI) / 5 - Math.PI / 2;
    return `${(x + reach * Math.cos(angle)).toFixed(1)} ${(y + reach * Math.sin(angle)).toFixed(1)}`;
  });
  return path(fill, `M${points.join('L')}Z`);
}

/**
 * Later shapes cover earlier ones, so the order is legs, arms, trunk and neck, the shadow under
 * the chin, ears and last the head. The head spans x = 98 to 202 and hides the inner part of the
 * ears. Hair, hats, glasses and clothes rely on these coordinates, so moving a part here means
 * moving them too.
 */
export const body = (skin: string): string =>
  line(skin, 20, 'M132 215V262M168 215V262') +
  both(line(skin, 17, 'M118 172 97 210')) +
  path(skin, 'M138 140h24v24h-24zM120 160h60l5 60h-70z') +
  shade('M138 150c8 5 16 5 24 0v6c-8 5-16 5-24 0z') +
  both(circle(100, 106, 10, skin)) +
  path(skin, 'M98 92c0-32 22-48 52-48s52 16 52 48v14c0 30-22 47-52 47s-52-17-52-47z');

const look = (shape: string) => both(shape);
/**
 * The left eye is drawn at x = 129 and its mirror image falls at 171, which turns the two
 * highlights inwards. The wink differs between its sides, so it is written out without `look`.
 */
export const eyes = {
  round: look(`${circle(129, 106, 8, ink)}${circle(131, 103, 2.6, white)}`),
  happy: look(line(ink, 5, 'M120 109q9-12 18 0')),
  wink: `${circle(129, 106, 8, ink)}${circle(131, 103, 2.6, white)}${line(ink, 5, 'M162 106q9 6 18 0')}`,
  stars: look(star(129, 105, 13, yellow) + circle(129, 105, 4, ink)),
  sleepy: look(`${path(ink, 'M119 104h20a10 9 0 0 1-20 0z')}${line(ink, 4, 'M118 104h22')}`),
};

export const mouths = {
  smile: line(ink, 4.5, 'M136 127q14 12 28 0'),
  grin: path(ink, 'M130 124h40c0 14-8 21-20 21s-20-7-20-21z') + path(white, 'M134 124h32v6h-32z'),
  singing: `<ellipse cx="150" cy="132" rx="10" ry="12" fill="${ink}"/>${path('#e57373', 'M142 137q8-5 16 0-3 7-8 7t-8-7z')}`,
  cheeky: line(ink, 4.5, 'M134 127q16 8 32-3') + path('#e57373', 'M152 130h13c1 12-12 12-13 0z'),
};

const fringe = (fill: string) =>
  path(fill, 'M96 98c-6-42 20-62 54-62s60 20 54 62c-5-14-12-22-22-26-20 9-44 9-60 0-12 4-20 12-26 26z');

/**
 * The two parts of a style have to go into `picture` on either side of `body`, `back` before it
 * and `front` after it; otherwise the back of the long hair would cover the face.
 */
export const hair = {
  quiff: (c: string) => ({
    back: '',
    front: path(
      c,
      'M96 98C88 58 104 44 118 42c12-26 58-32 88-10-10 2-14 8-12 14 12 18 14 34 8 52-4-14-10-22-18-26-22 7-44 6-62 0-14 4-22 12-26 26z',
    ),
  }),
  long: (c: string) => ({
    back: path(c, 'M150 34c-46 0-62 30-62 66v78c20 8 40 4 48-2h28c8 6 28 10 48 2v-78c0-36-16-66-62-66z'),
    front: path(c, 'M98 104c-4-40 18-64 52-64s56 24 52 64c-24-6-42-24-50-44-10 22-30 38-54 44z'),
  }),
  curls: (c: string) => ({
    back: [
      [98, 92],
      [102, 62],
      [198, 62],
      [202, 92],
      [150, 40],
    ]
      .map(([x, y]) => circle(x!, y!, 24, c))
      .join(''),
    front: [
      [112, 62],
      [132, 50],
      [154, 48],
      [174, 52],
      [190, 64],
    ]
      .map(([x, y]) => circle(x!, y!, 18, c))
      .join(''),
  }),
  spikes: (c: string) => ({
    back: '',
    front: path(
      c,
      'm94 98-18-26 20-2-12-26 26 8 0-30 24 18 16-32 18 30 24-16-2 30 26-6-12 24 20 4-18 24c-4-14-12-20-20-24-22 8-46 8-64 0-12 4-22 10-28 24z',
    ),
  }),
  mohawk: (c: string) => ({
    back: '',
    front: path(c, 'm126 66-10-40 16 10 4-30 16 22 14-24 6 30 16-10-12 44c-14 8-36 8-50-2z'),
  }),
  buns: (c: string) => ({ back: both(circle(98, 46, 24, c)), front: fringe(c) }),
};

/**
 * `cap` and `beanie` are functions of a colour, while `crown` and `topHat` are finished strings,
 * so a caller has to tell the two kinds apart.
 */
export const hats = {
  cap: (c: string) =>
    path(c, 'M94 78c0-34 22-50 56-50s56 16 56 50z') +
    path('#00000033', 'M94 70h130c8 0 8 14 0 14H94z') +
    path(c, 'M120 66h104c8 0 8 12 0 12H94v-6z'),
  beanie: (c: string) =>
    circle(150, 20, 13, white) +
    path(c, 'M94 74c0-36 22-50 56-50s56 14 56 50z') +
    `<rect x="88" y="64" width="124" height="20" rx="10" fill="${white}" opacity=".9"/>`,
  crown:
    path(amber, 'm100 70-8-44 28 20 30-32 30 32 28-20-8 44z') +
    path('#8a6a00', 'M100 62h100v8H100z') +
    circle(150, 44, 7, pink),
  topHat:
    path(ink, 'M112 62V8h76v54z') +
    path(pink, 'M112 46h76v12h-76z') +
    `<rect x="84" y="58" width="132" height="12" rx="6" fill="${ink}"/>`,
};

export const glasses = {
  shades: (c: string) =>
    both(path(c, 'M108 96h38v10c0 14-10 18-19 18s-19-6-19-18z') + path('#ffffff55', 'M114 100h10l-8 14z')) +
    line(c, 5, 'M144 100h12M108 99 99 96M192 99l9-3'),
  stars: (c: string) => both(star(128, 107, 23, c) + star(128, 107, 13, ink)) + line(c, 5, 'M144 103h12'),
  round: (c: string) =>
    both(`<circle cx="128" cy="106" r="17" fill="#ffffff44" stroke="${c}" stroke-width="5"/>`) +
    line(c, 5, 'M145 104h10'),
};

export const headphones = (c: string): string =>
  line(ink, 9, 'M96 100C92 50 116 30 150 30s58 20 54 70') +
  both(`<rect x="84" y="86" width="22" height="38" rx="10" fill="${c}"/>`);

const torso = 'M112 160q38-9 76 0l5 58h-86z';
/**
 * A stroke of 24 over the arm's 17, from the same shoulder point 118, 172. `end` sets how far it
 * follows the arm towards the hand at 97, 210: the default covers about two thirds, the tee's 109
 * 188 about two fifths. The torso goes on after the sleeves and hides their inner ends.
 */
const sleeves = (c: string, end = '104 198') => both(line(c, 24, `M118 172 ${end}`));
export const tops = {
  tee: (c: string) => sleeves(c, '109 188') + path(c, torso) + shade('M112 205h76l1 13h-78z'),
  // Reading `tops` here works because the arrow function runs after the object has been built; as
  // a plain value it would fail.
  star: (c: string, print: string) => tops.tee(c) + star(150, 188, 17, print),
  stripes: (c: string, print: string) =>
    sleeves(c) + path(c, torso) + path(print, 'M111 172h78l1 9h-80zM110 190h80l1 9h-82zM108 208h84l1 9h-86z'),
  hoodie: (c: string, print: string) =>
    sleeves(c) +
    path(c, torso) +
    shade('M120 156q30 18 60 0v8q-30 18-60 0z') +
    path(print, 'm154 172-16 22h11l-5 18 19-24h-11z'),
  jacket: (c: string, trim: string) =>
    sleeves(c) +
    path(white, torso) +
    path(c, 'M112 160l26-4-4 62h-27zM188 160l-26-4 4 62h27z') +
    line(trim, 4, 'm138 156-4 60M162 156l4 60') +
    star(122, 182, 7, trim),
};

export const bottoms = {
  // Bottoms start at y = 212 while the torso of a top ends at 218, an overlap of 6 that keeps the
  // waist covered.
  trousers: (c: string) => path(c, 'M114 212h72l2 16-4 34h-25l-9-26-9 26h-25l-4-34z') + shade('M148 226h4v14h-4z'),
  shorts: (c: string) => path(c, 'M114 212h72l4 30h-31l-9-10-9 10h-31z'),
  skirt: (c: string) =>
    path(c, 'M116 212h68l16 34H100z') + line('#00000022', 3, 'm128 216-8 26M144 216l-3 28M160 216l4 28M174 216l8 26'),
};

export const shoes = (c: string, sole: string): string =>
  both(
    path(c, 'M112 268c0-12 10-14 16-14h14v18h-30z') +
      `<rect x="110" y="268" width="34" height="7" rx="3" fill="${sole}"/>`,
  );

/**
 * The guitar is written lying level and then turned 28 degrees anticlockwise about 150, 205, which
 * lifts the neck on the right. Edit the shapes in their level position.
 */
export const guitar = (c: string, trim: string): string =>
  `<g transform="rotate(-28 150 205)">${path('#5a3a22', 'M168 199h96v9h-96z')}${path(ink, 'M262 194h22v18h-22z')}${path(c, 'M100 188c14-12 26 2 38 0s20-10 34-2c10 6 8 28-2 34-14 8-22-4-34-4s-24 12-36 2c-12-8-12-22 0-30z')}${circle(142, 204, 9, trim)}${line(white, 1.5, 'M120 202h150M120 206h150')}</g>`;

export const drumsticks = both(line('#e0b06a', 7, 'm92 214 34-52') + circle(127, 160, 6, '#f3d3a0'));

export const microphone = (c: string): string =>
  line(ink, 9, 'm205 212-16-34') + circle(184, 168, 15, c) + line('#00000033', 2, 'm174 162 20 10M180 156l14 14');

const ground = (fill: string) => `<rect width="300" height="300" fill="${fill}"/>`;
/**
 * Every background fills the whole box with an opaque `ground`, so it has to be the first layer.
 * `sunset` defines a gradient with the id `s`, which no other layer may use. The stars of `night`
 * are spread by remainders and so are the same on every run: number 4 lies at 32, 188 with radius
 * 2.
 */
export const backgrounds = {
  stage: (c: string, beam: string) =>
    ground(c) +
    `<g opacity=".45">${path(beam, 'M60 0h26l90 300H20zM214 0h26l40 300H124z')}</g>` +
    path('#00000055', 'M0 262q150-26 300 0v38H0z'),
  night:
    ground('#0b1038') +
    Array.from({ length: 28 }, (_, i) => circle((i * 83) % 300, (i * 47) % 210, 1 + (i % 3), white)).join('') +
    circle(236, 56, 26, '#ffe9a8') +
    path('#05081f', 'M0 250l60-40 50 34 70-52 120 60v48H0z'),
  sunset: `<defs><linearGradient id="s" x2="0" y2="1"><stop stop-color="${pink}"/><stop offset="1" stop-color="${amber}"/></linearGradient></defs>${ground('url(#s)')}${circle(150, 200, 70, yellow)}${path(violet, 'M0 222h300v78H0z')}`,
  disco:
    ground('#1a0b4b') +
    [lime, pink, blue, orange, yellow, violet]
      .map((c, i) => `<g opacity=".55">${path(c, `M150 30 ${i * 60 - 20} 300h56z`)}</g>`)
      .join('') +
    circle(150, 26, 24, '#d8d4f0') +
    line('#8a86a0', 2, 'M126 26h48M150 2v48M132 10q18 16 36 0M132 42q18-16 36 0'),
};

/**
 * Remainders of multiples of 71 and 113 look scattered but give the same picture on every run.
 * Piece 5, for instance, gets x = 355 % 292 = 63, y = 565 % 288 = 277, the first colour again and
 * a turn of 185 degrees.
 */
export const confetti = Array.from({ length: 40 }, (_, i) => {
  const c = [lime, pink, blue, orange, yellow][i % 5]!;
  const [x, y] = [(i * 71) % 292, (i * 113) % 288];
  // Turning about the piece's own corner keeps it in place; without x and y the turn would be
  // about the corner of the whole box.
  return `<rect x="${x}" y="${y}" width="9" height="5" fill="${c}" transform="rotate(${i * 37} ${x} ${y})"/>`;
}).join('');

export const banner = (c: string): string =>
  path(c, 'M20 14h260v52l-20-10-22 10-22-10-22 10-22-10-22 10-22-10-22 10-22-10-22 10-22-10-20 10z') +
  star(150, 36, 16, white) +
  star(100, 36, 9, white) +
  star(200, 36, 9, white);

/** A whole picture from the layers, deepest first. */
export const picture = (layers: readonly string[], size: number): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 300 300">${layers.join('')}</svg>`;
