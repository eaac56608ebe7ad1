/*
 * Reads and changes what is stored for an organisation: its calendar, settings for several
 * features, curfew, billing address and list of users. Handlers mostly fetch the organisation with
 * `orgOf` and write straight to that object, with no separate step to save. Several calls both
 * read and write: when the body carries no changes, they just answer with the current state.
 * Curfew changes are also copied to a table per organisation, from which the history is read. The
 * request for sign-in details differs, as it is an open call that ends in a mail.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, FileReply, Refusal, adult, open, staff } from '#local/http/calls';
import { csv } from '#local/http/documents';
import { sendMail } from '#local/world/mail';
import type { Org } from '#local/world/records';
import { orgRecord, pupilRecord } from '#local/world/summary';
import { gigConfig } from '#local/play/gigs';

type OfOrg = Call<{ orgId: number }>;
type Settings = Record<string, unknown>;

/**
 * The calendar as the client sends it, with a mix of naming styles. All fields but `orgId` are
 * optional, since a call may change just some of them or none.
 */
interface Calendar {
  orgId: number;
  school_hours?: Org['schoolHours'];
  start_day?: number;
  term_dates?: string[];
  term_end_dates?: string[];
  term_names?: string[];
  holidayDates?: string[];
  holidayDatesEnd?: string[];
  tzLocation?: string;
  timezone?: string;
}

/** Reads and writes an organisation's settings for the sibling product. */
const cogwickSettings = adult(({ orgOf, body }: Call<{ orgId: number; settings?: Settings }>) => {
  const { settings } = orgOf(body.orgId);
  // Both the reading and the writing call come here, and the presence of `settings` decides. The
  // merge is shallow: stored { a: 1, b: 2 } and sent { b: 3 } give { a: 1, b: 3 }, while a nested
  // object is replaced whole.
  if (body.settings) settings['cogwick'] = { ...(settings['cogwick'] as Settings | undefined), ...body.settings };
  return settings['cogwick'] ?? {};
});

export const legacyOrg: Calls = {
  'Org/details': adult(({ orgOf, body }: OfOrg) => orgRecord(orgOf(body.orgId))),
  'Org/deleteOrg': staff(({ world, orgOf, body }: OfOrg) => {
    const org = orgOf(body.orgId);
    // The users stay in the world and are just marked as deleted. The organisation's own record is
    // what gets removed.
    for (const user of world.usersOf(org.id)) user.deleted = true;
    return { ok: world.orgs.delete(org.id) };
  }),
  'Org/school_hours': adult(({ orgOf, body }: Call<Calendar>) => {
    const org = orgOf(body.orgId);
    const changes: Partial<Org> = {
      schoolHours: body.school_hours,
      startDay: body.start_day,
      termDates: body.term_dates,
      termEndDates: body.term_end_dates,
      termNames: body.term_names,
      holidayDates: body.holidayDates,
      holidayDatesEnd: body.holidayDatesEnd,
      timezone: body.tzLocation ?? body.timezone,
    };
    // A field left out is undefined and keeps its stored value, so a body with just `orgId`
    // changes nothing and works as a read. Other values count as sent, even 0 or an empty list:
    // `start_day: 0` is stored.
    for (const [key, value] of Object.entries(changes)) if (value !== undefined) Object.assign(org, { [key]: value });
    // A time zone that was sent is no longer an assumption, so the mark goes.
    if (changes.timezone) delete org.settings['timezoneAssumed'];
    const { schoolHours, startDay, termDates, termEndDates, termNames, holidayDates, holidayDatesEnd, timezone } = org;
    // The whole calendar goes back after a partial change too, under the client's names. The time
    // zone is given under both names that the call accepts.
    return {
      school_hours: schoolHours,
      start_day: startDay,
      term_dates: termDates,
      term_end_dates: termEndDates,
      term_names: termNames,
      holidayDates,
      holidayDatesEnd,
      tzLocation: timezone,
      timezone,
    };
  }),

  'Org/statsSettings': ({ orgOf, body }: OfOrg) => orgOf(body.orgId).chart_settings,
  'Org/setStatsSettings': adult(({ orgOf, body }: Call<{ orgId: number; settings: Settings }>) =>
    Object.assign(orgOf(body.orgId).chart_settings, body.settings),
  ),
  'Org/cogwickSettings': cogwickSettings,
  'Org/setCogwickSettings': cogwickSettings,
  'Org/getFluencySettings': adult(({ orgOf, body }: OfOrg) => orgOf(body.orgId).settings['fluency'] ?? {}),
  'Org/setFluencySetting': adult(({ orgOf, body }: Call<{ orgId: number; bandId: number; passRate: number }>) => {
    const { settings } = orgOf(body.orgId);
    // One pass rate for each band, keyed by its id: band 7 with rate 3 adds { 7: 3 } and leaves
    // the other bands' rates as they were.
    settings['fluency'] = { ...(settings['fluency'] as Settings | undefined), [body.bandId]: body.passRate };
    return { ok: true };
  }),
  'Org/curfewSettings': adult(
    ({ world, me, orgOf, body }: Call<{ orgId: number; service: string; settings?: Settings }>) => {
      const org = orgOf(body.orgId);
      if (body.settings) {
        // Later parts win: defaults, then the stored curfew, then the changes. A first call with
        // just `active: true` gives a curfew from 07:00 to 19:00, and a later one with just
        // `endTime` keeps it active.
        org.curfew = { active: false, startTime: '07:00', endTime: '19:00', ...org.curfew, ...body.settings };
        // Stores the full curfew after the change, with time and author, for `Org/curfewHistory`.
        // A call with settings adds an entry even if they equal the old ones.
        world.table(`curfew${org.id}`).set(world.nextId(), { ts: world.seconds(), userId: me.id, ...org.curfew });
      }
      // Until settings are first saved there are no times to send, just that the curfew is off.
      return org.curfew ?? { active: false };
    },
  ),
  'Org/curfewHistory': adult(({ world, orgOf, body }: OfOrg) => [
    ...world.table(`curfew${orgOf(body.orgId).id}`).values(),
  ]),
  /** Seconds for an answer. */
  'Org/defaultAtmPassRate': () => ({ passRate: 3 }),
  'Org/switchBackAtm': adult(({ orgOf, body }: Call<{ orgId: number; activated: boolean }>) => {
    orgOf(body.orgId).atmSwitchBack = body.activated;
    return { active: body.activated };
  }),
  'Org/atmActiveStatus': ({ orgOf, body }: OfOrg) => ({ active: orgOf(body.orgId).atmSwitchBack }),
  'Org/gigConfig': ({ orgOf, body }: OfOrg) => ({ orgId: orgOf(body.orgId).id, settings: gigConfig }),

  'Org/chiefBandManagers': adult(({ world, orgOf, body }: Call<{ orgIds: number[] }>) =>
    body.orgIds.flatMap((id) =>
      world
        .usersOf(orgOf(id).id)
        .filter(({ roles }) => roles.includes(RoleId.QlvoCbm))
        .map((user) => pupilRecord(world, user)),
    ),
  ),
  'Org/billingDetails': adult(({ orgOf, body }: OfOrg) => {
    const { name, address1, address2, town, postcode, country } = orgOf(body.orgId);
    return { name, address1, address2, town, postcode, country };
  }),
  /**
   * A parent asks the school for the user names and passwords of up to three children. The request goes by mail to the
   * school's main teacher: the billing contact, else whoever manages the classes, else a teacher.
   */
  'Org/requestLoginDetails': open((call: Call<{ orgId: number } & Record<string, string>>) => {
    const { world, body } = call;
    const adults = world.usersOf(Number(body.orgId)).filter(({ role }) => role !== RoleId.Student);
    // The order of this list sets the preference, not the order of the users: a billing contact is
    // chosen even when a teacher comes first among the adults.
    const main = [RoleId.Billing, RoleId.QlvoCbm, RoleId.Teacher]
      .map((role) => adults.find(({ roles }) => roles.includes(role)))
      .find(Boolean);
    // Without an adult in one of these roles there is nobody to write to, so the call ends before
    // any mail is sent.
    if (!main) throw new Refusal(404, { error: 'userNotFound' });
    // Empty parts are dropped twice, first within a name and then whole children. Ann Lee as the
    // first child, Bo without a surname as the second and no third give "Ann Lee, Bo".
    const children = [1, 2, 3]
      .map((child) => [body[`child${child}_first_name`], body[`child${child}_surname`]].filter(Boolean).join(' '))
      .filter(Boolean);
    const text = `A parent of ${children.join(', ')} asks for them.`;
    sendMail(call, { to: main.email, subject: 'Sign-in details', text });
    return { ok: true };
  }),
  /** Without `download`, the client asks how far the file is. Here it is always ready. */
  'Org/orgcsv': adult(({ world, orgOf, body }: Call<{ orgId: number; download?: number }>) => {
    if (!body.download) return { progress: 100 };
    // The rows cover adults as well as pupils, since `usersOf` is not narrowed by role here.
    // Fields are picked by name, which keeps the rest of the user record out of the file.
    const rows = world
      .usersOf(orgOf(body.orgId).id)
      .map(({ firstName, lastName, username, yeargroup, totalCoins }) => ({
        firstName,
        lastName,
        username,
        yeargroup,
        totalCoins,
      }));
    return new FileReply(csv(rows), 'text/csv');
  }),
};
