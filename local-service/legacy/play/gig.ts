/*
 * Answers the gig calls from the games a user has under the code 'b'. A gig has no lookup by id
 * here: its start time names it, both when a class's answers are fetched and when one gig is
 * deleted.
 */
import { type Call, type Calls } from '#local/http/calls';
import { gamesOf } from '#local/play/games';
import { gigConfig, gigState } from '#local/play/gigs';

export const legacyGig: Calls = {
  'Gig/userGigSettings': ({ world, userOf, body }: Call<{ userId: number }>) => gigState(world, userOf(body.userId)),
  'Gig/gigGameConfig': () => JSON.stringify(gigConfig),
  'Gig/lastGamelog': ({ userOf, body }: Call<{ userId: number }>) => {
    // Takes the last entry in the order gamesOf gives. With no gigs, at(-1) is undefined and the
    // reply is null.
    const last = gamesOf(userOf(body.userId), 'b').at(-1);
    return last ? { id: last.id, correct_count: last.correct, wrong_count: last.wrong, ts: last.start } : null;
  },
  'Gig/classGigAnswers': ({ userOf, body }: Call<{ userIds: number[]; timestamps: number[] }>) =>
    body.userIds.flatMap((userId) =>
      gamesOf(userOf(userId), 'b')
        .filter(({ start }) => body.timestamps.includes(start))
        .map(({ start, answers = [] }) => ({ userId, timestamp: start, answers: JSON.stringify(answers) })),
    ),
  /** Removes a gig. The coins for it stay with the pupil. */
  'Gig/delete': ({ userOf, body }: Call<{ userId: number; clientGameCreatedAt: number }>) => {
    const user = userOf(body.userId);
    // A game goes only if both its code and its start match, so a game of another kind with the
    // same start stays.
    user.games = user.games.filter(({ code, start }) => code !== 'b' || start !== Number(body.clientGameCreatedAt));
    return { ok: true };
  },
};
