/*
 * Keeps games that one player sends to another and turns them into records for the client.
 * challenge counts the sender's answers and stores an open entry; answerChallenge later fills in
 * the other side of that entry and closes it. challengeRecord and managedChallenge look up the
 * players on each call and put their details beside the stored scores, and isAskedFor picks
 * entries for the staff's list by the same status that both of them show.
 */
import { RoleId } from '#app/core/state/codes';
import { type BandType, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/**
 * Both counts are absent until that player has answered, which is not the same as a score of 0.
 */
interface Side {
  readonly userId: number;
  score?: number;
  wrong?: number;
}

/** One player's game that another answers later. */
export interface Challenge {
  readonly id: number;
  readonly orgId: number;
  /** Unix seconds. */
  readonly created: number;
  readonly challenger: Side;
  readonly challengee: Side;
  completed: boolean;
}

export const challengesOf = (world: World) => world.table<Challenge>('vorlslams');

/** Counts answers, which are sent as whole seconds into the game, a hyphen, and "y" or "n". */
const tally = (data: readonly string[]) => {
  // Whatever doesn't end in "-y" counts as wrong: "3-y", "7-n" and "9-y" give a score of 2 and 1
  // wrong, and an empty list gives 0 and 0.
  const score = data.filter((answer) => answer.endsWith('-y')).length;
  return { score, wrong: data.length - score };
};

export function challenge(
  world: World,
  from: User,
  to: User,
  data: readonly string[],
  created = world.seconds(),
): Challenge {
  const entry: Challenge = {
    id: world.nextId(),
    orgId: from.orgId,
    created,
    challenger: { userId: from.id, ...tally(data) },
    challengee: { userId: to.id },
    completed: false,
  };
  challengesOf(world).set(entry.id, entry);
  return entry;
}

/**
 * Only the first answer counts; later ones are dropped without an error. The entry is changed in
 * place, so the caller must pass the stored object and not a copy.
 */
export function answerChallenge(entry: Challenge, data: readonly string[]): void {
  if (entry.completed) return;
  Object.assign(entry.challengee, tally(data));
  entry.completed = true;
}

export function challengeRecord(world: World, entry: Challenge) {
  // For a user whom the world doesn't know, names and image are undefined, while the id and the
  // scores stay.
  const side = ({ userId, score, wrong }: Side) => {
    const user = world.users.get(userId);
    return {
      id: userId,
      image: user?.avatar,
      score,
      wrong_count: wrong,
      first_name: user?.firstName,
      last_name: user?.lastName,
      salutation: user?.role === RoleId.Student ? undefined : user?.salutation,
      vorlname_override: user?.vorlname,
    };
  };
  const challenger = side(entry.challenger);
  const challengee = side(entry.challengee);
  return {
    id: entry.id,
    status: statusOf(entry),
    date_created: new Date(entry.created * 1000).toISOString(),
    challenger_id: String(entry.challenger.userId),
    challenger_name: challenger.vorlname_override,
    challenger_image: challenger.image,
    challenger_score: entry.challenger.score,
    challengee_id: String(entry.challengee.userId),
    challengee_name: challengee.vorlname_override,
    challengee_image: challengee.image,
    challengee_score: entry.challengee.score,
    challenger,
    challengee,
  };
}

const statusOf = ({ completed }: Challenge) => (completed ? 'completed' : 'pending');

/** A challenge as a school's staff see it in their list. */
export function managedChallenge(world: World, entry: Challenge) {
  const from = world.users.get(entry.challenger.userId);
  const to = world.users.get(entry.challengee.userId);
  const className = (user: User | undefined, type: BandType) => user && world.classOf(user, type)?.name;
  // toISOString gives UTC, so the date cut from it below is the UTC day and not the school's.
  const dateCreated = new Date(entry.created * 1000).toISOString();
  return {
    id: entry.id,
    status: statusOf(entry),
    dateCreated,
    date: dateCreated.slice(0, 10),
    challengerId: entry.challenger.userId,
    challengerName: from?.vorlname,
    challengerScore: entry.challenger.score,
    challengerFirstName: from?.firstName,
    challengerLastName: from?.lastName,
    challengerMaths: className(from, 'maths'),
    challengerPastoral: className(from, 'pastoral'),
    challengerYeargroup: from?.yeargroup,
    challengeeId: entry.challengee.userId,
    challengeeName: to?.vorlname,
    challengeeScore: entry.challengee.score,
    challengeeFirstName: to?.firstName,
    challengeeLastName: to?.lastName,
    challengeeMaths: className(to, 'maths'),
    challengeePastoral: className(to, 'pastoral'),
    challengeeYeargroup: to?.yeargroup,
  };
}

/** Whether a challenge matches the filter of that list: how far it has come, and class and year of either player. */
export function isAskedFor(world: World, entry: Challenge, query: Readonly<Record<string, string>>): boolean {
  // Players whom the world doesn't know are dropped here, so they can't meet a filter on class or
  // year.
  const players = [entry.challenger, entry.challengee].flatMap(({ userId }) => world.users.get(userId) ?? []);
  // An absent or empty list lets every challenge through. Otherwise "12,15" asks for a player in
  // class 12 or 15. The maths and the pastoral filter are checked apart, so each may be met by a
  // different player.
  const inOneOf = (ids?: string) =>
    !ids || players.some(({ bandIds }) => ids.split(',').some((id) => bandIds.includes(Number(id))));
  const { status, yeargroup, mathsBands, pastoralBands } = query;
  return (
    (!status || status === 'any' || statusOf(entry) === status) &&
    (!yeargroup || players.some((user) => user.yeargroup.replace(/\D/g, '') === yeargroup)) &&
    inOneOf(mathsBands) &&
    inOneOf(pastoralBands)
  );
}
