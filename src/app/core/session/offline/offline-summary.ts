import type { UserStatsRecord } from '#app/core/state/app.store';
import type {
  LegacyLoginReply,
  LoginSummary,
  LoginSummaryUser,
  UserProductBlock,
} from '#app/core/session/account/session-records';

type Row = Record<string, unknown>;

/** The user's product block in an offline copy, with the values that only the client keeps. */
export interface OfflineProductBlock extends UserProductBlock {
  stats?: UserStatsRecord;
  average_time?: number | null;
  studio_baseline?: number | null;
  playData?: Row;
  questionCache?: Row;
  heatmap?: Record<string, number>;
  soundcheckGames?: unknown;
}

/** The sign-in answer as a user last got it on this device, without its token. */
export type OfflineSummaryCopy = Pick<
  LoginSummary,
  'org' | 'qlvo' | 'classes' | 'cogwick' | 'additionalOrgs' | 'features' | 'featureToggles'
> & { user: LoginSummaryUser & { qlvo?: OfflineProductBlock } };

/** The legacy sign-in answer as a user last got it on this device. */
export interface OfflineLoginRecord extends LegacyLoginReply {
  /** Verifier of the password. A learner who signs in with a PIN has none. */
  hash?: string | null;
  pinHash?: string | null;
}
