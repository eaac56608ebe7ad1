import { inject, Service } from '@angular/core';
import { filter, map, type Observable, ReplaySubject } from 'rxjs';
import type { Socket } from 'socket.io-client';
import { AppInfoService } from '#app/core/config/app-info.service';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';
import type { LiveGameType, LivePlayer } from './live-player';

/** Players by user id. The ids are whole numbers, so listing the values gives the players by rising id. */
type Roster = Record<number, LivePlayer>;

/** The avatar of whoever has chosen to be hidden, as the service names it too. */
const hiddenAvatar = 'avatar.png';
/** How long a request for the results may take. */
const patienceMs = 10_000;

interface ServerMessages {
  /** A player has joined. */
  u: (message: { gameId: string; user?: LivePlayer }) => void;
  /** A player has left. */
  r: (message: { gameId: string; userId: number }) => void;
  /** A player's score has changed. */
  vc: (message: { gameId: string; user: LivePlayer }) => void;
}

interface GameAddress {
  gameType: LiveGameType;
  gameId: string;
}

type Said<T> = (message: GameAddress & { user: T }) => void;
/** Takes the game's players, with whom the server answers. */
type Answer = (players: Roster | null) => void;

interface ClientMessages {
  join: (message: GameAddress & { user: Partial<LivePlayer>; spectate: boolean }, answer: Answer) => void;
  list: (message: GameAddress, answer: Answer) => void;
  unsubscribeList: (message: GameAddress) => void;
  update: Said<Pick<LivePlayer, 'id' | 'c' | 'w'>>;
  leave: Said<Pick<LivePlayer, 'id'>>;
}

type LiveSocket = Socket<ServerMessages, ClientMessages>;

/**
 * Tells who plays in a live game, with every change of a score. All games share one socket, which is loaded and
 * connected with the first message; messages keep their order.
 */
@Service()
export class VaultlineService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly jwt = inject(JwtService);
  private readonly nest = inject(NestService);
  private readonly names = inject(NameFormatterService);

  readonly $listChange = new ReplaySubject<{ gameId: string; data: LivePlayer[] }>(1);

  private socket: Promise<LiveSocket> | null = null;
  private readonly rosters = new Map<string, Roster>();
  /** What the server must be told again after the connection broke, under the message's name and the game. */
  private readonly open = new Map<string, () => void>();
  /** The connection broke since the last messages, so the server may have forgotten them. */
  private dropped = false;

  join(gameType: LiveGameType, gameId: string, spectate = false): void {
    const { gameName, gameAvatar, qlvo } = this.store.user ?? {};
    const isHidden = qlvo?.anonymise;
    const user = {
      id: this.userId,
      n: isHidden ? this.store.hiddenName : gameName,
      ...(gameType === 'a' && { n2: this.secondName() }),
      i: isHidden ? hiddenAvatar : gameAvatar,
    };
    this.keepOpen('join', { gameType, gameId }, () =>
      this.say((socket) =>
        socket.emit('join', { gameType, gameId, user, spectate }, (players) => this.take(gameId, players)),
      ),
    );
  }

  update(gameType: LiveGameType, gameId: string, correct: number, wrong: number): void {
    // A wrong answer counts after a pause, in which the player may have left the game.
    if (!this.open.has(`join ${gameType} ${gameId}`)) return;
    const user = { id: this.userId, c: correct, w: wrong };
    // The score is sent again after a broken connection, for joining anew begins at zero.
    this.keepOpen('update', { gameType, gameId }, () =>
      this.say((socket) => socket.emit('update', { gameType, gameId, user })),
    );
  }

  leave(gameType: LiveGameType, gameId: string): void {
    for (const message of ['join', 'update']) this.open.delete(`${message} ${gameType} ${gameId}`);
    const user = { id: this.userId };
    this.say((socket) => socket.emit('leave', { gameType, gameId, user }));
  }

  leaveJoined(): void {
    for (const name of [...this.open.keys()]) {
      const [message, gameType, gameId] = name.split(' ');
      if (message === 'join') this.leave(gameType as LiveGameType, gameId);
    }
  }

  /** Emits the players of a game after each change. */
  list(gameType: LiveGameType, gameId: string): Observable<LivePlayer[]> {
    this.keepOpen('list', { gameType, gameId }, () =>
      this.say((socket) => socket.emit('list', { gameType, gameId }, (players) => this.take(gameId, players))),
    );
    return this.$listChange.pipe(
      filter((change) => change.gameId === gameId),
      map(({ data }) => data),
    );
  }

  unsubscribeList(gameType: LiveGameType, gameId: string): void {
    this.open.delete(`list ${gameType} ${gameId}`);
    this.say((socket) => socket.emit('unsubscribeList', { gameType, gameId }));
  }

  /** The players of a game that is over, with their final scores. A request that fails is made once more. */
  results(gameType: LiveGameType, gameId: string): Promise<LivePlayer[]> {
    const ask = () =>
      this.nest.vaultlineGet<LivePlayer[]>(`games/results/${gameType}/${gameId}`, undefined, patienceMs);
    return ask().catch(ask);
  }

  disconnect(): void {
    this.open.clear();
    this.dropped = false;
    if (this.socket) this.say((socket) => socket.disconnect());
    this.socket = null;
  }

  private get userId(): number {
    return this.store.user?.id ?? 0;
  }

  private keepOpen(message: string, { gameType, gameId }: GameAddress, send: () => void): void {
    this.open.set(`${message} ${gameType} ${gameId}`, send);
    send();
  }

  private say(message: (socket: LiveSocket) => void): void {
    const connection = (this.socket ??= this.connect());
    connection.then(message).catch((failure) => {
      console.warn('No live connection', failure);
      // Without this, a failure to load the socket's code would last; now the next message tries again.
      if (this.socket === connection) this.socket = null;
      this.dropped = true;
    });
  }

  private async connect(): Promise<LiveSocket> {
    const { io } = await import('socket.io-client');
    const address = this.appInfo.config.vaultlineAPI;
    const socket: LiveSocket = io(address, {
      secure: address.startsWith('https:'),
      // A function, since the session's token changes while the client runs, and each connection needs the current one.
      auth: (send) =>
        void this.jwt.getJwt().then(
          (token) => send({ token }),
          () => send({ token: this.jwt.jwt }),
        ),
      transports: ['websocket', 'polling'],
    });
    socket.on('disconnect', () => (this.dropped = true));
    socket.on('connect', () => {
      // The socket itself sends what was said before its first connection; only a broken one needs this.
      if (this.dropped) for (const send of this.open.values()) send();
      this.dropped = false;
    });
    // Where a web socket can't be opened, the next attempt begins with polling.
    socket.on('connect_error', () => (socket.io.opts.transports = ['polling', 'websocket']));
    socket.on('u', ({ gameId, user }) => {
      if (user) this.take(gameId, { ...this.rosters.get(gameId), [user.id]: user });
    });
    socket.on('r', ({ gameId, userId }) => {
      delete this.rosters.get(gameId)?.[userId];
      this.publish(gameId);
    });
    socket.on('vc', ({ gameId, user }) => {
      const player = this.rosters.get(gameId)?.[user.id];
      if (player) Object.assign(player, { c: user.c, w: user.w });
      this.publish(gameId);
    });
    return socket;
  }

  /** Takes a game's whole list: who has left while nobody was listening is no longer in it. */
  private take(gameId: string, players: Roster | null): void {
    if (players) this.rosters.set(gameId, players);
    this.publish(gameId);
  }

  private publish(gameId: string): void {
    this.$listChange.next({ gameId, data: Object.values(this.rosters.get(gameId) ?? {}) });
  }

  /** The name that other players of the Arena see beside the game name. */
  private secondName(): string {
    const { user, isManager, hiddenName } = this.store;
    if (user?.qlvo?.anonymise) return hiddenName;
    if (isManager) return `${user?.salutation ?? ''} ${user?.lastName ?? ''} `;
    return `${user?.firstName ?? ''} ${this.names.initialiseLastName(user?.lastName ?? '')}`;
  }
}
