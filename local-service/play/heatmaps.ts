import { factIndex } from '#app/game/stats/facts/question-cache';
import { heatAt, heatNow } from '#local/play/games';
import { type User } from '#local/world/records';

export interface HeatmapRow {
  readonly id: number;
  /** unix seconds */
  readonly timestamp: number;
  /** mean time in ms of each fact up to 20 × 20; 0 when it has not been answered */
  readonly heat: readonly number[];
}

const fortnight = 14 * 86_400;

/** A pupil's heatmaps, one for each fortnight and the one of now, oldest first. */
export function heatmapHistory(user: User, now: number): HeatmapRow[] {
  const rows: HeatmapRow[] = [];
  if (user.skill) {
    for (let ts = user.skill.since; ts < user.skill.until; ts += fortnight) {
      rows.push({ id: user.id, timestamp: ts, heat: heatAt(user, ts) });
    }
  }
  const today = Object.values(heatNow(user)).slice(0, 400);
  if (today.some(Boolean)) rows.push({ id: user.id, timestamp: now - (now % 86_400), heat: today });
  return rows;
}

/** From a quick answer to a slow one; the first is for facts without any. */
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
