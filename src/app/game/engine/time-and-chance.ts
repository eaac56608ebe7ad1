import { InjectionToken } from '@angular/core';
import { asyncScheduler, type SchedulerLike } from 'rxjs';

/** Runs the clocks and pauses of all games and measures their answers. Setting the device's clock doesn't move it. */
export const GAME_SCHEDULER = new InjectionToken<SchedulerLike>('clock of the games', {
  factory: () => ({
    now: () => Math.round(performance.now()),
    schedule: asyncScheduler.schedule.bind(asyncScheduler) as SchedulerLike['schedule'],
  }),
});

/** Uniform in [0, 1). */
export const GAME_RANDOM = new InjectionToken<() => number>('chance in the games', { factory: () => Math.random });
