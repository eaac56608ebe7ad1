/*
 * Joins the shared leaderboard calls with the staff's administration of events and the
 * certificates for the top three. The calls with an event in their path find it through eventOf,
 * then read it or, for the brochure, write to it. Results are worked out on each request from the
 * world's events and schools.
 */
import { type Call, type Calls, adult, staff } from '#local/http/calls';
import { eventWithId, tournaments } from '#local/tournaments/events';
import { leaderboardCalls } from '#local/tournaments/leaderboards';
import { milesBetween } from '#local/tournaments/schools';
import { type TopThreeChoice, topThree } from '#local/tournaments/top-three';

const eventOf = ({ world, params }: Call) => eventWithId(world, params['event']);

/** Builds an event's page on the marketing site, which has the event's own number. */
const buildBrochure = staff((call: Call) => {
  const event = eventOf(call);
  Object.assign(event, { brochureId: event.id, brochureUrl: `/content/events/${encodeURIComponent(event.slug)}` });
  return { id: event.id };
});

/** Leaderboards and administration of the tournaments between schools. */
export const totv: Calls = {
  'GET totv/admin/custom-competitions': staff(({ world }: Call) =>
    [...tournaments(world).values()].filter((event) => event.isCustomViru).map(({ id, name }) => ({ id, name })),
  ),
  'POST totv/admin/organizations/location-search': staff(
    ({ world, body }: Call<{ latitude: number; longitude: number; radiusInMiles: number }>) => {
      const centre = { lat: body.latitude, lng: body.longitude };
      // The radius is inclusive, so a school exactly 5 miles away counts in a search of 5 miles.
      return {
        count: world.schools.filter((school) => milesBetween(centre, school) <= body.radiusInMiles).length,
      };
    },
  ),
  'PATCH totv/admin/brochure-page/overview': staff(({ origin }: Call) => ({ url: `${origin}/content/quilvo/events` })),

  ...leaderboardCalls,

  'POST totv/:event/certificates-generic': adult((call: Call<TopThreeChoice>) => {
    const event = eventOf(call);
    // Repeated on each winner, so that a certificate can be drawn from its own row.
    const viruData = { name: event.name, dateStart: event.start, dateEnd: event.end };
    return topThree(call.world, event, call.org, call.body).map((winner) => ({ ...winner, viruData }));
  }),
  'POST totv/:event/admin/brochure-page': buildBrochure,
  'PATCH totv/:event/admin/brochure-page': buildBrochure,
  'PATCH totv/:event/admin/leaderboards': staff((call: Call) => ({ id: eventOf(call).id })),
};
