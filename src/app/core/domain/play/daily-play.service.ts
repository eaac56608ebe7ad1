import { computed, effect, inject, Service, signal, untracked } from '@angular/core';
import { modeOf, slugOf } from '#app/core/config/game-mode-names';
import { isInSchoolHours, mayBePlayed } from '#app/core/domain/school-hours';
import { sessionGameType } from '#app/core/domain/session-game-type';
import type { SessionRecord } from '#app/core/domain/session-record';
import { NestService } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import type { DailyPlayStats } from './daily-play-stats';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { tickingClock } from '#app/core/display/ticking-clock';
import { serverClock } from '#app/core/state/server-clock';

/** How long figures count as fresh. An answer may take as long. */
const ttlMs = 60_000;
/** How long a game waits for the figures before it starts without them. */
const patienceMs = 4000;

/** Knows how much a pupil has played today, and what is left of the school's limit. For other users it does nothing. */
@Service()
export class DailyPlayService {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);

  readonly stats = signal<DailyPlayStats | null>(null);
  /** The pupil and the day that the figures belong to. */
  private owner = '';
  private lastFetchedAt = 0;
  private pending: Promise<DailyPlayStats | null> | null = null;
  /**
   * Seconds of finished games that the server's figure may not include yet. A refresh leaves them; they go with the next
   * game once that figure has overtaken them.
   */
  private readonly notedSeconds = signal(0);
  /** The server's last figure before these games. */
  private readonly notedBaseline = signal(0);
  /** Rises when a pop-up is dismissed: whatever is computed from that is then worked out anew. */
  private readonly popupDismissals = signal(0);

  readonly effectiveSecondsPlayed = computed(() =>
    Math.max(this.stats()?.secondsPlayed ?? 0, this.notedBaseline() + this.notedSeconds()),
  );
  readonly limitActive = computed(() => this.stats()?.limit.active ?? false);
  readonly limitMinutes = computed(() => this.stats()?.limit.minutes ?? 0);
  readonly minutesPlayed = computed(() => Math.floor(this.effectiveSecondsPlayed() / 60));
  readonly playedUnderAMinute = computed(() => this.effectiveSecondsPlayed() > 0 && this.minutesPlayed() < 1);
  readonly limitReached = computed(
    () => this.limitActive() && this.effectiveSecondsPlayed() >= this.limitMinutes() * 60,
  );
  /** How much of the limit is used, in per cent. A suspended limit shows its share too, though it is never reached. */
  readonly percentOfLimitUsed = computed(() => {
    const limit = this.stats()?.limit;
    if (!limit?.minutes || !(limit.active || limit.suspended)) return 0;
    return Math.min(100, Math.round((this.effectiveSecondsPlayed() / (limit.minutes * 60)) * 100));
  });

  constructor() {
    const now = tickingClock(60_000);
    const day = computed(() => now() && this.schoolDay());
    effect(() => {
      day();
      // A tablet may lie open overnight, on a page that says that yesterday's time is up.
      untracked(() => {
        if (this.stats()) void this.refresh();
      });
    });
  }

  /**
   * Gives the figures, at most a minute old. When the server does not answer, they are the last known ones.
   * @param force asks the server even if the figures are fresh, but not while a request is under way
   */
  refresh(force = false): Promise<DailyPlayStats | null> {
    if (!this.store.isStudent) return Promise.resolve(null);
    this.startAfresh();
    if (this.pending) return this.pending;
    if (!force && this.stats() && Date.now() - this.lastFetchedAt < ttlMs) return Promise.resolve(this.stats());
    return (this.pending = this.fetch(this.owner));
  }

  /**
   * Adds a finished game to the figures at once, until the server's figure includes it. A limit for outside school
   * doesn't count lessons. Games of a fixed number of questions wait for the server's figure.
   * @param seconds how long the game took; it only counts where the player ends it
   */
  notePlayedGame(slug: string, seconds = 0): void {
    if (!this.store.isStudent || !this.limitActive()) return;
    if (this.stats()?.limit.outOfHoursOnly && isInSchoolHours(this.store.org, this.schoolTime())) return;
    const end = modeOf(slug)?.end;
    if (end === 'questions') return;
    const played = end === 'player' ? Math.floor(seconds) : this.nominalGameSeconds(slug);
    if (!(played > 0)) return;
    const serverFigure = this.stats()?.secondsPlayed ?? 0;
    if (serverFigure > this.notedBaseline() + this.notedSeconds()) {
      this.notedBaseline.set(serverFigure);
      this.notedSeconds.set(0);
    }
    this.notedSeconds.update((noted) => noted + played);
  }

  /** Seconds that a whole game of the mode takes. */
  nominalGameSeconds(slug: string): number {
    const length = this.store.appInfo.gameLength || 60;
    const end = modeOf(slug)?.end;
    if (end === 'garageTime') return length * (Number(this.store.settings[end]) || 1);
    return typeof end === 'number' ? end * length : length;
  }

  /** Whether a session set by a teacher still lets the pupil play this mode past the limit. */
  sessionOpenFor(slug: string | null | undefined): boolean {
    if (!slug || !this.stats()?.sessionGameTypes?.includes(slug)) return false;
    const sessions = this.store.userSessions;
    if (!sessions) return true;
    const isOfMode = ({ game_type }: SessionRecord) => game_type === sessionGameType(slug);
    const toDo = sessions.active.filter(isOfMode);
    // Sessions for outside school hours don't open the mode during school hours.
    if (toDo.length) return toDo.some((session) => mayBePlayed(session, this.store.org, this.schoolTime()));
    return !sessions.completed.some(isOfMode);
  }

  /** Whether the pupil may not play this mode: today's time is used up, and no session set by a teacher opens it. */
  blocks(slug: string | null | undefined): boolean {
    return this.store.isStudent && this.limitReached() && !this.sessionOpenFor(slug);
  }

  /** Whether there is time for one more game only, and the pupil hasn't been told yet. */
  isLastGame(slug: string | null | undefined): boolean {
    if (!this.store.isStudent || !this.limitActive() || this.blocks(slug)) return false;
    const secondsLeft = this.limitMinutes() * 60 - this.effectiveSecondsPlayed();
    return secondsLeft > 0 && secondsLeft <= 60 && !this.popupDismissedToday('lastGame');
  }

  popupDismissedToday(popup: string): boolean {
    this.popupDismissals();
    try {
      return localStorage.getItem(this.popupKey(popup)) === this.today();
    } catch {
      return false;
    }
  }

  dismissPopup(popup: string): void {
    try {
      localStorage.setItem(this.popupKey(popup), this.today());
    } catch {
      // If this can't be stored, the pop-up shows again; nothing else depends on it.
    }
    this.popupDismissals.update((count) => count + 1);
  }

  popupKey(popup: string): string {
    return `dw-popup-${popup}-${this.store.user?.id ?? 0}`;
  }

  /** Today's date in UTC, as "YYYY-MM-DD". */
  today(): string {
    return new Date(serverClock.now()).toISOString().slice(0, 10);
  }

  /** Sets example figures, for the staff's preview of the pupil's wellbeing screens. */
  loadSample(minutes: number): void {
    this.stats.set({
      secondsPlayed: minutes * 60,
      gamesPlayed: 14,
      gameTypesPlayed: 3,
      questionsAnswered: 210,
      correctAnswers: 189,
      coinsEarned: 420,
      limit: { active: true, minutes, suspended: false, outOfHoursOnly: false },
      sessionGameTypes: [],
    });
  }

  /** Forgets all figures when another pupil has signed in, or when a new day has begun at the school. */
  private startAfresh(): void {
    const owner = `${this.store.user?.id ?? ''} ${this.schoolDay()}`;
    if (owner === this.owner) return;
    this.owner = owner;
    this.stats.set(null);
    this.lastFetchedAt = 0;
    this.notedSeconds.set(0);
    this.notedBaseline.set(0);
    this.pending = null;
  }

  private schoolDay(): string {
    return this.schoolTime().format('YYYY-MM-DD');
  }

  private schoolTime(): Dayjs {
    return DateFactory.now(this.store.org?.tzLocation);
  }

  private async fetch(owner: string): Promise<DailyPlayStats | null> {
    await withTimeout(this.ask(owner), 'daily play', patienceMs).catch(() => undefined);
    return owner === this.owner ? this.stats() : null;
  }

  /**
   * Asks the server. `pending` stays until the answer comes, so nobody asks twice, and the waiting in `fetch` happens
   * only once.
   */
  private async ask(owner: string): Promise<void> {
    const answer = this.nest.get<DailyPlayStats>('userstats/daily-play');
    const stats = await withTimeout(answer, 'daily play', ttlMs).catch(() => null);
    if (owner !== this.owner) return;
    this.pending = null;
    if (!stats) return;
    this.lastFetchedAt = Date.now();
    this.stats.set({ ...stats, sessionGameTypes: stats.sessionGameTypes?.map(slugOf) });
  }
}
