/** How suspicious something is: "high" or "medium"; anything else is for information only. */
export type AntiCheatSeverity = string;

/** A suspicious game. Times are in Unix seconds. */
export interface AntiCheatEventRow {
  timestamp: number;
  severity?: AntiCheatSeverity;
  headline: string;
  userId: number;
  name?: string;
  username?: string;
  orgId?: number;
  /** The letter that stands for the game's mode. */
  gameType: string;
  platform: string;
  browser: string;
}

export interface AntiCheatRecentPage {
  rows?: AntiCheatEventRow[];
  /** True if there are older games than those in `rows`. */
  hasMore?: boolean;
}

interface AntiCheatFinding {
  label: string;
  severity?: AntiCheatSeverity;
  /** In how many suspicious games this was found. */
  games: number;
  stat?: string;
  detail: string;
}

export interface AntiCheatEvent {
  id: number;
  timestamp: number;
  gameType: string;
  /** What was recorded, in words. */
  summary: string;
  platform: string;
  browser: string;
  appVersion?: string;
}

/** What was found about one pupil in a number of past days. */
export interface AntiCheatReport {
  totalEvents?: number;
  firstSeen?: number;
  lastSeen?: number;
  days: number;
  findings: AntiCheatFinding[];
  events: AntiCheatEvent[];
}
