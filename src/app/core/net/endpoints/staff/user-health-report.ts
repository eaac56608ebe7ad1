/** The device and the connection that a game or a sign-in came from. */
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
  /** Average seconds for a question. */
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
  /** Share of games that were played offline, in per cent. */
  offlineRate: number;
  offlineGames: number;
  totalGames: number;
  /** Average seconds from playing a game until it reached the service. */
  avgSubmissionDelay: number;
  maxSubmissionDelay: number;
}

export interface UserHealthGame extends Origin {
  /** When the game was played, in unix seconds. */
  clientGameCreatedAt: number;
  gameType: string;
  gameSeconds: number;
  /** How many minutes the game was set to last. */
  gameLength: number;
  correctCount: number;
  wrongCount: number;
  /** Average milliseconds for a correct answer. */
  avgTimeCorrect?: number | null;
  avgTimeWrong?: number | null;
  offline: boolean;
  /** Seconds from playing the game until it reached the service. */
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
  /** Share of correct answers, from 0 to 1. */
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

/** Helps support to find out why a user's games or homework don't count. */
export interface UserHealthReport {
  profile: UserHealthProfile;
  metrics: UserHealthMetrics;
  /** The last 100 games. */
  recentGames?: UserHealthGame[];
  /** The sessions of the last 60 days. */
  sessions?: UserHealthSession[];
  queueFailures?: UserHealthQueueFailure[];
  /** The devices of the last 90 days; `deviceLogins` covers the same time. */
  devices?: UserHealthDevice[];
  deviceLogins?: UserHealthLogin[];
  /** The last 50 changes of status; `timestamp` is in unix seconds. */
  levelUpHistory?: { timestamp: number; level: number; studioSpeedMs: number }[];
}
