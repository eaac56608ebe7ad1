import type { FeatureAccessResult } from './rollout-rule';

/** How to show the result for an organisation. One of the override list has access too, but is shown as an override. */
export const accessStatus = ({ isOverride, hasAccess }: FeatureAccessResult) =>
  isOverride ? 'override' : hasAccess ? 'included' : 'excluded';
