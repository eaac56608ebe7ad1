import { capitalised } from '#app/core/display/capitalised';
import type { UserHealthGame, UserHealthReport } from '#app/core/net/endpoints/staff/user-health-report';

export type HealthLevel = 'none' | 'healthy' | 'warning' | 'critical';

/** The highest value that is still healthy, and the highest that is only a warning. */
const limits = { offlineRate: [20, 50], delay: [120, 300] } as const;

/** @param value share of games played offline, in per cent, or seconds until a game arrived */
export function levelOf(value: number | null | undefined, kind: keyof typeof limits): HealthLevel {
  if (value == null) return 'none';
  const [healthy, warning] = limits[kind];
  return value <= healthy ? 'healthy' : value <= warning ? 'warning' : 'critical';
}

/** Writes a delay as "125s [Warning]". */
export function delayText(seconds: UserHealthGame['submissionDelay'] | null | undefined): string {
  if (seconds == null) return '';
  const level = levelOf(seconds, 'delay');
  return `${seconds}s${level === 'healthy' ? '' : ` [${capitalised(level)}]`}`;
}

/** Writes the time played as "1m 5s". If that isn't known, it writes the set length as "3m". */
export function durationText({ gameSeconds, gameLength }: Pick<UserHealthGame, 'gameSeconds' | 'gameLength'>): string {
  return gameSeconds > 0 ? `${Math.floor(gameSeconds / 60)}m ${gameSeconds % 60}s` : `${gameLength}m`;
}

/** Names of the game modes by the codes of the report, some of which differ from those of a played game. */
const gameTypeLabels: Readonly<Record<string, string | undefined>> = {
  g: 'Garage',
  s: 'Studio',
  b: 'Gig',
  c: 'Soundcheck',
  f: 'Festival',
  a: 'Arena',
  rs: 'VorlSlam',
  jm: 'Jamming (×÷)',
  jx: 'Jamming (×)',
  jd: 'Jamming (÷)',
};

export const gameTypeLabel = (code: string): string => gameTypeLabels[code] ?? code;

interface MetricCard {
  title: string;
  figure: string | number;
  detail?: string;
  /** A sign before the status. */
  symbol?: string;
  /** The status in words, such as "Status: Healthy". */
  status?: string;
  level: HealthLevel;
  /** Text for screen readers. */
  label?: string;
}

export function metricCards({ metrics, sessions = [], queueFailures = [] }: UserHealthReport): MetricCard[] {
  const { offlineRate, avgSubmissionDelay } = metrics;
  const offlineLevel = levelOf(offlineRate, 'offlineRate');
  const delayLevel = levelOf(avgSubmissionDelay, 'delay');
  const symbols = { critical: '●', warning: '◐', healthy: '○', none: '○' };
  const countCard = (title: string, count: number): MetricCard => ({
    title,
    figure: count,
    level: count > 0 ? 'critical' : 'none',
    label: `${title}: ${count}${count > 0 ? ' (critical)' : ''}`,
    ...(count > 0 && { symbol: symbols.critical, status: 'Critical' }),
  });
  return [
    {
      title: 'Games (30d)',
      figure: metrics.gamesLast30Days,
      detail: `${metrics.gamesLast7Days} last 7d`,
      level: 'none',
    },
    {
      title: 'Offline Rate',
      figure: `${offlineRate}%`,
      detail: `${metrics.offlineGames}/${metrics.totalGames} games`,
      symbol: symbols[offlineLevel],
      status: `Status: ${capitalised(offlineLevel)}`,
      level: offlineLevel,
      label: `Offline Rate: ${offlineRate}% (${offlineLevel})`,
    },
    {
      title: 'Avg Delay',
      figure: `${avgSubmissionDelay}s`,
      detail: `max ${metrics.maxSubmissionDelay}s`,
      symbol: delayLevel === 'healthy' ? '' : symbols[delayLevel],
      status: `Status: ${capitalised(delayLevel)}`,
      // A healthy delay has no colour here.
      level: delayLevel === 'healthy' ? 'none' : delayLevel,
      label: `Average Submission Delay: ${avgSubmissionDelay} seconds (${delayLevel})`,
    },
    countCard('Session Shortfalls', sessions.filter(({ shortfall }) => shortfall > 0).length),
    countCard('Queue Failures', queueFailures.length),
  ];
}
