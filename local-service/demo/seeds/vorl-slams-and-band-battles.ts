import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { bandNamed, person, slamAnswers } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { saveBandBattle } from '#local/play/band-battles';
import { answerChallenge, challenge } from '#local/play/vorlslams';
import { type World } from '#local/world/world';

const day = 86_400;

/** Adds challenges and battles, all of them in classes to which the demo pupil doesn't belong. */
export function seed(world: World, random: Random): void {
  const classes = ['Finches Maths', 'Kites Maths'].map((name) => bandNamed(world, name));
  const [finches, kites] = classes.map((band) => world.pupilsOf(band));
  const ago = (days: number) => world.seconds() - days * day;
  const play = () => slamAnswers(random, 28);

  for (let number = 0; number < 24; number++) {
    const [from, to] = random.shuffle(number % 2 ? finches! : kites!);
    const entry = challenge(world, from!, to!, play(), ago(number + 1));
    if (number % 3) answerChallenge(entry, play());
  }
  const hasLeft = { ...kites![0]!, id: world.nextId() };
  challenge(world, kites![1]!, hasLeft, play(), ago(4));

  // The school hasn't said whether these pupils are girls or boys, so they take part in no battle between the two.
  for (const pupil of [...finches!.slice(-1), ...kites!.slice(-3)]) pupil.gender = '';

  const owner = person(world, 'teacher@larkhill.example');
  const band_ids = classes.map(({ id }) => id);
  saveBandBattle(world, owner, { battle_type: BattleType.MATHS, band_ids, start_ts: ago(60), end_ts: ago(53) });
  saveBandBattle(world, owner, {
    battle_type: BattleType.YEARGROUP,
    yeargroups: [3, 5],
    start_ts: ago(20),
    end_ts: ago(16),
  });
}
