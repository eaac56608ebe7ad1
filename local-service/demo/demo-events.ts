import { type Random } from '#local/demo/random';
import { type Band, type User } from '#local/world/records';
import { newSessionId } from '#local/play/sessions';
import { answerChallenge, challenge } from '#local/play/vorlslams';
import { type World } from '#local/world/world';

const day = 86_400;

/**
 * Adds past and coming play sessions for every maths class. One session runs now, in a class without a demo account.
 */
export function addSessions(world: World, bands: readonly Band[], busy: Band): void {
  const today = world.seconds() - (world.seconds() % day);
  const plan = [
    { gameType: 'garage', games: 3, from: -21, days: 5 },
    { gameType: 'soundcheck', games: 2, from: -14, days: 5 },
    { gameType: 'studio', games: 4, from: -7, days: 5 },
    { gameType: 'garage', games: 5, from: 7, days: 5 },
  ];
  const add = (bandId: number, orgId: number, { gameType, games, from, days }: (typeof plan)[number]) => {
    const id = newSessionId(world);
    const start = today + from * day + 9 * 3600;
    world.sessions.set(id, {
      id,
      orgId,
      bandId,
      gameType,
      games,
      start,
      end: start + days * day,
      outsideSchoolHours: false,
    });
  };
  for (const band of bands) for (const session of plan) add(band.id, band.orgId, session);
  add(busy.id, busy.orgId, { gameType: 'garage', games: 5, from: -1, days: 6 });
}

/** Adds Vorl Slam challenges: some that wait for this pupil, one that the pupil has sent, and some that are over. */
export function addChallenges(world: World, random: Random, pupil: User, classmates: readonly User[]): void {
  const play = () =>
    Array.from({ length: random.whole(12, 24) }, (_, i) => `${i * 2 + 1}-${random.chance(0.9) ? 'y' : 'n'}`);
  const [first, second, third, fourth, fifth] = random.shuffle(
    classmates.filter((user) => user !== pupil && user.vorlname),
  );
  const ago = (days: number) => world.seconds() - days * day;
  challenge(world, first!, pupil, play(), ago(1));
  challenge(world, second!, pupil, play(), ago(3));
  challenge(world, pupil, third!, play(), ago(2));
  answerChallenge(challenge(world, fourth!, pupil, play(), ago(6)), play());
  answerChallenge(challenge(world, pupil, fifth!, play(), ago(9)), play());
}
