/** The day on which a pupil reached a status. Further fields of the service go back to it unchanged. */
export interface CertRecord {
  /** Null until it is stored. */
  id: number | null;
  user_id?: number;
  /** 0 (the fastest) to 10. */
  level: number;
  /** Unix seconds. */
  timestamp: number;
  studio_speed_ms: number;
  /** The speed is a whole number of seconds. */
  has_threshold_speed?: boolean;
}

export interface CertRecalcPreview {
  currentRecords?: CertRecord[];
  /** What the service would add for the missing levels. */
  newRecords?: CertRecord[];
}

export interface CertRecalcConfirmation {
  deletedIds: number[];
  addedRecords: CertRecord[];
  modifiedRecords: CertRecord[];
}

export interface CertScanRequest {
  orgId: number;
  /** Without it, all classes. */
  bandId?: number;
}

export interface CertScanBand {
  id: number;
  name: string;
}

export interface CertScanUser {
  userId: number;
  firstName: string;
  lastName: string;
  bandName?: string | null;
  duplicateCount: number;
  missingLevelCount: number;
  thresholdSpeedCount?: number;
  totalRecords: number;
  hasCorruptedData: boolean;
  corruptionReason?: string | null;
  canAutoFix: boolean;
}

export interface CertScanResult {
  results: CertScanUser[];
  usersWithIssues: number;
  usersOk: number;
  totalScanned: number;
}

export interface CertAutoFixDetail {
  userId: number;
  success: boolean;
  error?: string;
}

export interface CertAutoFixResult {
  /** Of the batch as a whole. */
  success: boolean;
  fixed: number;
  failed: number;
  details: CertAutoFixDetail[];
}
