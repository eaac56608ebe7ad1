/*
 * Lets staff create, change, copy and delete tournaments, write to the schools they are meant for,
 * and look at scores and texts. Saving an event that is live leads into invite, which records each
 * school on the event itself, so later saves reach only schools that are new to it. Letters are
 * templates with codes in braces, which worded fills in for mails, previews and test mails alike.
 * Scores come from playerScores and are grouped afresh for each call.
 */
import type { ViruEmailSettings } from '#app/core/net/endpoints/tournament/viru-builder-records';
import type { ViruEmails } from '#app/core/net/endpoints/tournament/viru-records';
import { OrgKind } from '#app/core/state/codes';
import { folderFiles } from '#local/content/tournament-files';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { eventRecord } from '#local/legacy/viru';
import {
  type EventForm,
  Invitation,
  type Tournament,
  addTournament,
  draft,
  eventWithId,
  live,
  reaches,
  takesPart,
  tournaments,
} from '#local/tournaments/events';
import { playerScores, ranking } from '#local/tournaments/scores';
import { escaped, sendMail } from '#local/world/mail';
import { type World } from '#local/world/world';

type OfEvent = Call<{ viruId: number; orgId?: number | null }>;

const eventOf = ({ world, body }: Call<{ viruId: number }>) => eventWithId(world, body.viruId);

/**
 * Organisations of other kinds are left out even if the event would reach them. Both the
 * invitations and the list of statuses start from here.
 */
const schoolsOf = (world: World, event: Tournament) =>
  [...world.orgs.values()].filter(({ id, type }) => type === OrgKind.School && reaches(world, event, id));

/**
 * invite falls back on the active pair when an event has no text of its own. The codes must match
 * the keys of the words passed to worded.
 */
const emailSettings: ViruEmailSettings = {
  tmpl: {
    active: {
      title: 'You are invited to {event}',
      body: '<p>Dear {teacher},</p><p>{event} is open to {school}. Every correct answer counts.</p>',
    },
    expired: {
      title: 'Come back for {event}',
      body: '<p>Dear {teacher},</p><p>We miss {school}! Renew your subscription and take part in {event}.</p>',
    },
  },
  shortcodes: [
    { desc: 'Tournament', subDesc: 'Its name as saved', code: '{event}', eg: 'Summer Encore' },
    { desc: 'School', subDesc: 'The one that is invited', code: '{school}', eg: 'Larkhill Primary School' },
    { desc: 'Teacher', subDesc: 'The last name of who reads it', code: '{teacher}' },
  ],
};

/** A letter without its markup, which the mailbox would show as it is written. */
const withoutMarkup = (letter: string) => letter.replace(/<[^>]*>/g, ' ');

/**
 * A code without a word stays as it is, so a typing mistake such as {shcool} shows up in the text.
 * The quote function sees only what is put in, not the text around it.
 */
const worded = (text: string, words: Record<string, string>, quote = (word: string) => word) =>
  text.replace(/\{(\w+)\}/g, (code, name: string) => quote(words[name] ?? code));

/** Writes to one adult of each school for which the event is meant, but never twice. */
function invite(call: Call, event: Tournament): void {
  const emails = event['emails'] as ViruEmails | undefined;
  // The new object is stored on the event and not just held here, since it is the memory of who
  // has been written to.
  const invitations = (event.invitations ??= {});
  for (const school of schoolsOf(call.world, event)) {
    // An entry counts whatever its status, so a school that has answered isn't asked again; nor is
    // one that joined without an invitation.
    if (school.id in invitations || event.joined.includes(school.id)) continue;
    invitations[school.id] = Invitation.Pending;
    // Takes the first match in the order in which the users were added to the map.
    const reader = [...call.world.users.values()].find(({ orgId, email }) => orgId === school.id && email);
    if (!reader) continue;
    const words = { event: event.name, school: school.name, teacher: reader.lastName };
    // An empty text falls back on the standard one too, as the title does below. The markup is
    // taken out before the words are filled in, so a name that contains angle brackets isn't cut.
    const body = emails?.bodyExistingOrg || emailSettings.tmpl.active.body;
    sendMail(call, {
      to: reader.email,
      subject: worded(emails?.titleExistingOrg || emailSettings.tmpl.active.title, words),
      text: worded(withoutMarkup(body), words),
      link: `/qlvo/online/tournaments?t=${encodeURIComponent(event.slug)}`,
    });
  }
}

function rulesOf(event: Tournament): string {
  const limit = event.dailyLimitSetting ? ` Up to ${event.dailyLimitMinutes} minutes a day count.` : '';
  // A missing size, 0 and text that isn't a number all give 10.
  return `<p>Classes of at least ${Number(event['minClassSize']) || 10} pupils take part.${limit}</p>`;
}

/** Calls by which the service's staff build their events. */
export const legacyViruBuilder: Calls = {
  'Viru/customBotws': staff((call: Call) =>
    [...tournaments(call.world).values()]
      .filter(({ isCustomViru, viru_group }) => isCustomViru && !viru_group)
      .map((event) => ({ ...eventRecord(call, event, call.org), schoolFilters: event.schoolFilters })),
  ),
  'Viru/customViruEdit': staff((call: Call<{ viru: EventForm }>) => {
    const { viru } = call.body;
    // Written as a negation so that a missing or unreadable date is refused as well: it becomes
    // NaN, and every comparison with NaN is false. An event that ends the moment it starts is
    // refused too.
    if (!(Number(viru.start) < Number(viru.end))) {
      throw new Refusal(400, { error: 'invalidDates', message: 'An event must end after its start.' });
    }
    // With an id, the form is laid over the stored event, so fields that it doesn't send keep
    // their values.
    const event = viru.id
      ? Object.assign(eventWithId(call.world, viru.id), viru)
      : addTournament(call.world, call.me, viru);
    // Runs on each save while the event is live, for example after its filters were widened;
    // schools noted earlier are passed over.
    if (event.state === live) invite(call, event);
    return { id: event.id };
  }),
  'Viru/customCompetitionDelete': staff((call: OfEvent) => {
    tournaments(call.world).delete(eventOf(call).id);
    return { ok: true };
  }),
  'Viru/duplicateViru': staff((call: OfEvent) => {
    // A deep copy, so that changing nested lists or filters in one event leaves the other alone.
    const { name, slug, ...event } = structuredClone(eventOf(call));
    // Spread after the old event so that these win: the copy begins as a draft, with no schools,
    // invitations or brochure taken over.
    const fresh = { state: draft, joined: [], withdrawn: [], invitations: {}, brochureId: 0, brochureUrl: '' };
    const copy = { ...event, ...fresh, name: `${name} (copy)`, slug: `${slug}-copy` };
    return { id: addTournament(call.world, call.me, copy).id };
  }),
  'Viru/customCompetitionUsageStats': staff((call: OfEvent) => {
    // Players with a total of 0 are left out, so the counts are of schools, classes and pupils
    // that have scored.
    const scores = playerScores(call.world, eventOf(call)).filter(({ total }) => total);
    return [
      { name: 'Schools', stat: new Set(scores.map(({ orgId }) => orgId)).size },
      { name: 'Classes', stat: new Set(scores.map(({ bandId }) => bandId)).size },
      { name: 'Pupils', stat: scores.length },
      { name: 'Correct answers', stat: scores.reduce((sum, { total }) => sum + total, 0) },
    ];
  }),
  'Viru/orgsStatusesForCustomComp': staff((call: OfEvent) => {
    const event = eventOf(call);
    // Taking part goes before the stored invitation, so a school that joined shows as accepted
    // even if its entry still says pending. With neither, the status is empty text.
    const status = (id: number) => (takesPart(call.world, event, id) ? Invitation.Accepted : event.invitations?.[id]);
    const data = schoolsOf(call.world, event).map(({ id, name }) => ({ id, name, status: String(status(id) ?? '') }));
    // The real service may add its query, which the dialog then shows.
    return { data, sql: '' };
  }),
  'Viru/regionsAndCountries': staff(({ world }: Call) => {
    // Empty names are dropped. Kent, an empty name and Kent again give one row for Kent with a
    // count of 2.
    const count = (names: readonly string[]) =>
      [...new Set(names.filter(Boolean))]
        .sort()
        .map((region) => ({ region, count: names.filter((name) => name === region).length }));
    return {
      regions: count(world.schools.map(({ region }) => region)),
      countries: count(world.schools.map(({ country }) => country)),
      ukCountries: count(world.schools.map(({ ukSubCountry }) => ukSubCountry)),
    };
  }),
  'Viru/competitionRecalc': staff((call: OfEvent) => ({ id: eventOf(call).id })),
  'Viru/recalcScores': staff((call: OfEvent) => {
    const all = playerScores(call.world, eventOf(call));
    // Without an orgId every organisation is asked for, and those without a class in the ranking
    // are dropped at the end.
    const asked = [...call.world.orgs.values()].filter(({ id }) => !call.body.orgId || id === Number(call.body.orgId));
    const orgs = asked.map((org) => {
      const scores = all.filter(({ orgId }) => orgId === org.id);
      const bands = ranking(scores, ({ bandId }) => bandId).map((band) => {
        // The ranking gives a row for each class, so its players are picked out of the scores
        // again; the first of them supplies the class's name.
        const users = scores.filter(({ bandId }) => bandId === band.bandId);
        return {
          band_name: users[0]?.className,
          total: band.total,
          user_avg: band.userAvg,
          user_count: users.length,
          users: users.map(({ firstName, lastName, vorlname, total, playedToday }) => ({
            name: `${firstName} ${lastName}`,
            vorlname,
            score: total,
            secs_played_today: playedToday,
          })),
        };
      });
      return { org_id: org.id, org_name: org.name, timezone: org.timezone, bands };
    });
    return { orgs: orgs.filter(({ bands }) => bands.length) };
  }),
  'Viru/emailSettings': staff(() => emailSettings),
  'Viru/sendTestEmail': staff(
    (call: Call<{ title: string; body: string; viruId: number; previewOnly: boolean; email?: string }>) => {
      // A test is filled in with the caller's own school and last name, as no invited school is
      // involved.
      const words = { event: eventOf(call).name, school: call.org.name, teacher: call.me.lastName };
      // The caller's address is used only if the email is left out; the default doesn't replace
      // null or empty text.
      const { title, body, previewOnly, email = call.me.email } = call.body;
      if (!previewOnly)
        sendMail(call, { to: email, subject: worded(title, words), text: worded(withoutMarkup(body), words) });
      // Returned whether or not a mail was sent. The title is escaped as a whole, while the body
      // keeps its own markup and only the words put into it are escaped.
      return `<h1>${escaped(worded(title, words))}</h1>${worded(body, words, escaped)}`;
    },
  ),
  'Viru/buildGetInfoPage': staff(
    (call: OfEvent) => `<p>${escaped(eventOf(call).name)}: every correct answer counts.</p>`,
  ),
  'Viru/buildParentLetter': staff((call: OfEvent) => {
    const event = eventOf(call);
    // The name is escaped because it goes into markup, and rulesOf adds the same closing paragraph
    // as in the press release.
    return `<p>Dear parents,</p><p>Our school takes part in ${escaped(event.name)}.</p>${rulesOf(event)}`;
  }),
  'Viru/buildPressRelease': staff((call: OfEvent) => {
    const event = eventOf(call);
    return `<p>Pupils play their times tables in ${escaped(event.name)}.</p>${rulesOf(event)}`;
  }),
  'Viru/searchFiles': staff((call: Call<{ filename: string }>) =>
    folderFiles()
      .filter((name) => name.includes(call.body.filename.toLowerCase()))
      .map((name) => ({ name, url: `${call.origin}/content/data_files/${name}` })),
  ),
};
