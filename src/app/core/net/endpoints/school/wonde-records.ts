import type { Dayjs } from '#app/core/display/date-factory';

/** A school's connection with its information system (MIS). */
export interface WondeConnection {
  orgId: number;
  /** The school's id at Wonde. */
  wondeId: string;
  status: string;
  settings: WondeSettings;
  /** Unix seconds; null before the first run. */
  lastSyncTs: number | null;
}

export type WondeSettings = Record<string, unknown>;

/** A class of the MIS. */
export interface WondeBand {
  id: number;
  name: string;
  wondeId: string;
  /** Whether the runs keep it in step. */
  sync: boolean;
}

/** A pupil whom the MIS knows. */
export interface WondeUser {
  id: number;
  first_name: string;
  last_name: string;
  wondeId: string;
}

/** Which links go; without a choice, the whole connection. */
export interface WondeUnlinking {
  users?: boolean;
  bands?: boolean;
}

export interface MisChangedOrg {
  id: number;
  name: string;
}

type MisSyncType = 'user' | 'band';
type MisSyncAction = 'update' | 'new' | 'mathsMove' | 'pastoralMove' | 'delete' | 'unenroll';

export interface MisSyncChange {
  action: MisSyncAction;
  type: MisSyncType;
  /** The class that a move leads to. */
  name?: string;
  /** The property that an update changed. */
  prop?: string;
  from?: string | number | null;
  to?: string | number | null;
  /** Added by the client; none for an action that it doesn't know. */
  actionText?: string;
}

export interface MisSyncLogEntry {
  type: MisSyncType;
  action: MisSyncAction;
  firstName?: string;
  lastName?: string;
  changes?: MisSyncChange[];
  /** For a user, added by the client. */
  name?: string;
  actionText?: string;
}

/** A run as the service sends it; times in Unix seconds. */
export interface SentMisSyncRun {
  startTs: number;
  endTs: number;
  /** The log's entries as JSON text; empty when nothing changed. */
  classLog?: string | null;
}

export interface MisSyncRun extends SentMisSyncRun {
  /** Seconds. */
  duration: number;
  start: Dayjs;
  log?: MisSyncLogEntry[];
}
