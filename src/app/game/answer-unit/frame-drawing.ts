/**
 * Measures of the answer unit's plate, in units of its drawing. Parts that look the same may differ by a fraction from
 * one plate to another; nothing depends on that.
 */
export interface FrameDrawing {
  width: number;
  height: number;
  /** Lower edge of the band across the top, where an engraved line runs. */
  band: number;
}

interface FrameCase {
  /** The plate has another form on phones and in narrow windows. */
  narrow: boolean;
  numpad: boolean;
}

/** Whether this is the plate of phones and narrow windows, which is drawn in smaller units. */
export const isNarrow = ({ width }: FrameDrawing): boolean => width > 1000;

/** The plate for games against one clock. */
export function classicFrame({ narrow, numpad }: FrameCase): FrameDrawing {
  if (narrow) return { width: 1290, height: numpad ? 1922.65 : 545, band: 298 };
  return { width: 609.08, height: numpad ? 756.17 : 249.69, band: 141 };
}

/** The plate for Jamming and the Soundcheck family, which is lower when the running score is hidden. */
export function questionsFrame({ narrow, numpad, score }: FrameCase & { score: boolean }): FrameDrawing {
  if (narrow && numpad)
    return { width: 1290, ...(score ? { height: 1922.65, band: 299.89 } : { height: 1803.64, band: 180.87 }) };
  if (narrow) return { width: 1290, ...(score ? { height: 545, band: 299.89 } : { height: 427.05, band: 181.94 }) };
  if (numpad) {
    return score ? { width: 610.13, height: 757.21, band: 141.05 } : { width: 609.08, height: 702.17, band: 86.52 };
  }
  return { width: 610.13, ...(score ? { height: 250.74, band: 141.05 } : { height: 198.73, band: 89.04 }) };
}

/** The size in pixels of a drawing that fills a box as far as its proportions allow. */
export function fitted({ width, height }: FrameDrawing, box: { width: number; height: number }) {
  const scale = Math.min(box.width / width, box.height / height);
  return { width: scale * width, height: scale * height };
}
