/** A part of a list. The item at `end` no longer belongs to it. */
export interface Span {
  readonly start: number;
  readonly end: number;
}

/**
 * Finds the items of a list that are in the window, or at most `margin` away from it. All rows have the same height,
 * and lengths are in pixels.
 */
export function spanInWindow(
  { top, height }: Pick<DOMRect, 'top' | 'height'>,
  windowHeight: number,
  count: number,
  columns: number,
  margin = 0,
): Span {
  const rowHeight = height / Math.ceil(count / columns) || Infinity;
  const firstOf = (row: number) => Math.min(Math.max(row * columns, 0), count);
  return {
    start: firstOf(Math.floor((-top - margin) / rowHeight)),
    end: firstOf(Math.ceil((windowHeight - top + margin) / rowHeight)),
  };
}

/**
 * The items to draw in the next frame: everything that is in sight, and at both ends up to `step` more of those that
 * are wanted.
 */
export function nextSpan(drawn: Span, seen: Span, wanted: Span, step: number): Span {
  const kept = drawn.start <= seen.end && drawn.end >= seen.start ? drawn : seen;
  return {
    start: Math.min(Math.max(kept.start - step, wanted.start), seen.start),
    end: Math.max(Math.min(kept.end + step, wanted.end), seen.end),
  };
}
