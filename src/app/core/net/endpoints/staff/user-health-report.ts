/** Where a game or a sign-in came from. */
interface Origin {
  appType: string;
  osVersion: string;
  ipAddress: string;
}

export interface UserHealthProfile {
  id: number;
  firstName: string;
  lastName: string;
  username: string;
  orgName: string;
  mainOrgId: number;
  yeargroup?: string | number | null;
  /** "pupil", "teacher" or another kind. */
  accountType: string;
  vorlantStatus: string;
  /** Seconds. */
  averageTime?: number | null;
  wondeLinked: boolean;
  wondeId: string | null;
  /** Unix seconds. */
  lastSeen: number | null;
  createdAt: number | null;
  bands: { bandId: number; bandName: string; bandType: string }[];
}

interface UserHealthMetrics {
  gamesLast30Days: number;
  gamesLast7Days: number;
  /** Per cent. */
  offlineRate: number;
  offlineGames: number;
  totalGames: number;
  /** Seconds from playing a game to its arrival at the service. */
  avgSubmissionDelay: number;
  maxSubmissionDelay: number;
}

export interface UserHealthGame extends Origin {
  /** Unix seconds. */
  clientGameCreatedAt: number;
  gameType: string;
  gameSeconds: number;
  /** The set length in minutes. */
  gameLength: number;
  correctCount: number;
  wrongCount: number;
  /** Milliseconds. */
  avgTimeCorrect?: number | null;
  avgTimeWrong?: number | null;
  offline: boolean;
  /** Seconds. */
  submissionDelay: number;
  appVersion: string;
  competitionNames?: string | null;
  battleNames?: string | null;
}

export interface UserHealthSession {
  bandName: string;
  gameType: string;
  targetGames: number;
  gamesPlayed: number;
  shortfall: number;
  /** 0 to 1. */
  accuracy?: number | null;
  start: string | number;
  end: string | number;
  outsideSchoolHours: boolean;
  isPaused: boolean;
}

export interface UserHealthQueueFailure {
  queueName: string;
  jobId: string;
  errorMessage: string;
  failedAt: string | number;
  attemptsMade: number;
}

export interface UserHealthDevice extends Origin {
  appVersion: string;
  /** Unix seconds. */
  lastUsed: number;
  gameCount: number;
}

export interface UserHealthLogin extends Origin {
  deviceType: string;
  deviceVersion: string;
  /** Unix seconds. */
  lastUsed: number;
  loginCount: number;
  lastTerminatedBy?: string | null;
}

/** What support needs to tell why a user's games or homework don't count. */
export interface UserHealthReport {
  profile: UserHealthProfile;
  metrics: UserHealthMetrics;
  /** The last 100. */
  recentGames?: UserHealthGame[];
  /** Of the last 60 days. */
  sessions?: UserHealthSession[];
  queueFailures?: UserHealthQueueFailure[];
  /** Both of the last 90 days. */
  devices?: UserHealthDevice[];
  deviceLogins?: UserHealthLogin[];
  /** The last 50; times in Unix seconds. */
  levelUpHistory?: { timestamp: number; level: number; studioSpeedMs: number }[];
}
