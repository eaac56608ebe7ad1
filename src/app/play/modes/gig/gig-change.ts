/** Per cent by which a score has changed; a hundred where either score is 0. */
export function gigChange(today: number, previous: number): number {
  if (!previous) return 100;
  return today ? ((today - previous) / previous) * 100 : -100;
}

/** "+12.5%", "-33.33%" or "0%". */
export const changeText = (change: number): string => `${change > 0 ? '+' : ''}${Number(change.toFixed(2))}%`;
