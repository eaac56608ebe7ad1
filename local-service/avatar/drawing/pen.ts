/** What every part of a figure is drawn with: flat shapes in a 300 by 300 box, which `inked` gives their outline. */

export const colour = {
  ground: '#261167',
  purple: '#56309c',
  violet: '#7a4be0',
  lilac: '#b9a2ff',
  lime: '#c8d820',
  pink: '#e91e63',
  rose: '#ff8fb8',
  red: '#dc3535',
  orange: '#f57c00',
  amber: '#ffb300',
  yellow: '#ffd54f',
  green: '#2e9e4f',
  teal: '#00a6a6',
  sky: '#5ec8f2',
  blue: '#1e88e5',
  denim: '#3a6cc0',
  navy: '#2846a8',
  wood: '#e0b06a',
  brown: '#96592e',
  silver: '#d5d9e6',
  grey: '#8a86a0',
  /** The darkest colour that a thing may have, or its outline would not show. */
  coal: '#3d3852',
  ink: '#1c1235',
  white: '#ffffff',
} as const;

export const rainbow = [colour.pink, colour.orange, colour.yellow, colour.lime, colour.sky, colour.violet];

export type Point = readonly [x: number, y: number];

/** `whole` is the thing as the shop shows it; `front` repeats the part of it that lies before what else is worn. */
export interface Art {
  readonly whole: string;
  readonly front?: string;
}

const channels = (hex: string) => [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16));

function mix(one: string, other: string, share: number): string {
  const to = channels(other);
  const mixed = channels(one).map((from, i) => Math.round(from + (to[i]! - from) * share));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}
export const darker = (c: string, share = 0.22): string => mix(c, colour.ink, share);
export const lighter = (c: string, share = 0.35): string => mix(c, colour.white, share);

function isDark(c: string): boolean {
  const [red, green, blue] = channels(c) as [number, number, number];
  return 0.3 * red + 0.59 * green + 0.11 * blue < 82;
}

/** The outline shows a white thing on white; a thing whose `main` colour is dark gets a rim of light for the stage. */
export function inked(shapes: string, main: string = colour.white): string {
  const pass = (stroke: string) => `<g ${stroke} stroke-linejoin="round" stroke-linecap="round">${shapes}</g>`;
  const rim = isDark(main) ? pass(`stroke="${colour.lilac}" stroke-width="5.4" opacity=".6"`) : '';
  return rim + pass(`stroke="${colour.ink}" stroke-width="2.4"`);
}

const short = (value: number) => Math.round(value * 10) / 10;
export const through = (points: readonly Point[]): string =>
  points.map((point) => point.map(short).join(' ')).join(' ');

export const path = (fill: string, d: string): string => `<path fill="${fill}" d="${d}"/>`;
export const circle = (x: number, y: number, r: number, fill: string): string =>
  `<circle cx="${short(x)}" cy="${short(y)}" r="${r}" fill="${fill}"/>`;
export const oval = (x: number, y: number, rx: number, ry: number, fill: string): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`;
export const box = (x: number, y: number, width: number, height: number, round: number, fill: string): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`;
export const line = (stroke: string, width: number, d: string): string =>
  `<path fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" d="${d}"/>`;
/** A thick line with an outline. */
export const cord = (c: string, width: number, d: string): string =>
  line(colour.ink, width + 4.4, d) + line(c, width, d);

/** Shapes without an outline, such as prints, shades and lights. */
export const flat = (shapes: string): string => `<g stroke="none">${shapes}</g>`;
export const faint = (opacity: number, shapes: string): string => `<g stroke="none" opacity="${opacity}">${shapes}</g>`;
/** Several shapes with one outline round them all. */
export const merged = (shapes: string): string => `<g stroke-width="4.6">${shapes}</g>${flat(shapes)}`;

export const mirrored = (shapes: string): string => `<g transform="matrix(-1 0 0 1 300 0)">${shapes}</g>`;
/** The shapes, and the same ones mirrored on the other side of the figure. */
export const both = (shapes: string): string => shapes + mirrored(shapes);
/** Moves what was drawn round 0, 0 to this point. */
export const placed = ([x, y]: Point, degrees: number, shapes: string): string =>
  `<g transform="translate(${short(x)} ${short(y)}) rotate(${short(degrees)})">${shapes}</g>`;

export const degreesFrom = ([x, y]: Point, [toX, toY]: Point): number => (Math.atan2(toY - y, toX - x) * 180) / Math.PI;

/** A point of an ellipse; 0 degrees is its top. */
export function around([x, y]: Point, rx: number, ry: number, degrees: number): Point {
  const angle = (degrees * Math.PI) / 180;
  return [x + rx * Math.sin(angle), y - ry * Math.cos(angle)];
}

export function star(x: number, y: number, r: number, fill: string, inner = 0.48): string {
  const points = Array.from({ length: 10 }, (_, i) => {
    const reach = i % 2 ? r * inner : r;
    return around([x, y], reach, reach, i * 36);
  });
  return path(fill, `M${through(points)}z`);
}

export function cloud(middle: Point, rx: number, ry: number, bumps: number, fill: string): string {
  const at = (i: number) => through([around(middle, rx, ry, ((i + 0.5) * 360) / bumps)]);
  const r = short(((rx + ry) * 1.85) / bumps);
  return path(fill, `M${at(0)}${Array.from({ length: bumps }, (_, i) => `A${r} ${r} 0 0 1 ${at(i + 1)}`).join('')}z`);
}

export const bolt = (x: number, y: number, r: number, fill: string): string =>
  path(fill, `M${through(boltCorners.map(([dx, dy]) => [x + dx * r, y + dy * r]))}z`);
const boltCorners: Point[] = [
  [0.3, -1],
  [-0.7, 0.2],
  [-0.1, 0.2],
  [-0.35, 1],
  [0.7, -0.3],
  [0.1, -0.3],
];

export function heart(x: number, y: number, r: number, fill: string): string {
  const at = (...points: Point[]) => through(points.map(([dx, dy]) => [x + dx * r, y + dy * r]));
  return path(
    fill,
    `M${at([0, 0.95])}C${at([-1.9, -0.3], [-0.6, -1.5], [0, -0.5], [0.6, -1.5], [1.9, -0.3], [0, 0.95])}z`,
  );
}

/** A whole picture from the layers, deepest first. */
export const picture = (layers: readonly string[]): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300" viewBox="0 0 300 300">${layers.join('')}</svg>`;
