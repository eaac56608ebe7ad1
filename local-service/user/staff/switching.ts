/*
 * Reads the details of two accounts side by side and writes corrected ones back to both. What
 * detailsOf gives out has the shape that write takes in, so the two have to change together. Both
 * accounts are found before either is written, and a failure at the second restores the first.
 */
import type { SwitchUserPair, SwitchUserRecord } from '#app/core/net/endpoints/account/switch-user-record';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { editPerson } from '#local/world/people';
import { type BandType, type User } from '#local/world/records';
import { type World } from '#local/world/world';

interface Details extends SwitchUserRecord {
  gender: User['gender'];
  dob: string;
  maths: { id: number; name: string } | null;
  pastoral: { id: number; name: string } | null;
}

/**
 * A deleted user counts as missing, so neither call can show or change one.
 */
function account(world: World, id: string | undefined): User {
  const user = world.users.get(Number(id));
  if (user && !user.deleted) return user;
  throw new Refusal(404, { error: 'userNotFound', general: `There is no user ${id}.` });
}

function detailsOf(world: World, user: User): Details {
  const classOf = (type: BandType) => {
    const band = world.classOf(user, type);
    return band ? { id: band.id, name: band.name } : null;
  };
  const { id, wondeId = '', firstName, lastName, username, yeargroup: yearGroup, gender, dob } = user;
  const classes = { maths: classOf('maths'), pastoral: classOf('pastoral') };
  return { id, wondeId, firstName, lastName, username, yearGroup, gender, dob, ...classes };
}

/** Writes another person's details into an account. Its id, its passwords and all that was played on it stay. */
function write(world: World, user: User, details: Details): void {
  const { maths, pastoral, wondeId, yearGroup } = details;
  // The form has field names of its own: yearGroup goes in as yeargroup, with null as an empty
  // text, and the classes as maths_band and pastoral_band.
  editPerson(world, user, { ...details, yeargroup: yearGroup ?? '', maths_band: maths, pastoral_band: pastoral });
  // Undoes the default in detailsOf, which shows a missing wondeId as an empty text.
  user.wondeId = wondeId || undefined;
}

/** Calls that correct the details of two people who have used each other's accounts. */
export const switching: Calls = {
  'GET user/switch/:a/:b/info': staff(({ world, params }): SwitchUserPair => ({
    user1: detailsOf(world, account(world, params['a'])),
    user2: detailsOf(world, account(world, params['b'])),
  })),
  'POST user/switch/:a/:b': staff(({ world, params, body }: Call<{ user1: Details; user2: Details }>) => {
    const [one, other] = [account(world, params['a']), account(world, params['b'])];
    const before = { ...one };
    write(world, one, body.user1);
    try {
      write(world, other, body.user2);
    } catch (failure) {
      // The old values go back into the same object, because the world's map holds that object and
      // not a copy.
      Object.assign(one, before);
      throw failure;
    }
    return { ok: true };
  }),
};
