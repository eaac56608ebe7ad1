/** One page of a listing; `total` counts the matches of all pages. */
export interface AdminPage<Row> {
  data: Row[];
  total: number;
}

export interface AdminMenuItem {
  link: string;
  [further: string]: unknown;
}

/** Dates as "DD-MM-YYYY"; the place in a list is the term. */
export type DefaultTerms = Record<'terms' | 'holidays', { start: string[]; end: string[] }>;

export interface AdminUserSummary {
  username: string;
  firstName: string | null;
  lastName: string | null;
  /** Null or empty when none is linked. */
  wondeId: string | null;
}

export interface JammingPupilRow {
  id: number;
  first_name: string;
  last_name: string;
  jammingGames: unknown[];
}

export interface JammingTableRow {
  table: number;
  [further: string]: unknown;
}

/** Counts of competitions. */
export interface DstFixResult {
  fixed: number;
  skipped: number;
  errors: number;
}

export interface AvatarStatsFilter {
  propName?: string;
  /** Separated by commas. */
  propIds?: string;
  /** Unix seconds. */
  startDate?: number;
  endDate?: number;
  sortBy?: string;
  sortOrder?: 'ASC' | 'DESC';
}

export interface AvatarStatRow {
  id: number;
  name: string;
  mainCategory: string;
  subCategory: string;
  purchases: number;
}

/** The failures that the service can be asked for. */
export type TestErrorType =
  | 'server-error'
  | 'validation-error'
  | 'unauthorized'
  | 'not-found'
  | 'timeout'
  | 'database-error'
  | 'http-request-failure';

/** One line of the service's log; what else it holds depends on who wrote it. */
export interface ServerLogEntry {
  timestamp: string;
  level: string;
  [further: string]: unknown;
}
