/** "high", "medium", or anything else for what is only good to know. */
export type AntiCheatSeverity = string;

/** A flagged game. Times are Unix seconds. */
export interface AntiCheatEventRow {
  timestamp: number;
  severity?: AntiCheatSeverity;
  headline: string;
  userId: number;
  name?: string;
  username?: string;
  orgId?: number;
  /** A letter for the game mode. */
  gameType: string;
  platform: string;
  browser: string;
}

export interface AntiCheatRecentPage {
  rows?: AntiCheatEventRow[];
  /** There are older ones than the limit let through. */
  hasMore?: boolean;
}

interface AntiCheatFinding {
  label: string;
  severity?: AntiCheatSeverity;
  /** How many flagged games show it. */
  games: number;
  stat?: string;
  detail: string;
}

export interface AntiCheatEvent {
  id: number;
  timestamp: number;
  gameType: string;
  /** What was recorded. */
  summary: string;
  platform: string;
  browser: string;
  appVersion?: string;
}

/** What was found about one pupil in the last days. */
export interface AntiCheatReport {
  totalEvents?: number;
  firstSeen?: number;
  lastSeen?: number;
  days: number;
  findings: AntiCheatFinding[];
  events: AntiCheatEvent[];
}
