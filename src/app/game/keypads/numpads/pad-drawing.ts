import { glossPath } from '#app/game/keypads/drawing/gloss';

/** Measures of a number pad, in units of its drawing. */
interface PadMeasures {
  width: number;
  height: number;
  /** Left edges of the three columns of keys; `rows` has the upper edges of the four rows. */
  columns: readonly number[];
  rows: readonly number[];
  key: { width: number; height: number; radius: number };
}

/** A number pad that is ready to draw. Each key is drawn from its upper left corner at 0, 0. */
export interface PadDrawing {
  viewBox: string;
  key: PadMeasures['key'];
  /** How far a key goes down when it is pressed. */
  depth: number;
  gloss: string;
  /** The lit upper edge of a key, as the data of an SVG path. */
  edge: string;
  /**
   * Transformations that bring each key to its place; `iconPlace` brings an icon, drawn around 0, 0 and about 55 units
   * wide, into the middle of a key.
   */
  places: readonly string[];
  iconPlace: string;
}

export function drawPad({ width, height, columns, rows, key }: PadMeasures): PadDrawing {
  const depth = 0.045 * key.height;
  // Icons are drawn smaller on iOS, whose browsers are the only ones that know this property.
  const iconScale = globalThis.CSS?.supports?.('-webkit-overflow-scrolling', 'touch') ? 0.8 : 1;
  return {
    viewBox: `0 0 ${width} ${height}`,
    key,
    depth,
    gloss: glossPath(0, 0, key.width, key.height, key.radius),
    edge: `M${key.radius} ${depth / 4}H${key.width - key.radius}`,
    places: rows.flatMap((y) => columns.map((x) => `translate(${x} ${y})`)),
    // Icons are drawn for the desktop's pad, whose keys are 108 units high.
    iconPlace: `translate(${key.width / 2} ${key.height / 2}) scale(${(iconScale * key.height) / 108})`,
  };
}
