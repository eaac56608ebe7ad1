import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';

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
    matchedRuleParams?: { message?: string; [further: string]: unknown };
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
  /** What the rules were given. */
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

/** Early access to features, and why a flag is on or off. Every call rejects when it fails. */
@Service()
export class FeatureApi {
  private readonly nest = inject(NestService);

  betaFeatures(orgId: number, adminOverride?: boolean): Promise<BetaFeature[]> {
    return this.nest.get(this.beta(orgId), { adminOverride });
  }

  enrollInBetaFeature(orgId: number, feature: string): Promise<unknown> {
    return this.nest.post(`${this.beta(orgId)}/${this.nest.sanitizeUrlSegment(feature)}`, {});
  }

  unenrollFromBetaFeature(orgId: number, feature: string, feedback: string): Promise<unknown> {
    return this.nest.delete(`${this.beta(orgId)}/${this.nest.sanitizeUrlSegment(feature)}`, undefined, { feedback });
  }

  getBetaFeatureHistory(orgId: number): Promise<BetaFeatureChange[]> {
    return this.nest.get(`${this.beta(orgId)}/history`);
  }

  /** A document about one flag, to be shown whole. */
  debug(featureKey: string): Promise<unknown> {
    return this.nest.get(`features/debug/${this.nest.sanitizeUrlSegment(featureKey)}`);
  }

  debugAll(): Promise<FeatureDebugSnapshot> {
    return this.nest.get('features/debug');
  }

  private beta(orgId: number): string {
    return `features/org/${this.nest.sanitizeUrlSegment(String(orgId))}/beta`;
  }
}
