/** "4m 10s", "1m" or "45s"; nothing for less than a second. */
export function timePlayed(seconds: number): string {
  const [minutes, rest] = [Math.floor(seconds / 60), Math.floor(seconds % 60)];
  return [minutes > 0 && `${minutes}m`, rest > 0 && `${rest}s`].filter(Boolean).join(' ');
}
