/*
 * Answers what the shop asks before an order: where it sells, what a school already holds, which
 * offers apply and which products there are. The handlers read the world's tables and shape the
 * results, and both organisation routes that take an order hand over to the same `order`. Whether
 * a country is sold to is decided by `isSoldTo` for both school lookups.
 */
import type { ExistingOrgDetails, ProductExtras } from '#app/commerce/subscriptions/api/purchase-records';
import { OrgKind, RoleId } from '#app/core/state/codes';
import { catalogueFor } from '#local/commerce/catalogue';
import { countries, countryOf, countryTable, findCountry, paymentSettings } from '#local/commerce/countries';
import { discountTable, proRataOffers } from '#local/commerce/discounts';
import { existingSchool } from '#local/commerce/founding';
import { holdingsOf, trustSchoolRow } from '#local/commerce/holdings';
import { order } from '#local/commerce/orders';
import { seatPlans } from '#local/commerce/seat-plans';
import { type Call, type Calls, open, Refusal } from '#local/http/calls';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

/**
 * A country that is not found, or has no flag, counts as not sold to.
 */
const isSoldTo = (world: World, org: Org) => findCountry(world, org.country)?.purchaseAllowed === true;

/** What a school holds. Type 1 is for somebody who buys for the school, type 2 an overview for its own people. */
function existingDetails({ world, orgOf, params, query }: Call): ExistingOrgDetails {
  // The overview goes through `orgOf`, as it is for the school's own people; the buyer's view
  // reads the table directly. Any type other than "2" gives the buyer's view.
  const isOverview = query['type'] === '2';
  const org = isOverview ? orgOf(params['id']) : world.orgs.get(Number(params['id']));
  if (!org) throw new Refusal(404, { error: 'orgNotFound' });
  const schools = [...world.orgs.values()].filter(({ trustId }) => trustId === org.id);
  return {
    ...holdingsOf(world, org),
    allowedSubs: isSoldTo(world, org),
    country: org.country,
    ...(isOverview && org.type === OrgKind.Trust && { trustSchools: schools.map(trustSchoolRow) }),
  };
}

function extras({ world, query }: Call): ProductExtras {
  const orgId = Number(query['orgId']);
  // Only the first matching offer is used, while every automatic discount that names the school is
  // collected.
  const offer = proRataOffers(world).find(({ offeredTo }) => offeredTo.includes(orgId));
  const automatic = [...discountTable(world).values()].filter(({ automaticFor }) => automaticFor?.includes(orgId));
  // With 100 pupils of whom 80 have a `wondeId`, the answer gives `misPupilCount` 80 and
  // `enrolledPupilCount` 100. Both counts are left out for an organisation that the world doesn't
  // hold.
  const pupils = world.usersOf(orgId).filter(({ role }) => role === RoleId.Student);
  return {
    canProRata: offer !== undefined,
    proRataDays: offer?.days,
    proRataMcode: offer?.mcode,
    autoDiscounts: automatic.map(({ code }) => code),
    ...(world.orgs.has(orgId) && {
      misPupilCount: pupils.filter(({ wondeId }) => wondeId).length,
      enrolledPupilCount: pupils.length,
    }),
  };
}

export const purchase: Calls = {
  'GET purchase/countries': open(({ world }) => countries(world).map(paymentSettings)),
  'GET purchase/org/existing': open(({ world, query }) => {
    const org = existingSchool(world, query);
    if (!org) return null;
    // Fields are picked one by one, so the rest of the organisation's record stays out of this
    // open answer.
    const { id, name, urn, address1, address2, town, region, postcode, country, phone_number } = org;
    const address = { address1, address2, town, region, postcode, country, phone_number };
    return { id, name, urn, ...address, typeOfSchool: org.type_of_school, allowedSubs: isSoldTo(world, org) };
  }),
  'GET purchase/org/:id/subscription/existing': open(existingDetails),
  'GET products/items/extras': open(extras),
  'POST org/register': open(order),
  'POST org/update': open(order),
  'GET location/list': open(({ world }) =>
    countries(world).map(({ id, name, aliases = [], regions = [] }) => ({
      id,
      name,
      aliases,
      regions: regions.map((region) => ({ name: region })),
    })),
  ),
  'GET products/list/:type/location/:id': open(({ world, params: { type, id } }) => {
    // The address carries the numeric id, but `countryOf` is asked by name, hence the step through
    // the table. The country affects only the catalogue; families and tutors get their single seat
    // plan.
    const country = countryOf(world, countryTable(world).get(Number(id))?.name);
    return type === 'family' || type === 'tutor' ? [seatPlans[type]] : catalogueFor(world, { country }).products;
  }),
};
