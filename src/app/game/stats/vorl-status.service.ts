import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

interface VorlStatusLevel {
  /** Whole seconds for a question up to which the level is reached. The last level is for everybody slower. */
  speed: number | '10s+';
  /** Text key of the status, as the edition names it. */
  name: string;
  /** File name of the picture in assets/images/Trophy/. */
  icon: string;
}

const icons = [
  'Vorl-Hero.png',
  'Vorl-Legend.png',
  'Vorlant.png',
  'Headliner.png',
  'Support-Act.png',
  'Breakthrough-Artisit.png',
  'Unsigned-Act.png',
  'Gigger.png',
  'Busker.png',
  'Garage-Vorler.png',
  'Wannabe.png',
];

/** The level that belongs to a speed, from 1 to 11. A pupil without a speed has the last one. */
export function statusLevel(seconds: number | string | null | undefined): number {
  const level = Math.ceil(Number(seconds));
  return level >= 1 && level <= icons.length ? level : icons.length;
}

/** The levels that pupils reach by their speed in Studio games. */
@Service()
export class VorlStatusService {
  private readonly store = inject(AppStore);

  readonly originalStatuses: readonly VorlStatusLevel[] = icons.map((icon, index) => ({
    speed: index + 1 < icons.length ? index + 1 : '10s+',
    name: this.nameOf(index + 1),
    icon,
  }));

  getStatus(speed: number | string | null | undefined): VorlStatusLevel {
    return this.originalStatuses[statusLevel(speed) - 1];
  }

  nameOf(level: number): string {
    return this.store.vorlStatuses[level];
  }
}
