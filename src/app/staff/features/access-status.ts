import type { FeatureAccessResult } from './rollout-rule';

/** An organisation of the override list is shown as such, although it is also included. */
export const accessStatus = ({ isOverride, hasAccess }: FeatureAccessResult) =>
  isOverride ? 'override' : hasAccess ? 'included' : 'excluded';
