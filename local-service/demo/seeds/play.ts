import { bandNamed, demoOrg, person, slamAnswers } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { newSessionId } from '#local/play/sessions';
import { answerChallenge, challenge } from '#local/play/vorlslams';
import { type Band } from '#local/world/records';
import { type World } from '#local/world/world';

const day = 86_400;

export function seed(world: World, random: Random): void {
  addSessions(world);
  addChallenges(world, random);
  // The Arena's menus offer a teacher the favourite classes.
  const favourites = ['Robins Maths', '4R'].map((name) => bandNamed(world, name).id);
  person(world, 'reed@larkhill.example').favouriteBandIds = favourites;
}

/** Adds past and coming play sessions for every maths class. One runs now, in a class without a demo account. */
function addSessions(world: World): void {
  const today = world.seconds() - (world.seconds() % day);
  /** @param from days from today, on the morning of which the session begins */
  const add = ({ id: bandId, orgId }: Band, gameType: string, games: number, from: number, days = 5) => {
    const id = newSessionId(world);
    const start = today + from * day + 9 * 3600;
    const end = start + days * day;
    world.sessions.set(id, { id, orgId, bandId, gameType, games, start, end, outsideSchoolHours: false });
  };
  for (const band of [demoOrg.school, demoOrg.secondSchool].flatMap((orgId) => world.bandsOf(orgId))) {
    if (band.type !== 'maths') continue;
    add(band, 'garage', 3, -21);
    add(band, 'soundcheck', 2, -14);
    add(band, 'studio', 4, -7);
    add(band, 'garage', 5, 7);
  }
  add(bandNamed(world, 'Finches Maths'), 'garage', 5, -1, 6);
}

/** Adds Vorl Slams: some that wait for the demo pupil, one that she has sent, and some that are over. */
function addChallenges(world: World, random: Random): void {
  const mila = person(world, 'mila.tarn');
  const classmates = world.pupilsOf(bandNamed(world, 'Robins Maths')).filter((user) => user !== mila && user.vorlname);
  const [first, second, third, fourth, fifth] = random.shuffle(classmates);
  const play = () => slamAnswers(random, 24);
  const ago = (days: number) => world.seconds() - days * day;
  challenge(world, first!, mila, play(), ago(1));
  challenge(world, second!, mila, play(), ago(3));
  challenge(world, mila, third!, play(), ago(2));
  answerChallenge(challenge(world, fourth!, mila, play(), ago(6)), play());
  answerChallenge(challenge(world, mila, fifth!, play(), ago(9)), play());
}
