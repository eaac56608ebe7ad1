import { InjectionToken } from '@angular/core';
import { asyncScheduler, type SchedulerLike } from 'rxjs';

/** The clock of all games: tells the time and runs clocks and pauses. */
export const GAME_SCHEDULER = new InjectionToken<SchedulerLike>('clock of the games', {
  factory: () => asyncScheduler,
});

/** Uniform in [0, 1). */
export const GAME_RANDOM = new InjectionToken<() => number>('chance in the games', { factory: () => Math.random });
