import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

const same = (one: string, other: string | undefined) =>
  one !== '' && one.toLowerCase() === other?.trim().toLowerCase();

export function userByEmail(world: World, email: string | undefined): User | undefined {
  return [...world.users.values()].find((user) => !user.deleted && same(user.email, email));
}

export function userByName(world: World, orgId: number, username: string | undefined): User | undefined {
  return world.usersOf(orgId).find((user) => same(user.username, username));
}
