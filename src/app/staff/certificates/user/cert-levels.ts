import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';

/** Status names by level, from the fastest to the slowest. */
const STATUS_KEYS = [
  'vorlHero',
  'vorlLegend',
  'vorlant',
  'headliner',
  'supportAct',
  'breakthroughArtist',
  'unsignedAct',
  'gigger',
  'busker',
  'garageVorler',
  'wannabe',
] as const;

export const lastLevel = STATUS_KEYS.length - 1;

/** Key of a level's status name within `ADMIN.recalcUser.vorlStatuses`. */
export const statusKeyOf = (level: number): string => STATUS_KEYS[level] ?? 'unknown';

/** The fastest and the slowest speed of a level, in milliseconds for each question. */
export const speedsOf = (level: number) => ({ min: level * 1000 + 1, max: (level + 1) * 1000 });

const levelOf = (speed: number): number => Math.floor((speed - 1) / 1000);

export interface Standing {
  level: number;
  speed: number;
}

/**
 * Level and speed of a stored record after the service's correction. A speed exactly at the limit between two levels is
 * lowered by a millisecond.
 */
export function correctedStanding({ level, studio_speed_ms, has_threshold_speed }: CertRecord): Standing {
  if (!has_threshold_speed) return { level, speed: studio_speed_ms };
  const speed = studio_speed_ms - 1;
  return { level: levelOf(speed), speed };
}
