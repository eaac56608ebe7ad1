import { Injectable } from '@angular/core';
import { tickingClock } from '#app/core/display/ticking-clock';

/** The time for all panels of a list. It ticks, so that a battle starts, closes and ends while the pupil looks on. */
@Injectable()
export class BattleClock {
  /** The time in milliseconds; it may be a second old. */
  readonly now = tickingClock();
}
