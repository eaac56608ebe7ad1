// Prints what one answer costs the engine, from the key to the next question, without a screen.
import { HeadlessWorld, settingsOf } from '../src/testing/headless-game.ts';
import { ClassicRun } from '../src/app/game/engine/running/classic-run.ts';

const aimMs = 0.2;
const games = 200;
const answersPerGame = 120;

for (const slug of ['garage', 'studio', 'festival']) {
  const times = [];
  for (let game = 0; game < games; game++) {
    const run = new ClassicRun(settingsOf(slug, { seed: game + 1 }), new HeadlessWorld(game));
    let question;
    // Subscribed before the game stage starts, to catch the first question. The loop never waits,
    // so each next question has to arrive during the timed call, and its cost is part of the
    // measurement.
    run.currentQuestion$.subscribe((shown) => (question = shown));
    run.stage$.next({ stage: 'game' });
    for (let i = 0; i < answersPerGame; i++) {
      const start = performance.now();
      run.submittedAnswer$.next(question.answer);
      times.push(performance.now() - start);
    }
  }
  times.sort((a, b) => a - b);
  // With 24,000 times, a share of 0.95 picks index 22,800; the share must stay below 1.
  const at = (share) => times[Math.floor(times.length * share)].toFixed(4);
  const verdict = at(0.95) < aimMs ? 'within' : 'OVER';
  console.log(`${slug.padEnd(9)} median ${at(0.5)} ms, 95 % ${at(0.95)} ms: ${verdict} the aim of ${aimMs} ms`);
}
