/** A part of a list: from `start` up to, but without, `end`. */
export interface Span {
  readonly start: number;
  readonly end: number;
}

/** The items of a list of equal rows that lie in the window, or within `margin` of it. Lengths are pixels. */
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

/** What is drawn in the next frame: all that is seen, `step` more at either end of what is wanted, and nothing else. */
export function nextSpan(drawn: Span, seen: Span, wanted: Span, step: number): Span {
  const kept = drawn.start <= seen.end && drawn.end >= seen.start ? drawn : seen;
  return {
    start: Math.min(Math.max(kept.start - step, wanted.start), seen.start),
    end: Math.max(Math.min(kept.end + step, wanted.end), seen.end),
  };
}
