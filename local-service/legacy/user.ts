/*
 * Handles the calls about a single person: reading and saving the record, settings, access to the
 * account, and printed or exported pieces. Handlers find people through userOf and change the
 * found object in place, or pass it to the helpers for people and mail. Answers that show a pupil
 * go through pupilRecord, so they share one shape, while certificates, avatars and heatmaps leave
 * as a FileReply.
 */
import { type Call, type Calls, FileReply, adult } from '#local/http/calls';
import { pdf } from '#local/http/documents';
import { paint } from '#local/http/painter';
import { invite } from '#local/world/adults';
import { heatmapDrawing } from '#local/play/heatmaps';
import { sendLink } from '#local/world/mail';
import { editPerson, newPupil, moveToBand, type PersonForm } from '#local/world/people';
import { lastStudioGames, studioSpeed } from '#local/play/games';
import { type User } from '#local/world/records';
import { pupilRecord } from '#local/world/summary';

type OfUser = Call<{ userId: number }>;
type OfForm = Call<{ user: PersonForm; orgId: number }>;

/**
 * The id decides: with one, that person is edited and orgId plays no part; without one, or with 0,
 * a new pupil is made in that organisation. Two calls below share this function.
 */
const save = adult(({ world, userOf, orgOf, body: { user, orgId } }: OfForm) =>
  pupilRecord(world, user.id ? editPerson(world, userOf(user.id), user) : newPupil(world, orgOf(orgId).id, user)),
);

/**
 * Gives the lines of text for the document. Without a speed the second line avoids a number, so it
 * never reads undefined seconds.
 */
const certificate = (user: User) => {
  const speed = studioSpeed(lastStudioGames(user));
  return [
    `for ${user.firstName} ${user.lastName}`,
    speed ? `${speed} seconds for a question` : 'who has begun to play',
  ];
};

/** What is exported about each person. */
const exportRow = (call: Call, user: User) => {
  // The classes come from pupilRecord because it gives them with their names; a pupil without one
  // gets empty text in that column.
  const { maths_band, pastoral_band } = pupilRecord(call.world, user);
  return {
    first_name: user.firstName,
    last_name: user.lastName,
    username: user.username,
    password: user.password,
    maths_class: maths_band?.name ?? '',
    pastoral_class: pastoral_band?.name ?? '',
    yeargroup: user.yeargroup,
    unique_id: '',
    gender: user.gender,
    dob: user.dob,
    vorlspeed: studioSpeed(lastStudioGames(user)) ?? 'none',
    vorlstatus: '',
    vorlname: user.vorlname,
    id: user.id,
    lastseen: user.lastseen,
    pin: user.pin,
  };
};

export const legacyUser: Calls = {
  'User/studentDetail': adult(({ world, userOf, body }: OfUser) => pupilRecord(world, userOf(body.userId))),
  'User/editStudent': save,
  'User/updateUser': save,
  'User/inviteParent': adult((call: OfForm) =>
    pupilRecord(call.world, invite(call, call.orgOf(call.body.orgId).id, call.body.user)),
  ),
  'User/formData': () => ({ genders: ['m', 'f', 'n'] }),
  'User/props': ({ userOf, body }: OfUser) => userOf(body.userId).items.map(({ id }) => id),
  'User/setTables': ({ userOf, body }: Call<{ userId: number; tables: number[] }>) => {
    // Replaces the whole list, so a table that isn't sent is no longer active. Number turns ids
    // sent as text into numbers.
    userOf(body.userId).activeTables = body.tables.map(Number);
    return { ok: true };
  },
  'User/editSetting': ({ userOf, body }: Call<{ userId: number; setting: Record<string, unknown> }>) => {
    // Merges at the top level only: settings that aren't sent stay, but a nested one such as
    // emails is replaced as a whole.
    Object.assign(userOf(body.userId).settings, body.setting);
    return { ok: true };
  },
  'User/passwordReset': adult((call: OfUser) => {
    const user = call.userOf(call.body.userId);
    // Someone without an email address gets no link, yet the answer is the same, so the caller
    // can't tell the two cases apart.
    if (user.email) sendLink(call, user, 'Choose a new password', 'Your school has reset your password.');
    return { ok: true };
  }),
  'User/authInfo': adult(({ world, userOf, body }: OfUser) => {
    const user = userOf(body.userId);
    // The lock is measured against world.now(), not against world.seconds() as the times of games
    // are.
    return { lastseen: user.lastseen, locked: user.lockedUntil > world.now() };
  }),
  'User/deleteAccount': ({ userOf, body }: OfUser) => {
    // Only a mark: the record stays, and Users/restoreDeletedUsers can take the mark off again.
    userOf(body.userId).deleted = true;
    return { ok: true };
  },
  'User/changeBand': adult(({ world, userOf, bandOf, body }: Call<{ bandId: number; studentIds: number[] }>) => {
    // The ids are turned into users before moveToBand is called, so if a lookup throws, nobody has
    // been moved.
    moveToBand(world, body.studentIds.map(userOf), bandOf(body.bandId));
    return { ok: true };
  }),
  'User/recalcBaselineScore': adult(({ userOf, body }: OfUser) => ({ id: userOf(body.userId).id })),
  'User/emailSubscriptions': ({ userOf, body }: OfUser) => userOf(body.userId).settings['emails'] ?? {},
  'User/usersDataCsv2': adult((call: Call<{ userIds: number[] }>) =>
    call.body.userIds.map((id) => exportRow(call, call.userOf(id))),
  ),
  'User/bestStatusCert': ({ userOf, body }: OfUser) =>
    new FileReply(pdf('Certificate', certificate(userOf(body.userId))), 'application/pdf'),
  'User/printHeatmap': async ({ userOf, body }: OfUser) =>
    new FileReply(await paint(heatmapDrawing(userOf(body.userId)), 880), 'image/png'),
  'User/userAvatars': adult(({ userOf, body }: Call<{ userIds: number[] }>) => {
    // One name for each id, in the order asked for; an id sent twice is printed twice.
    const names = body.userIds.map((id) => userOf(id).vorlname);
    return new FileReply(pdf('Avatars', names), 'application/pdf');
  }),
};
