/** Where the slots of a row of progress stand, in units of the drawing. */
export interface SlotRow {
  /** Left edge of the first slot. */
  x: number;
  y: number;
  /** Distance from one slot's left edge to the next one's. */
  pitch: number;
  width: number;
  height: number;
  radius: number;
}

/** The share of the pitch that a slot takes; the rest is the gap to the next. */
const fill = 0.6475;

/** The slots of the Jamming panel, which fill its row whatever their number. */
export function jammingSlots(count: number): SlotRow {
  const pitch = 1139.56 / (count - 1 + fill);
  const width = fill * pitch;
  return { x: 69.41, y: 197.16, pitch, width, height: 53.31, radius: 0.8485 * Math.sqrt(width) };
}

/**
 * The slots of the Soundcheck panel, which fill its row too, but for the three of a warm-up, which stand close
 * together.
 */
export function soundcheckSlots(count: number): SlotRow {
  const pitch = count === 3 ? 182.25 : 539.04 / (count - 1 + fill);
  const width = count === 3 ? 176.33 : fill * pitch;
  return { x: 33.1, y: 93.23, pitch, width, height: 25.21, radius: 2.19 };
}
