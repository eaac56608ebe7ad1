import { Injectable } from '@angular/core';
import { tickingClock } from '#app/core/display/ticking-clock';

/** The time for all panels of a list, so that a battle starts, closes and ends before the pupil's eyes. */
@Injectable()
export class BattleClock {
  /** Milliseconds; up to a second old. */
  readonly now = tickingClock();
}
