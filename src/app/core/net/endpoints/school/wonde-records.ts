import type { Dayjs } from '#app/core/display/date-factory';

/** A school's connection with its information system (MIS). */
export interface WondeConnection {
  orgId: number;
  /** The school's id with the connector's provider. */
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
  /** Whether the class is kept in step with the MIS. */
  sync: boolean;
}

/** A pupil whom the MIS has. */
export interface WondeUser {
  id: number;
  first_name: string;
  last_name: string;
  wondeId: string;
}

/** The links that are to be removed; without a choice, the whole connection is. */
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
  /** Name of the class that a pupil was moved to. */
  name?: string;
  /** Name of the property that was changed. */
  prop?: string;
  from?: string | number | null;
  to?: string | number | null;
  /** The action in words, which the client adds. Missing for an action that the client doesn't know. */
  actionText?: string;
}

export interface MisSyncLogEntry {
  type: MisSyncType;
  action: MisSyncAction;
  firstName?: string;
  lastName?: string;
  changes?: MisSyncChange[];
  /** The user's name, which the client adds. */
  name?: string;
  actionText?: string;
}

/** A run that kept the school in step, as the service sends it. Times are in unix seconds. */
export interface SentMisSyncRun {
  startTs: number;
  endTs: number;
  /** JSON text with what was changed; empty when nothing was. */
  classLog?: string | null;
}

export interface MisSyncRun extends SentMisSyncRun {
  /** How long the run took, in seconds. */
  duration: number;
  start: Dayjs;
  log?: MisSyncLogEntry[];
}
