import { factIndex, gridSize, mean } from '#app/game/stats/facts/question-cache';
import { heatAt, heatNow } from '#local/play/games';
import { type User } from '#local/world/records';

export interface HeatmapRow {
  /** The pupil's. */
  readonly id: number;
  /** Unix seconds. */
  readonly timestamp: number;
  /** Mean time in ms of each fact up to 20 × 20; 0 when it has not been answered. */
  readonly heat: readonly number[];
}

const day = 86_400;

/**
 * A pupil's heatmaps up to the present one, the oldest first.
 * @param each day played, or each fortnight, which is enough for a whole class
 */
export function heatmapHistory(user: User, now: number, each: 'fortnight' | 'day played' = 'fortnight'): HeatmapRow[] {
  const rows: HeatmapRow[] = [];
  if (user.skill) {
    const played = new Set(user.games.map(({ start }) => start - (start % day)));
    for (let ts = user.skill.since; ts < user.skill.until; ts += each === 'fortnight' ? 14 * day : day) {
      if (each === 'fortnight' || played.has(ts)) rows.push({ id: user.id, timestamp: ts, heat: heatAt(user, ts) });
    }
  }
  // The facts of the extra tables, such as 25, come after the grid.
  const today = Object.values(heatNow(user)).slice(0, gridSize);
  if (today.some(Boolean)) rows.push({ id: user.id, timestamp: now - (now % day), heat: today });
  return rows;
}

/** The mean time of each fact over several heatmaps. One in which it was not answered doesn't count for it. */
export const meanHeat = (heats: readonly Readonly<Record<number, number>>[]): number[] =>
  Array.from({ length: gridSize }, (_, fact) => Math.round(mean(heats.map((heat) => heat[fact] ?? 0).filter(Boolean))));

/** The mean times of a class, by Unix seconds. Each pupil counts with the latest heatmap up to that time. */
export function classHeatmapHistory(users: readonly User[], now: number): Record<number, number[]> {
  const histories = users.map((user) => heatmapHistory(user, now));
  const times = new Set(histories.flat().map(({ timestamp }) => timestamp));
  return Object.fromEntries(
    [...times].map((ts) => {
      const heats = histories.flatMap((rows) => rows.findLast(({ timestamp }) => timestamp <= ts) ?? []);
      return [ts, meanHeat(heats.map(({ heat }) => heat))];
    }),
  );
}

/** Colours from quick answers to slow ones. The first is for facts without an answer. */
const shades = ['#dedede', '#1a9850', '#91cf60', '#fee08b', '#fc8d59', '#d73027'];

/** The tables 2 to 12 as a grid of coloured squares. */
export function heatmapDrawing(user: User): string {
  const heat = heatNow(user);
  const tables = Array.from({ length: 11 }, (_, place) => place + 2);
  const cells = tables.flatMap((right, row) =>
    tables.map((left, column) => {
      const time = heat[factIndex(left, right)] ?? 0;
      const shade = shades[Math.min(5, Math.ceil(time / 1500))];
      return `<rect x="${column * 40 + 2}" y="${row * 40 + 2}" width="36" height="36" rx="6" fill="${shade}"/>`;
    }),
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 440 440"><rect width="440" height="440" fill="#fff"/>${cells.join('')}</svg>`;
}
