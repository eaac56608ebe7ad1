import { Service } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { ClientInfo, GameSubmissionStatus, SoundcheckGame } from './game-result';

const missing = (): never => {
  throw new Error('not built yet');
};

/** Uploads game results and fetches the pupil's play data. */
@Service()
export class Play2Api {
  readonly gameSubmissionStatus = new BehaviorSubject<GameSubmissionStatus | null>(null);

  submitAnswers(
    _answers: string | null,
    _gameName: string,
    _gameLength: number,
    _fines: boolean | undefined,
    _clientInfo: ClientInfo,
    _k: string,
    _atmLevel: number | null = null,
    _offline = false,
    _scGame: SoundcheckGame | null = null,
  ): Observable<unknown> {
    return missing();
  }
  submitAbandonedGames(_games: readonly unknown[]): Promise<{ received?: number } | null> {
    return missing();
  }
}
