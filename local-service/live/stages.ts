import { type Server as HttpServer } from 'node:http';
import { type Namespace, Server } from 'socket.io';
import type { LiveGameType, LivePlayer } from '#app/game/engine/live/live-player';
import { type Claims, localOrigin } from '#local/http/calls';
import { type Sessions } from '#local/http/sessions';
import { Random } from '#local/demo/random';
import { lastStudioGames, studioSpeed } from '#local/play/games';
import { type User } from '#local/world/records';
import { shownName } from '#local/world/summary';
import { type World } from '#local/world/world';

interface Stage {
  readonly gameType: LiveGameType;
  /** The game's start less 15 seconds, in Unix seconds. In the Arena the room stands before it: "1001_1700000000". */
  readonly gameId: string | number;
}
type Named<T> = Stage & { user: T };
type Answer = (roster: Record<number, LivePlayer>) => void;

/** Seconds between the time in a stage's id and the first question: the wait, then the countdown. */
const untilPlay = 20;
const gameSeconds = 60;

/**
 * The live games of Festival and Arena, with their players and scores. Whoever comes is joined by a few pupils of the
 * demo world, who play at their own speed.
 */
export class LiveStages {
  private readonly server: Server;
  private readonly timers = new Set<NodeJS.Timeout>();
  /** The stages to which companions have been added. */
  private readonly accompanied = new Set<string>();
  /** People who have joined a stage themselves, so that no companion plays under their name. */
  private readonly inPerson = new Set<string>();
  private readonly world: () => World;
  private readonly companions: boolean;

  constructor(http: HttpServer, sessions: Sessions, world: () => World, companions: boolean) {
    this.world = world;
    this.companions = companions;
    this.server = new Server(http, { cors: { origin: localOrigin } });
    // The client's socket library takes the path in an address for the name of a room, so both names lead here.
    for (const name of ['/', '/vaultline']) this.listen(this.server.of(name), sessions);
  }

  /** Ends the timers of the running games. */
  reset(): void {
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
    this.accompanied.clear();
    this.inPerson.clear();
  }

  async close(): Promise<void> {
    this.reset();
    await this.server.close();
  }

  private listen(space: Namespace, sessions: Sessions): void {
    space.use((socket, next) => {
      const { token } = socket.handshake.auth as { token?: string };
      sessions
        .read(`Bearer ${token}`)
        .then((claims) => {
          socket.data = claims;
          next();
        })
        .catch(() => next(new Error('notSignedIn')));
    });
    space.on('connection', (socket) => {
      const { sub } = socket.data as Claims;
      const joined = new Map<string, Stage>();

      socket.on('join', ({ user, spectate, ...stage }: Named<LivePlayer> & { spectate?: boolean }, answer?: Answer) => {
        void socket.join(key(stage));
        if (!spectate) {
          // Whoever comes back after a broken connection keeps the score.
          const { c = 0, w = 0 } = (this.inPerson.has(seat(stage, sub)) && this.roster(stage)[sub]) || {};
          this.inPerson.add(seat(stage, sub));
          this.enter(space, stage, { ...user, id: sub, c, w });
          joined.set(key(stage), stage);
        }
        this.inviteCompanions(space, stage, sub);
        answer?.(this.roster(stage));
      });
      socket.on('list', (stage: Stage, answer?: Answer) => {
        void socket.join(key(stage));
        answer?.(this.roster(stage));
      });
      socket.on('unsubscribeList', (stage: Stage) => void socket.leave(key(stage)));
      socket.on('update', ({ user, ...stage }: Named<{ c: number; w: number }>) =>
        this.score(space, stage, sub, user.c, user.w),
      );
      socket.on('leave', (stage: Stage) => {
        joined.delete(key(stage));
        this.remove(space, stage, sub);
      });
      // Whoever loses the connection during a game keeps the score.
      socket.on('disconnect', () => {
        for (const stage of joined.values()) if (this.now() < start(stage)) this.remove(space, stage, sub);
      });
    });
  }

  private readonly now = () => this.world().seconds();

  private roster(stage: Stage): Record<number, LivePlayer> {
    return Object.fromEntries(this.world().stages.get(key(stage)) ?? []);
  }

  private enter(space: Namespace, stage: Stage, user: LivePlayer): void {
    const { stages } = this.world();
    const players = stages.get(key(stage)) ?? new Map<number, LivePlayer>();
    players.set(user.id, user);
    stages.set(key(stage), players);
    space.to(key(stage)).emit('u', { gameId: stage.gameId, user });
  }

  private remove(space: Namespace, stage: Stage, userId: number): void {
    if (!this.world().stages.get(key(stage))?.delete(userId)) return;
    space.to(key(stage)).emit('r', { gameId: stage.gameId, userId });
  }

  /** @param c the correct answers so far, and `w` the wrong ones, under the names that the client knows */
  private score(space: Namespace, stage: Stage, id: number, c: number, w: number): void {
    const player = this.world().stages.get(key(stage))?.get(id);
    if (!player) return;
    Object.assign(player, { c, w });
    space.to(key(stage)).emit('vc', { gameId: stage.gameId, user: { id, c, w } });
  }

  private inviteCompanions(space: Namespace, stage: Stage, guest: number): void {
    if (!this.companions || this.accompanied.has(key(stage))) return;
    this.accompanied.add(key(stage));
    const random = new Random(start(stage));
    const [room] = String(stage.gameId).split('_');
    const belongs = (user: User) => room === `s-${user.orgId}` || user.bandIds.includes(Number(room));
    const pupils = [...this.world().users.values()].filter(
      (user) => user.skill && !user.deleted && user.id !== guest && (stage.gameType === 'f' || belongs(user)),
    );
    for (const pupil of random.shuffle(pupils).slice(0, random.whole(2, 5))) this.play(space, stage, pupil, random);
  }

  /** Lets a companion join while the stage waits, and then answer at that pupil's usual speed. */
  private play(space: Namespace, stage: Stage, pupil: User, random: Random): void {
    const wait = Math.max(0, start(stage) - untilPlay - this.now());
    const pace = (studioSpeed(lastStudioGames(pupil)) ?? 5) * random.between(0.85, 1.2);
    const { id, firstName, lastName, anonymise } = pupil;
    const n = shownName(pupil);
    const i = anonymise ? 'avatar.png' : pupil.avatar;
    const names = stage.gameType === 'a' ? { n, n2: anonymise ? n : `${firstName} ${lastName[0]}` } : { n };
    const later = (seconds: number, act: () => void) =>
      this.later(seconds, () => this.inPerson.has(seat(stage, id)) || act());
    later(random.between(0, wait), () => this.enter(space, stage, { id, ...names, i, c: 0, w: 0 }));
    let correct = 0;
    let wrong = 0;
    const first = start(stage) - this.now();
    for (let second = pace; second < gameSeconds; second += pace) {
      const right = random.chance(0.94);
      later(first + second, () => this.score(space, stage, id, (correct += right ? 1 : 0), (wrong += right ? 0 : 1)));
    }
  }

  private later(seconds: number, act: () => void): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      act();
    }, seconds * 1000);
    timer.unref();
    this.timers.add(timer);
  }
}

const key = ({ gameType, gameId }: Stage) => `${gameType}/${gameId}`;
const seat = (stage: Stage, userId: number) => `${key(stage)}/${userId}`;
const start = ({ gameId }: Stage) => Number(String(gameId).split('_').at(-1)) + untilPlay;
