/** The day on which a pupil reached a status. Fields that the client doesn't know go back to the service unchanged. */
export interface CertRecord {
  /** Null until the record is stored. */
  id: number | null;
  user_id?: number;
  /** 0 (the fastest) to 10. */
  level: number;
  /** Unix seconds. */
  timestamp: number;
  studio_speed_ms: number;
  /** Whether the pupil's speed is exactly a whole number of seconds. */
  has_threshold_speed?: boolean;
}

export interface CertRecalcPreview {
  currentRecords?: CertRecord[];
  /** Records that the service would add for missing levels. */
  newRecords?: CertRecord[];
}

export interface CertRecalcConfirmation {
  deletedIds: number[];
  addedRecords: CertRecord[];
  modifiedRecords: CertRecord[];
}

export interface CertScanRequest {
  orgId: number;
  /** Id of the class to look through; without it, all classes. */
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
  /** Whether the whole batch has succeeded. */
  success: boolean;
  fixed: number;
  failed: number;
  details: CertAutoFixDetail[];
}
