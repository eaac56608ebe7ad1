/*
 * Checks `outcomeFor` with the same scores from both sides, since a win for one player has to be a
 * defeat for the other. The leaders don't depend on who is looking, so they are read only once.
 */
import { outcomeFor, type VorlslamChallenge } from './vorlslam-challenge';

// In the last row the missing reply counts as 0, so 5 to nothing is a win. In the first one 12
// points win nothing yet, as the status decides before the scores.
it.each([
  ['pending', 12, undefined, 'pending', 'pending', []],
  ['completed', 12, 7, 'win', 'defeat', ['challenger']],
  ['completed', 3, 7, 'defeat', 'win', ['challengee']],
  ['completed', 7, 7, 'draw', 'draw', ['challenger', 'challengee']],
  ['completed', 5, undefined, 'win', 'defeat', ['challenger']],
])('a %s challenge of %s to %s', (status, score, reply, forChallenger, forChallengee, leaders) => {
  const challenge = { status, challenger: { score }, challengee: { score: reply } } as VorlslamChallenge;
  const { outcome, challengerLeads, challengeeLeads } = outcomeFor(true, challenge);
  expect([outcome, outcomeFor(false, challenge).outcome]).toEqual([forChallenger, forChallengee]);
  expect([...(challengerLeads ? ['challenger'] : []), ...(challengeeLeads ? ['challengee'] : [])]).toEqual(leaders);
});
