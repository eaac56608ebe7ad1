/*
 * Lets an adult switch a school's early access features and look back at the changes. Two places
 * hold the state: `org.features` says how things stand now, and the `earlyAccess` table keeps one
 * row for each switch. The POST and DELETE calls both end in `switchFeature`, which writes to both
 * places, while the two GET calls read one each.
 */
import type { BetaFeature, BetaFeatureChange } from '#app/core/net/endpoints/feature-records';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { type World } from '#local/world/world';

/** Features that schools may try before others do. */
const offered = [
  { featureKey: 'calm-heatmap', name: 'Calmer heatmap colours' },
  { featureKey: 'weekly-digest', name: 'A weekly e-mail for class teachers' },
];

/** Who has switched which feature on or off; the latest change is last. */
const changes = (world: World) => world.table<BetaFeatureChange & { orgId: number }>('earlyAccess');

/**
 * Switches a feature for a school.
 * @param feedback the reason of a school that switches it off
 */
function switchFeature({ world, orgOf, params }: Call, active: boolean, feedback?: string) {
  const org = orgOf(params['id']!);
  const feature = offered.find(({ featureKey }) => featureKey === params['feature']);
  if (!feature) throw new Refusal(404, { message: 'There is no such early access feature.' });
  const { featureKey: key } = feature;
  // Replaces the school's entry for this key, so switching twice leaves one entry. Switching off
  // stores an entry with `isDisabled: true` rather than none, which keeps a deliberate no apart
  // from a feature never touched.
  org.features = [...org.features.filter((other) => other.key !== key), { key, isDisabled: !active }];
  const createdAt = new Date(world.now()).toISOString();
  changes(world).set(world.nextId(), { orgId: org.id, ...feature, active, createdAt, feedback });
  return { ok: true };
}

export const earlyAccess: Calls = {
  'GET features/org/:id/beta': adult(({ orgOf, params }: Call): BetaFeature[] => {
    const { features } = orgOf(params['id']!);
    const isOn = (key: string) => features.some((feature) => feature.key === key && !feature.isDisabled);
    return offered.map((feature) => ({ ...feature, active: isOn(feature.featureKey) }));
  }),
  'GET features/org/:id/beta/history': adult(({ world, orgOf, params }: Call): BetaFeatureChange[] => {
    const { id } = orgOf(params['id']!);
    const own = [...changes(world).values()].filter(({ orgId }) => orgId === id);
    // Drops the organisation's id from the rows and puts the newest first, as the table runs the
    // other way.
    return own.map(({ orgId: _, ...change }) => change).toReversed();
  }),
  'POST features/org/:id/beta/:feature': adult((call: Call) => switchFeature(call, true)),
  'DELETE features/org/:id/beta/:feature': adult((call: Call<{ feedback?: string }>) =>
    switchFeature(call, false, call.body.feedback),
  ),
};
