import { inject, Service } from '@angular/core';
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
    return this.call('updateUser', { user });
  }

  celebList(): Promise<DloUser[]> {
    return this.call('celebList');
  }

  userGames(userCode: string): Promise<DloGame[]> {
    return this.call('userGames', { userCode });
  }

  /** The matches made with one of a player's games. */
  userMatches(userCode: string, gameCode: string): Promise<DloMatch[]> {
    return this.call('userMatches', { userCode, gameCode });
  }

  searchUsers(search: string): Promise<DloUser[]> {
    return this.call('searchUsers', { search });
  }

  createMatch(gameCode1: string, gameCode2: string, code?: string): Promise<DloMatch> {
    return this.call('createMatch', { gameCode1, gameCode2, code });
  }

  private call<T>(func: string, payload: object = {}): Promise<T> {
    return this.qlvoApi.call('Dlo', func, payload);
  }

  // No screen asks for what follows yet

  loginUser(userId: number | string): Promise<unknown> {
    return this.call('login', { userId });
  }

  findMatch(code1: string, code2: string): Promise<unknown> {
    return this.call('findMatch', { code1, code2 });
  }

  loadMatch(code: string): Promise<unknown> {
    return this.call('loadMatch', { code });
  }

  recordGame(user: unknown, userGame: unknown, opponentGameCode: string): Promise<unknown> {
    return this.call('recordGame', { user, userGame, opponentGameCode });
  }

  loadGame(gameCode: string): Promise<unknown> {
    return this.call('loadGame', { gameCode });
  }
}
