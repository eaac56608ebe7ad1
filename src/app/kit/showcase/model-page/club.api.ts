/*
 * Keeps example clubs in memory and answers calls to list, save and delete them after a short
 * delay. Each call first goes through one shared wait, where the chosen state decides whether it
 * goes on, fails or never ends. Changes build a new array, so the examples stay intact and can be
 * put back when a state begins.
 */
import { Injectable, signal } from '@angular/core';

export const clubDays = ['mon', 'tue', 'wed', 'thu', 'fri'] as const;

interface ClubDetails {
  name: string;
  day: (typeof clubDays)[number];
  places: number;
}

export interface Club extends ClubDetails {
  id: number;
  /** Seconds for a question; none before the first game. */
  speed: number | null;
  coins: number;
}

export const exampleStates = ['filled', 'empty', 'waiting', 'failed'] as const;
type ExampleState = (typeof exampleStates)[number];

const answerMs = 400;
const names = [
  'Allegro',
  'Backbeat',
  'Chorus',
  'Downbeat',
  'Encore',
  'Fanfare',
  'Groove',
  'Harmony',
  'Intro',
  'Jive',
  'Kazoo',
  'Legato',
];
/**
 * The index alone decides the figures, so they are the same each time. Index 2 gives id 3, wed, 8
 * + 14 = 22 places, a speed of 1.5 + 26 / 4 = 8 and 640 + 15838 = 16478 coins.
 */
const examples = names.map((name, index): Club => ({
  id: index + 1,
  name: `${name} Club`,
  day: clubDays[index % clubDays.length] ?? 'mon',
  places: 8 + ((index * 7) % 25),
  speed: 1.5 + ((index * 13) % 40) / 4,
  coins: 640 + ((index * 7919) % 21_000),
}));

/**
 * Stands where a real page has its client of the service: it answers from memory, in the way that the showcase asks
 * for.
 */
@Injectable()
export class ClubApi {
  readonly state = signal<ExampleState>('filled');
  private clubs = examples;
  private lastId = examples.length;

  begin(state: ExampleState): void {
    this.clubs = state === 'empty' ? [] : examples;
    this.state.set(state);
  }

  async list(): Promise<Club[]> {
    await this.answer();
    return this.clubs;
  }

  /** @param id none for a new club */
  async save(details: ClubDetails, id?: number): Promise<void> {
    await this.answer();
    // Ids start at 1, so a plain truth test tells an edit from an addition. The first added club
    // gets 13, after the twelve examples.
    this.clubs = id
      ? this.clubs.map((club) => (club.id === id ? { ...club, ...details } : club))
      : [{ ...details, id: ++this.lastId, speed: null, coins: 0 }, ...this.clubs];
  }

  async delete(id: number): Promise<void> {
    await this.answer();
    this.clubs = this.clubs.filter((club) => club.id !== id);
  }

  private answer(): Promise<void> {
    // Read before the timer starts, so a later switch doesn't change how this call ends.
    const state = this.state();
    return new Promise((resolve, reject) => {
      // The promise is never settled, which keeps the caller loading.
      if (state === 'waiting') return;
      setTimeout(() => (state === 'failed' ? reject(new Error('The example fails on purpose')) : resolve()), answerMs);
    });
  }
}
