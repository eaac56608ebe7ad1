import { DateFactory } from '#app/core/display/date-factory';
import type { AntiCheatSeverity } from './anti-cheat-records';

/** Names of the game modes by the letters of this report, some of which differ from those of a played game. */
const antiCheatGameTypeNames: Readonly<Record<string, string>> = {
  s: 'Studio',
  g: 'Garage',
  a: 'Arena',
  f: 'Festival',
  b: 'Gig',
  c: 'Soundcheck',
  j: 'Jamming',
  k: 'Jamming (×)',
  l: 'Jamming (÷)',
  r: 'Vorl Slam',
};

/** Name of a game mode. A mode that isn't known here is shown by its letter. */
export const gameTypeName = (code?: string): string => (code && antiCheatGameTypeNames[code]) || code || '—';

/** Key of the text for a severity. */
export function severityKey(severity?: AntiCheatSeverity): string {
  if (severity === 'high') return 'ADMIN_ANTI_CHEAT.severityHigh';
  return severity === 'medium' ? 'ADMIN_ANTI_CHEAT.severityMedium' : 'ADMIN_ANTI_CHEAT.severityInfo';
}

/** @param ts in Unix seconds */
export const dateText = (ts?: number): string => (ts ? DateFactory.unix(ts).format('D MMM YYYY') : '—');
export const timeText = (ts?: number): string => (ts ? DateFactory.unix(ts).format('D MMM YYYY, HH:mm') : '—');
