/** Per cent by which a score has changed; from or to nothing it is a hundred. */
export function gigChange(today: number, previous: number): number {
  if (!previous) return 100;
  return today ? ((today - previous) / previous) * 100 : -100;
}

/** "+12.5%", "-33.33%" or "0%". */
export const changeText = (change: number): string => `${change > 0 ? '+' : ''}${Number(change.toFixed(2))}%`;
