/*
 * Serves the tournament calls by looking up events and school groups in the world and changing the
 * found objects in place, so no handler has a separate saving step. Leaderboard handlers all take
 * the same path: player scores are computed for one event, then ranked or counted, and long lists
 * are cut last. Events and groups hang together through a group id, so deleting a group or
 * revoking an invitation also reaches into the events. Changes that concern other schools are
 * mailed to them, and deletions send their mails before anything is removed.
 */
import type { SchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';
import { OrgKind } from '#app/core/state/codes';
import { type Call, type Calls, FileReply, Refusal, adult, open } from '#local/http/calls';
import { pdf } from '#local/http/documents';
import { topThree } from '#local/tournaments/top-three';
import { sendMail } from '#local/world/mail';
import { type Org } from '#local/world/records';
import type { World } from '#local/world/world';
import {
  type EventForm,
  Invitation,
  type SchoolGroup,
  type Tournament,
  addTournament,
  eventWithId,
  eventWithSlug,
  groupIdOf,
  live,
  reaches,
  schoolGroups,
  takesPart,
  tournaments,
} from '#local/tournaments/events';
import { seenBy } from '#local/tournaments/pupil-names';
import { filtersFor, isKept, schoolOf } from '#local/tournaments/schools';
import { type RankBy, type Score, placed, playerScores, ranking } from '#local/tournaments/scores';

/**
 * These types describe the request body but check nothing at run time. That is why several
 * handlers put ids through `Number` before they compare them or use them as map keys.
 */
type OfOrg = Call<{ orgId: number }>;
type OfEvent = Call<{ viruId: number; orgId: number; userId: number }>;
type OfGroup = Call<{ groupId: number; orgId: number }>;

const eventOf = ({ world, body }: Call<{ viruId: number }>) => eventWithId(world, body.viruId);

/** The event of a call, which the signed-in school or the service's staff may change. */
function ownEvent(call: Call<{ viruId: number }>): Tournament {
  const event = eventOf(call);
  // The owner is compared with the signed-in school, not with an `orgId` from the body, so naming
  // another school in the request gives no right to its events.
  if (event.ownerOrgId !== call.org.id && !call.me.staff) throw new Refusal(403, { error: 'notAllowed' });
  return event;
}

function groupWith(world: World, id: number): SchoolGroup {
  // A map finds the text "12" under no numeric key, hence the conversion. A missing id becomes
  // `NaN`, finds nothing either and ends in the same 404.
  const group = schoolGroups(world).get(Number(id));
  if (!group) throw new Refusal(404, { error: 'groupNotFound' });
  return group;
}

const groupOf = ({ world, body }: OfGroup): SchoolGroup => groupWith(world, body.groupId);

/**
 * Writes to the main teacher of each of these schools, but not to the sender's own. Schools without an account here get
 * nothing.
 */
function tell(call: Call, orgIds: Iterable<number>, subject: string, text: string): void {
  for (const orgId of orgIds) {
    // The result is `false` for the sender's own school and `undefined` where no user has an
    // email, and both skip the mail. Otherwise the first user with an email is taken, so the order
    // of `usersOf` decides who is written to.
    const teacher = orgId !== call.org.id && call.world.usersOf(orgId).find(({ email }) => email);
    const link = '/school/teacher/qlvo/online/tournaments?t=rad-ad-ida-vezaz';
    if (teacher) sendMail(call, { to: teacher.email, subject, text, link });
  }
}

function announce(call: Call, event: Tournament, done: string): Tournament {
  // Who takes part is worked out at this moment, from the event as it is now. Callers that change
  // an event therefore get the recipients that fit the changed event.
  const schools = [...call.world.orgs.keys()].filter((id) => takesPart(call.world, event, id));
  tell(call, schools, event.name, `${call.org.name} has ${done} the competition ${event.name}.`);
  return event;
}

/**
 * Builds one handler for each answer, with the status fixed in advance. A school can only answer
 * if it is already a key in `invited`; this call never adds one, so no school can let itself into
 * a group.
 */
const answerInvitation = (status: Invitation) =>
  adult((call: OfGroup) => {
    const { invited } = groupOf(call);
    const { id } = call.orgOf(call.body.orgId);
    if (!invited.has(id)) throw new Refusal(404, { error: 'notInvited' });
    invited.set(id, status);
    return { ok: true };
  });

/** What anybody may read of an event. Only a school gets its filters too. */
function publicRecord({ world, origin }: Call, event: Tournament, org?: Org) {
  // The underscored fields are taken out so that they do not reach the reader. Everything left in
  // `record` is sent, so a new field on an event becomes public unless it is listed here too.
  const {
    joined: _joined,
    withdrawn: _withdrawn,
    rivalry: _rivalry,
    invitations: _invitations,
    posters = [],
    brochureUrl = '',
    ...record
  } = event;
  // As a reviver for `JSON.parse` this is called for nested values as well, so paths inside
  // `posters` are found at any depth. A text such as "/a.pdf" gets the origin in front, while one
  // that starts with "https:" stays as it is.
  const absolute = (_: string, value: unknown) =>
    typeof value === 'string' && value.startsWith('/') ? origin + value : value;
  // Later entries win over the spread record, so `viru_group` is the value from `groupIdOf` even
  // if the event carries its own.
  return {
    ...record,
    ...(JSON.parse(JSON.stringify({ posters, brochureUrl }), absolute) as object),
    viru_group: groupIdOf(world, event),
    schoolFilters: org ? filtersFor(event.schoolFilters, schoolOf(world, org.id)) : [],
    regionName: org?.region,
  };
}

/** The organisation of the user, where there is one; the call is also open to visitors. */
function visitorsOrg(call: Call): Org | undefined {
  // Reading `call.org` can throw, so it must happen inside the `try`. An error here means a
  // visitor without a school and must not end the call.
  try {
    return call.org;
  } catch {
    return undefined;
  }
}

/** An event as a school's client reads it. */
export function eventRecord(call: Call, event: Tournament, org: Org) {
  // An owner who is no longer in the world leaves the owner fields undefined instead of making the
  // call fail.
  const owner = call.world.users.get(event.ownerUserId);
  return {
    ...publicRecord(call, event, org),
    files: { parentLetter: event['parentLetter'] ?? '', pressRelease: event['pressRelease'] ?? '' },
    accepted: takesPart(call.world, event, org.id),
    group_name: schoolGroups(call.world).get(event.viru_group ?? 0)?.name,
    ownerOrgName: call.world.orgs.get(event.ownerOrgId)?.name,
    ownerUserSalutation: owner?.salutation,
    ownerUserFirstname: owner?.firstName,
    ownerUserLastname: owner?.lastName,
    ownerUserAvatar: owner?.avatar,
    ownerUserEmail: owner?.email,
  };
}

/**
 * Lists a school's events, each with the ranking of all classes that take part. The id of a national event is sent as a
 * text.
 */
const results = (wanted: (event: Tournament, now: number) => boolean) => (call: Call) => {
  // The time is read once, so that all events are judged against the same second.
  const now = call.world.seconds();
  const mine = [...tournaments(call.world).values()].filter(
    (event) => event.state === live && wanted(event, now) && takesPart(call.world, event, call.org.id),
  );
  return mine.map((event) => {
    const scores = playerScores(call.world, event);
    // Places are given before the user is looked up, because the position has to count all
    // players. A user without a score is not found, and `userResult` is then null.
    const own = placed(scores, ({ total }) => total).find(({ userId }) => userId === call.me.id);
    const classes = ranking(scores, ({ bandId }) => bandId);
    // With a daily limit, only the time played today is of interest.
    const userResult = own && { ...own, timePlayed: event.dailyLimitSetting ? own.playedToday : own.timePlayed };
    const id = event.isCustomViru ? event.id : String(event.id);
    return { ...eventRecord(call, event, call.org), id, results: classes, userResult: userResult ?? null };
  });
};

/**
 * The comparison is strict, and `Viru/competitionOldResults2` uses `end <= now`, so an event is in
 * exactly one of the two lists. With an end of 1000 it is open at 999 and over at 1000.
 */
const openTournaments = results(({ end }, now) => end > now);
/** Events that the play hub shows, which are open or have been over for less than three days. */
export const recentTournaments = results(({ end }, now) => end > now - 3 * 86_400);

/**
 * State and school are not looked at here; the caller has to filter by both.
 */
const customEvents = ({ world }: Call) => [...tournaments(world).values()].filter(({ isCustomViru }) => isCustomViru);

/**
 * Anything but 'total', a missing type included, ranks by the average per user.
 */
const rank = (type: string): RankBy => (type === 'total' ? 'total' : 'userAvg');
const most = 100;
/**
 * Rows must arrive already ranked, since the cut keeps the first ones. Of 250 rows 100 remain, and
 * of 40 all 40.
 */
const shown = <T>(rows: readonly T[], noLimit: boolean): readonly T[] => (noLimit ? rows : rows.slice(0, most));

/**
 * The meaning of `type` depends on the call: it picks the ranking value for schools and classes,
 * the circle of pupils for `pupilResults`, and the thing to count for `participantsCount`.
 */
type Leaderboard = Call<{ viruId: number; orgId: number; type: string; noLimit: boolean; filters?: SchoolFilter[] }>;

function filteredScores(call: Leaderboard): Score[] {
  const { orgId, filters = [] } = call.body;
  const scores = playerScores(call.world, eventOf(call));
  if (!filters.length) return scores;
  // Filters are judged in relation to the school named in the body, so the same filters can keep
  // different scores for different schools.
  const own = schoolOf(call.world, Number(orgId));
  return scores.filter(({ school }) => isKept(school, own, filters));
}

const document = (title: string) =>
  adult((call: Call<{ viruId?: number }>) => {
    // A missing id and an id that no event has both give `undefined`, and the document is then
    // made with its title alone instead of being refused.
    const event = call.body.viruId ? tournaments(call.world).get(Number(call.body.viruId)) : undefined;
    return new FileReply(pdf(title, event ? [event.name] : []), 'application/pdf');
  });

/** Calls about tournaments between schools. */
export const legacyViru: Calls = {
  'Viru/competitionResults2': openTournaments,
  'Viru/competitionOldResults2': results(({ end }, now) => end <= now),
  'Viru/schoolResults': (call: Leaderboard) =>
    shown(
      ranking(filteredScores(call), ({ orgId }) => orgId, rank(call.body.type)),
      call.body.noLimit,
    ),
  'Viru/bandResults': (call: Leaderboard) =>
    shown(
      ranking(playerScores(call.world, eventOf(call)), ({ bandId }) => bandId, rank(call.body.type)),
      call.body.noLimit,
    ),
  'Viru/pupilResults': (call: Leaderboard) => {
    // Places are given over all players before the list is narrowed to one school, so a pupil who
    // is 37th in the tournament is still shown as 37th among schoolmates. The limit comes after
    // the narrowing and so counts only the rows that remain.
    const rows = placed(playerScores(call.world, eventOf(call)), ({ total }) => total);
    return shown(
      rows.filter(({ orgId }) => call.body.type === 'all' || orgId === call.org.id),
      call.body.noLimit,
    ).map(seenBy(call));
  },
  'Viru/participantsCount': (call: Leaderboard) => {
    const scores = filteredScores(call);
    // Picks the id whose distinct values are counted. Three pupils of one school, two in class 7
    // and one in class 8, count as 1 for 'school', 2 for 'class' and 3 for any other type.
    const key = ({ school: 'orgId', class: 'bandId' } as const)[call.body.type] ?? 'userId';
    return new Set(scores.map((score) => score[key])).size;
  },

  'Viru/competitionList': adult((call: Call<{ orgId: number; fullList?: boolean }>) => {
    const org = call.orgOf(call.body.orgId);
    // Without `fullList` only events that carry a group id are listed. A school also sees the
    // events it owns when it does not take part itself.
    return [...tournaments(call.world).values()]
      .filter((event) => event.state === live && (call.body.fullList || event.viru_group))
      .filter((event) => event.ownerOrgId === org.id || takesPart(call.world, event, org.id))
      .map((event) => eventRecord(call, event, org));
  }),
  'Viru/competitionEdit': adult((call: Call<{ viru: EventForm & { group?: number } }>) => {
    // The group is split off because it is needed only when an event is made; an edit ignores it
    // and leaves the event in its group.
    const { group, ...form } = call.body.viru;
    if (!form.id) {
      // A missing group id ends in the 404 of `groupWith`, so no event can be made here without an
      // existing group.
      const { invited, ownerOrgId } = groupOf({ ...call, body: { groupId: group } } as OfGroup);
      if (ownerOrgId !== call.org.id && !invited.has(call.org.id)) throw new Refusal(403, { error: 'notAllowed' });
      // The fixed values stand after the form and win over it, so a form cannot choose the state,
      // the group or the custom flag of a new event.
      const made = addTournament(call.world, call.me, { ...form, viru_group: group, state: live, isCustomViru: false });
      return announce(call, made, 'set up');
    }
    const event = ownEvent({ ...call, body: { viruId: form.id } } as Call<{ viruId: number }>);
    // This has to be worked out before `Object.assign`, after which form and event would agree and
    // no school would hear of new times. Other edits send no mail.
    const moved = form.start !== event.start || form.end !== event.end;
    Object.assign(event, form);
    return moved ? announce(call, event, 'changed the times of') : event;
  }),
  'Viru/competitionDelete': adult((call: OfEvent) => {
    // The argument is evaluated first: `ownEvent` may refuse, then the schools are told, and only
    // then is the event removed.
    tournaments(call.world).delete(announce(call, ownEvent(call), 'deleted').id);
    return { ok: true };
  }),
  'Viru/vorlOut': adult((call: OfOrg) => {
    const event = [...tournaments(call.world).values()].find(({ slug }) => slug === 'vorl-out');
    return event ? eventRecord(call, event, call.orgOf(call.body.orgId)) : { accepted: false };
  }),
  'Viru/orgDetail': adult((call: OfOrg) => {
    const { id } = call.orgOf(call.body.orgId);
    // Takes the first group in map order that lists the school, whatever the status of its
    // invitation. Without one the group id sent is 0.
    const group = [...schoolGroups(call.world).values()].find(({ invited }) => invited.has(id));
    return { id, orgId: id, group: group?.id ?? 0, enabled: 1 };
  }),

  'Viru/bandEnrollments': adult((call: OfEvent) => {
    const event = eventOf(call);
    // Classes take part unless their id is in `withdrawn`, so a new class needs no entry to be
    // enrolled.
    return call.world
      .bandsOf(call.orgOf(call.body.orgId).id)
      .filter(({ type }) => type === 'maths')
      .map(({ id, name }) => ({ id, name, enabled: event.withdrawn.includes(id) ? '0' : '1' }));
  }),
  'Viru/setBandEnrollment': adult((call: Call<{ viruId: number; bandId: number; enabled: boolean }>) => {
    const event = eventOf(call);
    const { id } = call.bandOf(call.body.bandId);
    // Removing the id before it may be added again keeps it in the list at most once, however
    // often the call is repeated.
    event.withdrawn = event.withdrawn.filter((band) => band !== id);
    if (!call.body.enabled) event.withdrawn.push(id);
    return { ok: true };
  }),
  'Viru/setAllEnrollments': adult((call: Call<{ viruId: number; orgId: number; enrolled: boolean }>) => {
    const event = eventOf(call);
    const own = call.world.bandsOf(call.orgOf(call.body.orgId).id).map(({ id }) => id);
    // Only the school's own classes are replaced. With [4, 9] withdrawn and own classes 9 and 10,
    // withdrawing all gives [4, 9, 10], and enrolling all gives [4].
    event.withdrawn = event.withdrawn.filter((id) => !own.includes(id));
    if (!call.body.enrolled) event.withdrawn.push(...own);
    return { ok: true };
  }),
  'Viru/setOrgEnrollement': adult((call: Call<{ viruId: number; orgId: number; enabled: boolean }>) => {
    const event = eventOf(call);
    const { id } = call.orgOf(call.body.orgId);
    // `joined` works the other way round from `withdrawn`: a school is in it only after it has
    // been added.
    event.joined = event.joined.filter((school) => school !== id);
    if (call.body.enabled) event.joined.push(id);
    return { ok: true };
  }),
  'Viru/competitionBands': adult((call: OfOrg) =>
    call.world
      .bandsOf(call.orgOf(call.body.orgId).id)
      .filter(({ type }) => type === 'maths')
      .map(({ id, name }) => ({ id, name, enabled: '1' })),
  ),
  'Viru/customCompetitionJoin': adult((call: OfEvent) => {
    const event = eventOf(call);
    if (event.end <= call.world.seconds()) {
      throw new Refusal(403, { error: 'eventOver', message: 'This tournament is over.' });
    }
    // The set makes joining twice harmless: [5, 8] joined again by school 8 stays [5, 8].
    event.joined = [...new Set([...event.joined, call.orgOf(call.body.orgId).id])];
    return { ok: true };
  }),

  'Viru/groupList': adult((call: OfOrg) => {
    const { id } = call.orgOf(call.body.orgId);
    const groups = [...schoolGroups(call.world).values()].filter(
      ({ ownerOrgId, invited }) => ownerOrgId === id || invited.has(id),
    );
    // Invitations are sent as flat rows in `orgGroups` and taken out of the group records, because
    // JSON would turn a `Map` into an empty object.
    return {
      groups: groups.map(({ invited: _invited, ...group }) => {
        const owner = call.world.users.get(group.ownerUserId);
        return {
          ...group,
          ownerUserSalutation: owner?.salutation,
          ownerUserFirstname: owner?.firstName,
          ownerUserLastname: owner?.lastName,
          ownerUserEmail: owner?.email,
        };
      }),
      orgGroups: groups.flatMap((group) =>
        [...group.invited].map(([orgId, status]) => {
          const { name, lat, lng } = schoolOf(call.world, orgId);
          // A school with an unknown position, and any trust, is sent without coordinates, since
          // spreading `false` adds no fields.
          const isPlaced = !Number.isNaN(lat) && call.world.orgs.get(orgId)?.type !== OrgKind.Trust;
          return { group: group.id, id: orgId, name, status, ...(isPlaced && { lat: `${lat}`, lng: `${lng}` }) };
        }),
      ),
    };
  }),
  'Viru/groupEdit': adult(
    (call: Call<{ orgId: number; viruGroup: { id?: number; name?: string | null; orgIds?: number[] } }>) => {
      const { id, name, orgIds = [] } = call.body.viruGroup;
      const own = call.orgOf(call.body.orgId).id;
      // An id that matches no group is refused with 404; only a call without an id makes a new
      // group.
      const group = id ? groupWith(call.world, id) : undefined;
      if (group && group.ownerOrgId !== own) throw new Refusal(403, { error: 'notAllowed' });
      const edited: SchoolGroup = group ?? {
        id: call.world.nextId(),
        name: '',
        ownerOrgId: own,
        ownerUserId: call.me.id,
        invited: new Map([[own, Invitation.Accepted]]),
      };
      if (name != null) edited.name = name;
      // Schools already listed keep their status, so an accepted one does not fall back to
      // pending, and a school left out of `orgIds` is not removed. With 1 and 2 listed and [2, 3]
      // sent, only 3 is added and written to.
      const added = orgIds.filter((orgId) => !edited.invited.has(orgId));
      for (const orgId of added) edited.invited.set(orgId, Invitation.Pending);
      tell(call, added, `Invitation to ${edited.name}`, `${call.org.name} invites your school to this group.`);
      schoolGroups(call.world).set(edited.id, edited);
      return { id: edited.id };
    },
  ),
  'Viru/groupMapEdit': adult((call: OfGroup) => ({ id: groupOf(call).id })),
  'Viru/groupDelete': adult((call: OfGroup) => {
    const group = groupOf(call);
    if (group.ownerOrgId !== call.org.id) throw new Refusal(403, { error: 'notAllowed' });
    // The recipients come from the group's own list, and `tell` leaves out the school that deletes
    // it.
    tell(call, group.invited.keys(), group.name, `${call.org.name} has deleted this group.`);
    // The events of the group go with it, as they would otherwise point to a group that no longer
    // exists. Deleting the current entry while walking through a `Map` is allowed.
    for (const { id, viru_group } of tournaments(call.world).values()) {
      if (viru_group === group.id) tournaments(call.world).delete(id);
    }
    schoolGroups(call.world).delete(group.id);
    return { ok: true };
  }),
  'Viru/groupRemoveOrg': adult((call: OfGroup) => {
    const group = groupOf(call);
    const orgId = Number(call.body.orgId);
    // The owner may remove any school, and any other school only itself.
    if (![group.ownerOrgId, orgId].includes(call.org.id)) throw new Refusal(403, { error: 'notAllowed' });
    // `delete` returns false for a school that was not listed, which sends no mail but still
    // succeeds. If the owner removes a school, `tell` drops the mail, because sender and recipient
    // are the same.
    if (group.invited.delete(orgId)) tell(call, [group.ownerOrgId], group.name, `${call.org.name} has left the group.`);
    return { ok: true };
  }),
  'Viru/groupAcceptInvitation': answerInvitation(Invitation.Accepted),
  'Viru/groupDeclineInvitation': answerInvitation(Invitation.Rejected),
  'Viru/groupRevokeInvitation': adult((call: OfGroup) => {
    const { id } = call.orgOf(call.body.orgId);
    const groupId = Number(call.body.groupId);
    // The id may be that of a tournament instead of a school group. In that case `groupOf`, which
    // would refuse an id that no group has, must not be asked.
    if (!tournaments(call.world).has(groupId)) groupOf(call).invited.set(id, Invitation.Revoked);
    for (const event of tournaments(call.world).values()) {
      if (groupIdOf(call.world, event) !== groupId) continue;
      // Revoking also undoes a school's own joining, in each event that belongs to the id.
      // `invitations` is optional and is only written where the event has it.
      event.joined = event.joined.filter((school) => school !== id);
      if (event.invitations) event.invitations[id] = Invitation.Revoked;
    }
    return { ok: true };
  }),
  'Viru/createDefaultTrustGroup': adult((call: OfOrg) => {
    const { world, me } = call;
    const org = call.orgOf(call.body.orgId);
    // This is a function because it is needed twice: the second call must also see a group that
    // has just been made.
    const own = () => [...schoolGroups(world).values()].filter(({ ownerOrgId }) => ownerOrgId === org.id);
    // The trust's name is the mark by which its default group is recognised, so repeating the call
    // adds no second one while the names agree.
    if (org.type === OrgKind.Trust && !own().some(({ name }) => name === org.name)) {
      const schools = [...world.orgs.values()].filter(({ trustId }) => trustId === org.id);
      // The trust and its schools are accepted from the start, without an invitation or a mail.
      const invited = new Map([org, ...schools].map(({ id }) => [id, Invitation.Accepted]));
      const id = world.nextId();
      schoolGroups(world).set(id, { id, name: org.name, ownerOrgId: org.id, ownerUserId: me.id, invited });
    }
    return own().map(({ invited: _invited, ...group }) => group);
  }),

  'Viru/customCompetitions': adult((call: OfOrg) =>
    customEvents(call)
      .filter((event) => event.state === live && reaches(call.world, event, call.org.id))
      .map((event) => eventRecord(call, event, call.org)),
  ),
  'Viru/loadViruBySlug': open((call: Call<{ slug: string }>) => [
    publicRecord(call, eventWithSlug(call.world, call.body.slug), visitorsOrg(call)),
  ]),

  'Viru/schoolPressResults': adult((call: OfEvent) => {
    // Players with a total of 0 are dropped before the ranking, so a school where nobody has
    // scored does not raise `schoolCount`. Such a school gets position 0 and total 0 itself.
    const scores = playerScores(call.world, eventOf(call)).filter(({ total }) => total);
    const schools = ranking(scores, ({ orgId }) => orgId);
    const own = schools.find(({ orgId }) => orgId === Number(call.body.orgId));
    const pupils = scores.filter(({ orgId }) => orgId === Number(call.body.orgId));
    return {
      schoolPos: own?.position ?? 0,
      schoolCount: schools.length,
      total: own?.total ?? 0,
      pupils: pupils.length,
    };
  }),
  'Viru/certificateSettings': adult((call: OfEvent) => {
    const has = (leaderboardType: 'pupil' | 'class' | 'school') =>
      topThree(call.world, eventOf(call), call.orgOf(call.body.orgId), { leaderboardType, grouping: 'competition' })
        .length > 0;
    return { top3: { pupil: has('pupil'), class: has('class'), school: has('school') } };
  }),
  'Viru/downloadCertificates': document('Certificates'),
  'Viru/downloadCompetitionPoster': document('Rad ad ida Vezaz'),
  'Viru/downloadVorlOutPoster': document('Vorl Out'),
};
