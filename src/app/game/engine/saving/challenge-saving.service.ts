import { inject, Service } from '@angular/core';
import { EMPTY, type Observable, timeout } from 'rxjs';
import { DateFactory, serviceZone } from '#app/core/display/date-factory';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { UnsavedGame } from '#app/core/session/offline/pending-game';
import { AppStore } from '#app/core/state/app.store';
import { lock } from '#app/core/storage/tab-lock';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { VorlslamReply } from '#app/game/engine/running/game-world';
import type { AnswerRecord } from '#app/game/engine/running/running-game';
import { GameApi } from '#app/game/stats/game.api';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';

/** Milliseconds to wait for an answer; the pupil is waiting too. */
const patienceMs = 15_000;
const pageSize = 100;

interface Challenge {
  id: number | string;
  status: string;
  date_created: string;
  /** The same time as `date_created`, in a form that the service has read already. */
  date_created_format?: string | number;
  challengee_id: number | string;
  challenger_score?: number | string;
}

interface ChallengePage {
  vorlslams: Challenge[];
  /** How many challenges all pages have. */
  length: number;
}

/**
 * A Vorl Slam's score that the device keeps until it is sent. It stands in the list of unsaved games, beside its game.
 */
export interface UnsentScore extends UnsavedGame {
  gameName: string;
  score: {
    userId: number;
    orgId: number;
    /** Start of the game in Unix seconds. */
    startedAt: number;
    /** One text for each answer: seconds into the game, and "y" or "n" for right or wrong. */
    data: string[];
    /** Ids of the pupils whom the score challenges. */
    opponents: number[];
    /** Ids of the challenges that the score answers; in that case it challenges nobody. */
    answered: number[];
  };
}

/** How one score is sent: to the opponents that it challenges, or to the challenges that it answers. */
interface Sending {
  readonly ids: readonly number[];
  idOf(challenge: Challenge): number | string;
  send(ids: readonly number[]): Promise<Challenge[] | null>;
  /** The challenges that the service has already from this score. */
  find(): Promise<Challenge[]>;
}

/**
 * Sends the scores of Vorl Slams. The device keeps each score until the service has it, and sends it later with the
 * games that waited for a connection. Even when the service's answer was lost, no opponent gets a challenge twice.
 */
@Service()
export class ChallengeSavingService {
  private readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);
  private readonly offlineGames = inject(OfflineGamesService);
  /** For each score under its game's name, who is waiting for the challenges that the service makes of it. */
  private readonly replies = new Map<string, VorlslamReply>();

  /**
   * Sends a game's score. It never fails: what can't be sent now waits on the device.
   * @param reply$ takes the challenges as the service has saved them, an empty list when that isn't known, or null when
   * the service refuses the score
   * @param again whether the score may have been sent before, so that the service must be asked first
   */
  async save(
    history: readonly AnswerRecord[],
    settings: GameModeSettings,
    reply$?: VorlslamReply,
    again = false,
  ): Promise<void> {
    const unsent = this.unsentScore(history, settings);
    if (reply$) this.replies.set(unsent.gameName, reply$);
    if (!again) this.offlineGames.keepDuringUpload(unsent, unsent.score.userId);
    await this.send(unsent, again).catch((failure) => console.warn(`Challenge not saved: ${errorToText(failure)}`));
  }

  /** Sends a score that the device keeps. Fails when that has to wait, or when the service refuses the score. */
  async send(unsent: UnsentScore, again = true): Promise<void> {
    const { userId } = unsent.score;
    let saved: Challenge[] | null = [];
    try {
      saved = await this.sendOnce(unsent, again);
      // A challenge that was deleted meanwhile is left out of the answer.
      if (!saved.length) saved = null;
      void this.offlineGames.removePendingGame(unsent, userId);
    } catch (failure) {
      if (isRefused(failure)) {
        saved = null;
        void this.offlineGames.removePendingGame(unsent, userId);
      } else void this.offlineGames.addPendingGames(unsent, userId);
      throw failure;
    } finally {
      this.replies.get(unsent.gameName)?.next(saved);
    }
  }

  /** Only one attempt runs at a time, in all tabs: the pupil may try again while the queue sends the same score. */
  private async sendOnce({ gameName, score }: UnsentScore, again: boolean): Promise<Challenge[]> {
    const unlock = await lock(`${score.userId}_score_${gameName}`, 3 * patienceMs);
    if (!unlock) throw new Error('The score is still being sent');
    try {
      const sending = this.sendingOf(score);
      const known = again ? await sending.find() : [];
      const missing = missingIn(known, sending);
      if (!missing.length) return known;
      // The service takes the score for that of whoever is signed in, so this must still be its player.
      if (!this.store.isStillHere(score.userId)) throw new Error('Its player has left');
      return await despiteLostAnswer(
        async () => [...known, ...((await sending.send(missing)) ?? [])],
        async () => {
          const found = await sending.find();
          return missingIn(found, sending).length ? undefined : found;
        },
      );
    } finally {
      unlock();
    }
  }

  private unsentScore(history: readonly AnswerRecord[], settings: GameModeSettings): UnsentScore {
    const { id, userid = 0, vorlslamIds = [], opponent_id: opponents = [], timestamp = 0 } = settings;
    return {
      gameName: `${id}-${timestamp}-score`,
      score: {
        userId: userid,
        orgId: this.store.org?.id ?? 0,
        startedAt: timestamp,
        data: history.map(({ timeAnswered, correct }) => `${timeAnswered}-${correct ? 'y' : 'n'}`),
        opponents: opponents.map(Number),
        answered: vorlslamIds,
      },
    };
  }

  private sendingOf({ userId, orgId, startedAt, data, opponents, answered }: UnsentScore['score']): Sending {
    if (answered.length) {
      return {
        ids: answered,
        idOf: ({ id }) => id,
        send: (ids) => inTime(this.gameApi.userUpdateVorlslams<Challenge>(userId, orgId, data, ids)),
        find: async () => {
          const asked = answered.map((id) => this.gameApi.vorlslam<Challenge | null>(userId, orgId, id));
          const challenges = await withTimeout(Promise.all(asked), 'challenges', patienceMs);
          return challenges.flatMap((challenge) => (challenge?.status === 'completed' ? [challenge] : []));
        },
      };
    }
    const correct = data.filter((answer) => answer.endsWith('y')).length;
    /** A time without a zone of its own is the service's. */
    const isSince = ({ date_created_format: read, date_created: created }: Challenge) =>
      DateFactory.new(read ?? created, null, serviceZone).unix() >= startedAt;
    /** The player's challenges since the game began, from a list whose order nobody promises. */
    const since = async (filter: string, page = 1, before = 0): Promise<Challenge[]> => {
      const call = this.gameApi.vorlslamsPaginated<ChallengePage>(userId, orgId, page, filter, pageSize);
      const { vorlslams, length } = await inTime(call);
      const seen = before + vorlslams.length;
      const hasMore = vorlslams.length > 0 && seen < length;
      return [...vorlslams.filter(isSince), ...(hasMore ? await since(filter, page + 1, seen) : [])];
    };
    return {
      ids: opponents,
      idOf: (challenge) => challenge.challengee_id,
      send: (ids) => inTime(this.gameApi.newVorlslam<Challenge>(userId, orgId, ids.map(String), data)),
      find: async () => {
        const all = (await Promise.all([since('sent'), since('completed')])).flat();
        return all.filter(({ challenger_score: sent }) => Number(sent) === correct);
      },
    };
  }
}

/** Whether the service has refused the score for good, so that trying again is of no use. */
function isRefused(failure: unknown): boolean {
  // "ERROR" is the name that `QlvoApi` gives to a refusal in the answer itself.
  const { name, status } = (failure ?? {}) as { name?: unknown; status?: unknown };
  return (
    name === 'ERROR' || (Number(status) >= 400 && Number(status) < 500 && ![401, 408, 429].includes(Number(status)))
  );
}

/** Gives no value when the answer takes too long, instead of failing. */
const inTime = <T>(call: Observable<T>): Promise<T> =>
  answerOf(call.pipe(timeout({ first: patienceMs, with: () => EMPTY })));

const missingIn = (challenges: readonly Challenge[], { ids, idOf }: Sending): number[] =>
  ids.filter((id) => !challenges.some((challenge) => Number(idOf(challenge)) === Number(id)));
