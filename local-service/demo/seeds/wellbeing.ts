import type { GameCode } from '#app/core/config/game-mode-names';
import { addBand, addOrg, addPupil, bandNamed, demoOrg, knownPupil } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { arrivalOf } from '#local/play/arrivals';
import { playGame } from '#local/play/games';
import { jobFailures } from '#local/play/health';
import { houses } from '#local/user/staff/wellbeing';
import type { User } from '#local/world/records';
import { type World } from '#local/world/world';

const day = 86_400;
const hour = 3600;

/**
 * Gives the staff's reports something to show: pupils who play much, late or never, a house, and a school that is too
 * large for figures of single pupils.
 */
export function seed(world: World, random: Random): void {
  const school = world.orgs.get(demoOrg.secondSchool)!;
  school.settings['dailyLimit'] = { active: true, minutes: 45, outOfHoursOnly: true };
  const otters = bandNamed(world, 'Otters Maths');
  const add = (username: string, played = true) =>
    addPupil(world, random, { orgId: school.id, year: 4, bandIds: [otters.id], played, own: knownPupil(username) });

  const today = world.seconds() - (world.seconds() % day);
  const keen = add('ezra.holt');
  for (const daysAgo of [3, 4, 9, 10, 11, 24, 38]) play(world, random, keen, today - daysAgo * day + 16 * hour, 70);
  sendLate(world, random, keen);
  const late = add('nia.thorn');
  for (const daysAgo of [2, 6, 13, 40]) play(world, random, late, today - daysAgo * day + 22 * hour, 9);
  add('theo.marsh', false).yeargroup = '';

  // Classes and houses are asked for by the same kind of number, so this must be no class's.
  const id = 1901;
  const pupilIds = world.pupilsOf(otters).flatMap((pupil, place) => (place % 2 ? [pupil.id] : []));
  houses(world).set(id, { id, orgId: school.id, name: 'Amber House', pupilIds });

  const academy = addOrg(world, { id: 171, name: 'Northmere Academy', settings: { timezoneAssumed: true } });
  for (const [year, size] of [
    [7, 120],
    [8, 90],
  ] as const) {
    const form = addBand(world, academy, `${year}N`, 'pastoral');
    for (let count = 0; count < size; count++) {
      const [bandIds, played] = [count < 30 ? [form.id] : [], count < 20];
      addPupil(world, random, { orgId: academy.id, year, bandIds, played });
    }
  }
}

/**
 * Makes the pupil's latest games arrive late, as if played without a connection, and adds jobs of the service that
 * failed on them.
 */
function sendLate(world: World, random: Random, pupil: User): void {
  const latest = pupil.games.length - 120;
  pupil.games = pupil.games.map((game, place) => {
    if (place < latest) return game;
    const ts = game.start + game.seconds + random.whole(30, 2400);
    return { ...game, arrival: { ...arrivalOf(pupil, game), ts, offline: true } };
  });
  const errors = {
    GAMELOG: 'Duplicate entry for key PRIMARY',
    SESSION: 'Unexpected token < in <html>: the store answered 502',
  };
  for (const [queueName, errorMessage] of Object.entries(errors)) {
    const id = world.nextId();
    const failedAt = new Date((world.seconds() - random.whole(1, 5) * day) * 1000).toISOString();
    jobFailures(world).set(id, {
      userId: pupil.id,
      queueName,
      jobId: String(id),
      errorMessage,
      failedAt,
      attemptsMade: 3,
    });
  }
}

/** Adds games of a minute each, one after the other. */
function play(world: World, random: Random, pupil: User, from: number, count: number): void {
  const games = Array.from({ length: count }, (_, place) =>
    playGame(pupil.skill!, random, random.pick<GameCode>(['g', 'g', 's']), from + place * 65, world.nextId()),
  );
  pupil.games = [...pupil.games, ...games].sort((one, other) => one.start - other.start);
  pupil.totalCoins += games.reduce((sum, { coins }) => sum + coins, 0);
  pupil.lastseen = pupil.games.at(-1)!.start;
}
