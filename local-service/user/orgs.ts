/*
 * Answers questions about an organisation, its trust and its settings, and saves changes to those
 * settings. The daily limit and teleportation are keys of one `settings` object, so the general
 * `changeSetting` call and the special calls write to the same place. A change made through the
 * daily limit's own call also adds a row to a history table, of which each organisation has one.
 */
import { OrgKind } from '#app/core/state/codes';
import { countries } from '#local/commerce/countries';
import { type Call, type Calls, adult, staff } from '#local/http/calls';
import type { Org } from '#local/world/records';
import { orgRecord } from '#local/world/summary';
import { type World } from '#local/world/world';

/**
 * One row in the history of the daily limit. It holds the settings as sent with that change, not
 * the merged result.
 */
interface LimitChange {
  readonly ts: number;
  readonly userId: number;
  readonly settings: unknown;
}

const nameOf = ({ id, name, type, postcode }: Org) => ({ id, name, type, postcode });
const schoolsUnder = (world: World, id: number) => [...world.orgs.values()].filter(({ trustId }) => trustId === id);

export const orgs: Calls = {
  /** The user's organisation. A trust manager also gets the schools of the trust. */
  'GET org/trustsAndSchools': adult(({ world, me, org }) => {
    // A trust is looked up by its own id and a school by that of its trust; an organisation with
    // neither gets a list of itself alone.
    const trustId = org.type === OrgKind.Trust ? org.id : org.trustId;
    const related = trustId ? [world.orgs.get(trustId)!, ...schoolsUnder(world, trustId)] : [org];
    // Access is measured from the user's home organisation. A teacher at a school of a trust sees
    // the trust and the sister schools listed, but has access to the home school alone; a manager
    // whose home is the trust has access to the whole list, as staff do.
    const home = world.orgs.get(me.orgId)!;
    return related.map((entry) => ({
      ...nameOf(entry),
      hasAccess: me.staff || entry.id === home.id || entry.trustId === home.id,
    }));
  }),
  'GET org/:orgId/schoolsUnderTrust': adult(({ world, orgOf, params }) =>
    schoolsUnder(world, orgOf(params['orgId']).id).map(nameOf),
  ),
  'GET org/filter': staff(({ world }) => ({
    countryList: countries(world).map(({ name }) => name),
    parentOrgList: [...world.orgs.values()].filter(({ type }) => type === OrgKind.Trust).map(nameOf),
  })),
  'GET org/outdatedPlayers/:days': adult(({ world, org, params }) => {
    // `lastseen` is in seconds, so the days are turned into seconds too: 30 days are 2,592,000.
    const since = world.seconds() - Number(params['days']) * 86_400;
    return world
      .usersOf(org.id)
      .filter(({ lastseen }) => lastseen < since)
      .map(({ id }) => id);
  }),
  'GET org/:orgId/statsSettings': ({ orgOf, params }) => {
    const { chart_settings: chart } = orgOf(params['orgId']);
    return {
      ...chart,
      chartsView: chart['showChart'],
      statsName: chart['chartShowNames'],
      gameResultsName: chart['gameNameFormat'],
      nameDisplayFormat: chart['nameDisplayFormat'] ?? null,
    };
  },
  'GET org/:orgId/daily-limit': adult(
    ({ orgOf, params }) => orgOf(params['orgId']).settings['dailyLimit'] ?? { active: false },
  ),
  'GET org/:orgId/daily-limit/history': adult(({ world, orgOf, params }) => {
    const { id } = orgOf(params['orgId']);
    return [...world.table<LimitChange>(`dailyLimit${id}`).values()].toReversed();
  }),
  'POST org/:orgId/daily-limit': adult(({ world, me, orgOf, params, body }: Call<{ service?: string }>) => {
    const org = orgOf(params['orgId']);
    const { service: _service, ...settings } = body;
    // Merges, so a change that names one field leaves the others as they were. `service` has been
    // taken out before and reaches neither the settings nor the history.
    org.settings['dailyLimit'] = { ...(org.settings['dailyLimit'] as object | undefined), ...settings };
    world
      .table<LimitChange>(`dailyLimit${org.id}`)
      .set(world.nextId(), { ts: world.seconds(), userId: me.id, settings });
    return org.settings['dailyLimit'];
  }),
  'GET org/:orgId/teleportation': ({ orgOf, params }) => ({
    disabled: orgOf(params['orgId']).settings['teleportationDisabled'] === true,
  }),
  'POST org/:orgId/teleportation': adult(({ orgOf, params, body }: Call<{ disabled: boolean }>) => {
    orgOf(params['orgId']).settings['teleportationDisabled'] = body.disabled;
    return { disabled: body.disabled };
  }),
  'POST org/:orgId/changeSetting': adult(({ orgOf, params, body }: Call<Record<string, unknown>>) => {
    const { settings } = orgOf(params['orgId']);
    // Two forms of body are understood: `{ key, value }` sets one setting, and without a text
    // `key` each field of the body becomes a setting.
    if (typeof body['key'] === 'string') settings[body['key']] = body['value'];
    else Object.assign(settings, body);
    return { ok: true };
  }),
  'GET org/:orgId/setting/:key': ({ orgOf, params }) => ({
    key: params['key'],
    value: orgOf(params['orgId']).settings[params['key']] ?? null,
  }),
  'GET org/:orgId': adult(({ orgOf, params }) => orgRecord(orgOf(params['orgId']))),
};
