/** Writes a time as "4m 10s", "1m" or "45s". Less than a second gives an empty text. */
export function timePlayed(seconds: number): string {
  const [minutes, rest] = [Math.floor(seconds / 60), Math.floor(seconds % 60)];
  return [minutes > 0 && `${minutes}m`, rest > 0 && `${rest}s`].filter(Boolean).join(' ');
}
