/** One page of a list; `total` counts the rows of all pages. */
export interface AdminPage<Row> {
  data: Row[];
  total: number;
}

export interface AdminMenuItem {
  link: string;
}

/** First and last days as "DD-MM-YYYY". The place in a list is the number of the term. */
export type DefaultTerms = Record<'terms' | 'holidays', { start: string[]; end: string[] }>;

export interface AdminUserSummary {
  username: string;
  firstName: string | null;
  lastName: string | null;
  /** The user's id in the school's information system. Null or empty when none is linked. */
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
}

/** What a repair of battles across a change of clocks has done, in numbers of battles. */
export interface DstFixResult {
  fixed: number;
  skipped: number;
  errors: number;
}

export interface AvatarStatsFilter {
  propName?: string;
  /** Ids of the items, separated by commas. */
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

/** Ways in which the service can be asked to fail, to test the error reports. */
export type TestErrorType =
  | 'server-error'
  | 'validation-error'
  | 'unauthorized'
  | 'not-found'
  | 'timeout'
  | 'database-error'
  | 'http-request-failure';

/** An entry of the service's log. Its further fields depend on what wrote it. */
export interface ServerLogEntry {
  timestamp: string;
  level: string;
  [further: string]: unknown;
}
