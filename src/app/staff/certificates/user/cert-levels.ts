import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';

/** By level, the fastest first. */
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

/** The key of a level's status within `ADMIN.recalcUser.vorlStatuses`. */
export const statusKeyOf = (level: number): string => STATUS_KEYS[level] ?? 'unknown';

/** Milliseconds for a question, both included. */
export const speedsOf = (level: number) => ({ min: level * 1000 + 1, max: (level + 1) * 1000 });

const levelOf = (speed: number): number => Math.floor((speed - 1) / 1000);

export interface Standing {
  level: number;
  speed: number;
}

/** What the service makes of a stored record: it lowers a speed of whole seconds by a millisecond. */
export function correctedStanding({ level, studio_speed_ms, has_threshold_speed }: CertRecord): Standing {
  if (!has_threshold_speed) return { level, speed: studio_speed_ms };
  const speed = studio_speed_ms - 1;
  return { level: levelOf(speed), speed };
}
