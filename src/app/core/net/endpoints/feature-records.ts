/** What decided the state of a flag. */
export type FeatureSource = 'saved' | 'forced' | 'sampled' | 'blocked' | 'rule-only' | 'off';

export interface FeatureDebugEntry {
  featureKey: string;
  name?: string;
  enabledForUser: boolean;
  source: FeatureSource;
  /** Null when the flag isn't saved on the organisation. */
  dbRow: { active: boolean | number; createdAt: string } | null;
  /** Null when no rollout rule applied. */
  ruleResult: {
    matchedRuleType?: string;
    matchedRuleParams?: { message?: string };
    disabledReason?: string;
    forceEnrollment?: boolean;
    noPersist?: boolean;
  } | null;
  rolloutIds: unknown;
}

/** How the service decided every flag of an account. */
export interface FeatureDebugSnapshot {
  orgId: number;
  userId: number;
  features: FeatureDebugEntry[];
  /** The data on which the rules decided. */
  facts: unknown;
}

export interface BetaFeature {
  featureKey: string;
  name?: string;
  active: boolean;
}

export interface BetaFeatureChange extends BetaFeature {
  createdAt: string;
  feedback?: string;
}
