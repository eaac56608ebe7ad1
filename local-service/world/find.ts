import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

const same = (one: string, other: string | undefined) =>
  one !== '' && one.toLowerCase() === other?.trim().toLowerCase();

/** All accounts of an address. Somebody who works for several organisations has one in each. */
export function accountsOf(world: World, email: string | undefined): User[] {
  return [...world.users.values()].filter((user) => !user.deleted && same(user.email, email));
}

/**
 * The account of an address.
 * @param password tells which one, where the address has several
 */
export function userByEmail(world: World, email: string | undefined, password?: string): User | undefined {
  const accounts = accountsOf(world, email);
  return accounts.find((user) => password && user.password === password) ?? accounts.at(0);
}

export function userByName(world: World, orgId: number, username: string | undefined): User | undefined {
  return world.usersOf(orgId).find((user) => same(user.username, username));
}
