import { RoleId } from '#app/core/state/codes';
import { type Call, Refusal } from '#local/http/calls';
import { userByEmail } from '#local/world/find';
import { checkedAddress, sendLink } from '#local/world/mail';
import { addUser, editPerson, type PersonForm } from '#local/world/people';
import { type User } from '#local/world/records';
import { pupilRecord } from '#local/world/summary';
import { type World } from '#local/world/world';

/** Roles that one adult may give to another. */
const grantable: readonly RoleId[] = [RoleId.Teacher, RoleId.QlvoCbm, RoleId.Billing, RoleId.CwCbm];

export function checkedRole({ me }: Call, role: RoleId): RoleId {
  if (grantable.includes(role) || (role === RoleId.Admin && me.staff)) return role;
  throw new Refusal(403, { error: 'notAllowed' });
}

/** Finds an adult who belongs to this organisation itself, and not only to its trust. */
export function adultOf({ orgOf, userOf }: Call, orgId: number | string, id: number | string): User {
  const [org, user] = [orgOf(orgId), userOf(id)];
  if (user.orgId === org.id && user.role !== RoleId.Student && !user.deleted) return user;
  throw new Refusal(404, { error: 'userNotFound' });
}

/** The roles of all adults, one row for each. */
export function roleRows(world: World, orgId: number) {
  return world
    .usersOf(orgId)
    .filter(({ role }) => role !== RoleId.Student)
    .flatMap((user) => user.roles.map((role_id) => ({ ...pupilRecord(world, user), role_id })));
}

/**
 * Invites colleagues or parents by a link for their first sign-in. If one of them must be refused, nobody is invited.
 */
export function inviteAll(call: Call, orgId: number, forms: readonly PersonForm[]): User[] {
  const { world } = call;
  const seen = new Set<string>();
  for (const form of forms) {
    checkedRole(call, form.role ?? RoleId.Teacher);
    const email = checkedAddress(form.email).toLowerCase();
    if (seen.has(email) || userByEmail(world, email)) {
      throw new Refusal(409, { error: 'emailTaken', message: `There is an account for ${email} already.` });
    }
    seen.add(email);
  }
  return forms.map((form) => {
    const role = form.role ?? RoleId.Teacher;
    const user = editPerson(world, addUser(world, { orgId, role, needsPw: true, lastseen: 0 }), form);
    sendInvitation(call, user);
    return user;
  });
}

export const invite = (call: Call, orgId: number, form: PersonForm): User => inviteAll(call, orgId, [form])[0]!;

export function sendInvitation(call: Call, user: User): void {
  const { name } = call.world.orgs.get(user.orgId)!;
  sendLink(call, user, `Join ${name}`, 'You have been invited. The link lets you choose a password.');
}

/** Removes adults from an organisation, either all of them or none. */
export function uninvite(call: Call, orgId: number | string, ids: readonly (number | string)[]) {
  const { me } = call;
  const users = ids.map((id) => adultOf(call, orgId, id));
  if (users.includes(me)) throw new Refusal(422, { error: 'invalidData', message: 'You cannot remove yourself.' });
  for (const user of users) user.deleted = true;
  return { ok: true };
}
