/** Where the slots of a progress row stand, in units of the drawing. */
export interface SlotRow {
  /** Left edge of the first slot. */
  x: number;
  y: number;
  /** From one left edge to the next. */
  pitch: number;
  width: number;
  height: number;
  radius: number;
}

/** Share of the pitch that a slot fills. */
const fill = 0.6475;

/** Slots that fill the row of the Jamming panel, whatever their number. */
export function jammingSlots(count: number): SlotRow {
  const pitch = 1139.56 / (count - 1 + fill);
  const width = fill * pitch;
  return { x: 69.41, y: 197.16, pitch, width, height: 53.31, radius: 0.8485 * Math.sqrt(width) };
}

/** The same for the Soundcheck panel. The three questions of a warm-up stand close together. */
export function soundcheckSlots(count: number): SlotRow {
  const pitch = count === 3 ? 182.25 : 539.04 / (count - 1 + fill);
  const width = count === 3 ? 176.33 : fill * pitch;
  return { x: 33.1, y: 93.23, pitch, width, height: 25.21, radius: 2.19 };
}
