import { inject, Service } from '@angular/core';
import { EMPTY, type Observable, timeout } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { VorlslamReply } from '#app/game/engine/running/game-world';
import type { AnswerRecord } from '#app/game/engine/running/running-game';
import { GameApi } from '#app/game/stats/game.api';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';

/** The pupil waits for the answer. */
const patienceMs = 15_000;
/** Of the newest challenges, so many are looked through. */
const lookedThrough = 20;

interface Challenge {
  id: number | string;
  status: string;
  date_created: string;
  date_created_format?: string | number;
  challengee_id: number | string;
  challenger_score?: number | string;
}

/** What a game has to send: a score for each opponent, or for each challenge that it answers. */
interface Sending {
  readonly ids: readonly number[];
  idOf(challenge: Challenge): number | string;
  send(ids: readonly number[]): Promise<Challenge[]>;
  /** Those that the service has already. */
  find(): Promise<Challenge[]>;
}

/** Sends the scores of Vorl Slam games. An opponent gets each challenge once, also when the service's answer was lost. */
@Service()
export class ChallengeSavingService {
  private readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);

  /**
   * Never fails.
   * @param reply$ takes the challenges as the service has saved them, an empty list when that isn't known
   * @param again an earlier time has ended so
   */
  async save(
    history: readonly AnswerRecord[],
    settings: GameModeSettings,
    reply$?: VorlslamReply,
    again = false,
  ): Promise<void> {
    const sending = this.sendingOf(history, settings);
    const saved = await this.send(sending, again).catch((failure) => {
      console.warn(`Challenge not saved: ${errorToText(failure)}`);
      return [];
    });
    reply$?.next(saved);
  }

  private async send(sending: Sending, again: boolean): Promise<Challenge[]> {
    const known = again ? await sending.find() : [];
    const missing = missingIn(known, sending);
    if (!missing.length) return known;
    return despiteLostAnswer(
      async () => [...known, ...(await sending.send(missing))],
      async () => {
        const found = await sending.find();
        return missingIn(found, sending).length ? undefined : found;
      },
    );
  }

  private sendingOf(history: readonly AnswerRecord[], settings: GameModeSettings): Sending {
    const { userid = 0, vorlslamIds, opponent_id: opponents = [], timestamp = 0 } = settings;
    const orgId = this.store.org?.id ?? 0;
    // Seconds into the game of each answer, and whether it was right.
    const data = history.map(({ timeAnswered, correct }) => `${timeAnswered}-${correct ? 'y' : 'n'}`);
    const page = async (filter: string) => {
      const call = this.gameApi.vorlslamsPaginated<{ vorlslams: Challenge[] }>(userid, orgId, 1, filter, lookedThrough);
      return (await inTime(call)).vorlslams;
    };
    if (vorlslamIds?.length) {
      return {
        ids: vorlslamIds,
        idOf: ({ id }) => id,
        send: (ids) => inTime(this.gameApi.userUpdateVorlslams<Challenge>(userid, orgId, data, ids)),
        find: async () => {
          const asked = vorlslamIds.map((id) => this.gameApi.vorlslam<Challenge | null>(userid, orgId, id));
          const challenges = await withTimeout(Promise.all(asked), 'challenges', patienceMs);
          return challenges.flatMap((challenge) => (challenge?.status === 'completed' ? [challenge] : []));
        },
      };
    }
    const score = history.filter(({ correct }) => correct).length;
    return {
      ids: opponents.map(Number),
      idOf: (challenge) => challenge.challengee_id,
      send: (ids) => inTime(this.gameApi.newVorlslam<Challenge>(userid, orgId, ids.map(String), data)),
      find: async () => {
        const all = (await Promise.all([page('sent'), page('completed')])).flat();
        return all.filter(
          ({ date_created_format: read, date_created: created, challenger_score: sent }) =>
            Number(sent) === score && DateFactory.new(read ?? created).unix() >= timestamp,
        );
      },
    };
  }
}

/** A call that hangs ends without an answer. */
const inTime = <T>(call: Observable<T>): Promise<T> =>
  answerOf(call.pipe(timeout({ first: patienceMs, with: () => EMPTY })));

const missingIn = (challenges: readonly Challenge[], { ids, idOf }: Sending): number[] =>
  ids.filter((id) => !challenges.some((challenge) => Number(idOf(challenge)) === Number(id)));
