/*
 * Lets adults list, invite, edit and remove the adults of an organisation and give them roles. The
 * same work is offered under two sets of names, one with the organisation in the path and one with
 * it in the body. Both go through saved, invited and remove, so a change to one of these affects
 * the two sets alike.
 */
import { ProductId, type RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { adultOf, checkedRole, invite, inviteAll, roleRows, sendInvitation, uninvite } from '#local/world/adults';
import { sendMail } from '#local/world/mail';
import { editPerson, type PersonForm } from '#local/world/people';
import { pupilRecord } from '#local/world/summary';

/**
 * For calls that carry the organisation's id in the body, next to whatever T adds.
 */
type OfOrg<T = object> = Call<{ orgId: number } & T>;

/**
 * Also decides which services can be announced, since informAboutService refuses an id that has no
 * name here.
 */
const productNames: Readonly<Record<number, string>> = { [ProductId.Qlvo]: 'Quilvo', [ProductId.Cogwick]: 'Cogwick' };

/**
 * The id may be text from a path, so orgOf resolves it first and invite gets the organisation's
 * own number.
 */
const invited = (call: Call, orgId: number | string, form: PersonForm) =>
  pupilRecord(call.world, invite(call, call.orgOf(orgId).id, form));

/** Saves an adult's details. Somebody without an id is new, and is invited. */
const saved = (call: Call, orgId: number | string, form: PersonForm) =>
  form.id ? pupilRecord(call.world, editPerson(call.world, call.userOf(form.id), form)) : invited(call, orgId, form);

/**
 * All ids are checked before anybody is marked as deleted, so one wrong id leaves everybody in
 * place.
 */
const remove = adult((call: OfOrg<{ userIds: number[] }>) => uninvite(call, call.body.orgId, call.body.userIds));

export const teachers: Calls = {
  'GET org/:orgId/teachers': adult(({ world, orgOf, params }) => roleRows(world, orgOf(params['orgId']).id)),
  'POST school/:orgId/teacher': adult((call: Call<PersonForm>) => saved(call, call.params['orgId'], call.body)),
  'POST school/:orgId/teacher/invite': adult((call: Call<{ user: PersonForm }>) =>
    invited(call, call.params['orgId'], call.body.user),
  ),
  'POST school/:orgId/teacher/uninvite': remove,
  'POST org/:orgId/informAboutService': adult((call: Call<{ teacherIds: number[]; serviceId: number }>) => {
    const org = call.orgOf(call.params['orgId']);
    const product = productNames[call.body.serviceId];
    if (!product) throw new Refusal(422, { error: 'invalidData', message: 'There is no such service.' });
    // The map finishes before the first mail is sent. If one id is not an adult of this
    // organisation, adultOf throws and nobody gets a mail.
    for (const { email } of call.body.teacherIds.map((id) => adultOf(call, org.id, id))) {
      sendMail(call, { to: email, subject: `${org.name} uses ${product}`, text: 'Your present sign-in opens it.' });
    }
    return { ok: true };
  }),

  'Teacher/listFromOrg': adult(({ world, orgOf, body }: OfOrg) => roleRows(world, orgOf(body.orgId).id)),
  'Teacher/edit': adult((call: OfOrg<{ user: PersonForm }>) => saved(call, call.body.orgId, call.body.user)),
  'Teacher/invite': adult((call: OfOrg<{ user: PersonForm }>) => invited(call, call.body.orgId, call.body.user)),
  'Teacher/bulkInvite': adult((call: OfOrg<{ users: PersonForm[] }>) =>
    inviteAll(call, call.orgOf(call.body.orgId).id, call.body.users).map((user) => pupilRecord(call.world, user)),
  ),
  'Teacher/reinvite': adult((call: OfOrg<{ userIds: number[] }>) => {
    // Here too all ids are resolved before the first invitation goes out.
    for (const user of call.body.userIds.map((id) => adultOf(call, call.body.orgId, id))) sendInvitation(call, user);
    return { ok: true };
  }),
  'Teacher/setRole': adult((call: OfOrg<{ userId: number; roleId: RoleId }>) => {
    // This is the user's own list, so the push below changes the account. A role is added to those
    // already held and never twice, as roleRows gives one row for each entry.
    const { roles } = adultOf(call, call.body.orgId, call.body.userId);
    const role = checkedRole(call, call.body.roleId);
    if (!roles.includes(role)) roles.push(role);
    return { ok: true };
  }),
  'Teacher/uninvite': remove,
};
