import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { BetaFeature, BetaFeatureChange, FeatureDebugSnapshot } from './feature-records';

/** Early access to features, and why a flag is on or off. Every call rejects when it fails. */
@Service()
export class FeatureApi {
  private readonly nest = inject(NestService);

  /** Explains the state of one flag. Staff see the answer as it comes. */
  debug(featureKey: string): Promise<unknown> {
    return this.nest.get(`features/debug/${this.nest.sanitizeUrlSegment(featureKey)}`);
  }

  debugAll(): Promise<FeatureDebugSnapshot> {
    return this.nest.get('features/debug');
  }

  // No screen asks for what follows yet

  betaFeatures(orgId: number, adminOverride?: boolean): Promise<BetaFeature[]> {
    return this.nest.get(this.beta(orgId), { adminOverride });
  }

  enrollInBetaFeature(orgId: number, feature: string): Promise<unknown> {
    return this.nest.post('set', `${this.beta(orgId)}/${this.nest.sanitizeUrlSegment(feature)}`, {});
  }

  unenrollFromBetaFeature(orgId: number, feature: string, feedback: string): Promise<unknown> {
    return this.nest.delete('remove', `${this.beta(orgId)}/${this.nest.sanitizeUrlSegment(feature)}`, undefined, {
      feedback,
    });
  }

  getBetaFeatureHistory(orgId: number): Promise<BetaFeatureChange[]> {
    return this.nest.get(`${this.beta(orgId)}/history`);
  }

  private beta(orgId: number): string {
    return `features/org/${this.nest.sanitizeUrlSegment(String(orgId))}/beta`;
  }
}
