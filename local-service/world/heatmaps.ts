import { heatAt, heatNow } from '#local/world/play';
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
