import { inject, Service } from '@angular/core';
import type { Effect } from '#app/core/net/clients/effect';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { DloGame, DloMatch, DloUser } from './dlo-records';

/**
 * Manages the event in which celebrities and pupils play against each other with recorded games. Every call rejects
 * when it fails.
 */
@Service()
export class DloApi {
  private readonly qlvoApi = inject(QlvoApi);

  /** Saves a player, new or known. */
  updateUser(user: DloUser): Promise<unknown> {
    return this.call(user.id ? 'set' : 'once', 'updateUser', { user });
  }

  celebList(): Promise<DloUser[]> {
    return this.call('read', 'celebList');
  }

  userGames(userCode: string): Promise<DloGame[]> {
    return this.call('read', 'userGames', { userCode });
  }

  /** The matches made with one of a player's games. */
  userMatches(userCode: string, gameCode: string): Promise<DloMatch[]> {
    return this.call('read', 'userMatches', { userCode, gameCode });
  }

  searchUsers(search: string): Promise<DloUser[]> {
    return this.call('read', 'searchUsers', { search });
  }

  /** @param code for the match itself; no screen chooses one */
  createMatch(gameCode1: string, gameCode2: string, code?: string): Promise<DloMatch> {
    return this.call('once', 'createMatch', { gameCode1, gameCode2, code });
  }

  private call<T>(effect: Effect, func: string, payload: object = {}): Promise<T> {
    return this.qlvoApi.call(effect, 'Dlo', func, payload);
  }

  // No screen asks for what follows yet

  loginUser(userId: number | string): Promise<unknown> {
    return this.call('once', 'login', { userId });
  }

  findMatch(code1: string, code2: string): Promise<unknown> {
    return this.call('read', 'findMatch', { code1, code2 });
  }

  loadMatch(code: string): Promise<unknown> {
    return this.call('read', 'loadMatch', { code });
  }

  recordGame(user: unknown, userGame: unknown, opponentGameCode: string): Promise<unknown> {
    return this.call('once', 'recordGame', { user, userGame, opponentGameCode });
  }

  loadGame(gameCode: string): Promise<unknown> {
    return this.call('read', 'loadGame', { gameCode });
  }
}
