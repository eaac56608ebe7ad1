import { glossPath } from '#app/game/keypads/drawing/gloss';

/** All lengths are units of the drawing. */
interface PadMeasures {
  width: number;
  height: number;
  /** Left edges of the three columns, upper edges of the four rows. */
  columns: readonly number[];
  rows: readonly number[];
  key: { width: number; height: number; radius: number };
}

/** A number pad ready to draw; each key has its origin in its upper left corner. */
export interface PadDrawing {
  viewBox: string;
  key: PadMeasures['key'];
  /** How far a pressed key goes down. */
  depth: number;
  gloss: string;
  /** The lit upper edge of a key. */
  edge: string;
  /** Transformations that bring the keys to their places, and an icon of 100 units into the middle of its key. */
  places: readonly string[];
  iconPlace: string;
}

export function drawPad({ width, height, columns, rows, key }: PadMeasures): PadDrawing {
  const depth = 0.045 * key.height;
  // Only the browsers of iOS know this property; there the icons are drawn smaller.
  const iconScale = globalThis.CSS?.supports?.('-webkit-overflow-scrolling', 'touch') ? 0.8 : 1;
  return {
    viewBox: `0 0 ${width} ${height}`,
    key,
    depth,
    gloss: glossPath(0, 0, key.width, key.height, key.radius),
    edge: `M${key.radius} ${depth / 4}H${key.width - key.radius}`,
    places: rows.flatMap((y) => columns.map((x) => `translate(${x} ${y})`)),
    iconPlace: `translate(${key.width / 2} ${key.height / 2}) scale(${(iconScale * key.height) / 108})`,
  };
}
