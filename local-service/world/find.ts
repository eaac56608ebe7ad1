import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

const same = (one: string, other: string | undefined) =>
  one !== '' && one.toLowerCase() === other?.trim().toLowerCase();

/** Whoever works for several organisations has an account in each. */
export function accountsOf(world: World, email: string | undefined): User[] {
  return [...world.users.values()].filter((user) => !user.deleted && same(user.email, email));
}

/** @param password tells the accounts of one address apart */
export function userByEmail(world: World, email: string | undefined, password?: string): User | undefined {
  const accounts = accountsOf(world, email);
  return accounts.find((user) => password && user.password === password) ?? accounts.at(0);
}

export function userByName(world: World, orgId: number, username: string | undefined): User | undefined {
  return world.usersOf(orgId).find((user) => same(user.username, username));
}
