import type { FeatureDebugEntry, FeatureSource } from '#app/core/net/endpoints/feature-records';
import { FeatureKey } from '#app/core/state/codes';
import { demoOrg } from '#local/demo/builders';
import { type Calls, staff } from '#local/http/calls';
import { type Org, type User } from '#local/world/records';

/** What the rules know of a user when they decide on a feature. */
const factsOf = (org: Org, user: User) => ({
  orgId: org.id,
  orgType: org.type,
  country: org.country,
  isStaff: user.staff,
  /** The organisation's place among a hundred, for features that only a share of all gets. */
  sample: (org.id * 37) % 100,
});
type Facts = ReturnType<typeof factsOf>;

interface Rule {
  type: string;
  params: { message: string; [further: string]: unknown };
  holds: (facts: Facts) => boolean;
  /** Why the feature is on when its rule holds. */
  as: Extract<FeatureSource, 'forced' | 'sampled' | 'rule-only'>;
}

const rollout: { key: string; name: string; rule?: Rule; disabledReason?: string; ids?: number[] }[] = [
  { key: 'staff-preview', name: 'Staff preview' },
  {
    key: FeatureKey.leavers,
    name: 'Leavers',
    rule: {
      type: 'staff',
      params: { message: 'On for the service’s own people' },
      holds: ({ isStaff }) => isStaff,
      as: 'forced',
    },
  },
  {
    key: FeatureKey.speechSynthesis,
    name: 'Speech synthesis',
    ids: [demoOrg.school, demoOrg.family],
    rule: {
      type: 'percentage',
      params: { message: 'Reaches half of all organisations', percentage: 50 },
      holds: ({ sample }) => sample < 50,
      as: 'sampled',
    },
  },
  { key: FeatureKey.prerecordedVoice, name: 'Recorded voices', disabledReason: 'The recordings are being renewed' },
  {
    key: FeatureKey.mensFootballWorldCup2026,
    name: FeatureKey.mensFootballWorldCup2026,
    rule: {
      type: 'country',
      params: { message: 'Countries that take part', countries: ['United Kingdom', 'United States'] },
      holds: ({ country }) => ['United Kingdom', 'United States'].includes(country),
      as: 'rule-only',
    },
  },
  { key: FeatureKey.naplan, name: 'NAPLAN' },
];

/**
 * Decides whether a feature is on. The organisation's own setting comes first, then whatever keeps the feature off,
 * then the rules.
 */
function decide({ key, name, rule, disabledReason, ids = [] }: (typeof rollout)[number], org: Org, facts: Facts) {
  const saved = org.features.find((feature) => feature.key === key);
  const matched = rule?.holds(facts) ? rule : undefined;
  const source = saved ? 'saved' : disabledReason ? 'blocked' : (matched?.as ?? 'off');
  return {
    featureKey: key,
    name,
    enabledForUser: saved ? !saved.isDisabled : !disabledReason && !!matched,
    source,
    // Every setting counts as made at the beginning of the school year.
    dbRow: saved ? { active: !saved.isDisabled, createdAt: `${org.termDates[0]!.slice(-4)}-09-01T08:00:00Z` } : null,
    ruleResult:
      matched || disabledReason
        ? {
            matchedRuleType: matched?.type,
            matchedRuleParams: matched?.params,
            disabledReason,
            forceEnrollment: matched?.as === 'forced',
            noPersist: matched?.as === 'sampled',
          }
        : null,
    rolloutIds: ids,
  } satisfies FeatureDebugEntry;
}

export const featureCheck: Calls = {
  'GET features/debug': staff(({ me, org }) => {
    const facts = factsOf(org, me);
    return { orgId: org.id, userId: me.id, features: rollout.map((flag) => decide(flag, org, facts)), facts };
  }),
  'GET features/debug/:key': ({ me, orgOf, params: { key } }) => {
    const feature = orgOf(me.orgId).features.find((feature) => feature.key === key);
    return { key, userId: me.id, orgId: me.orgId, forOrg: !!feature, enabled: !!feature && !feature.isDisabled };
  },
};
