import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

interface VorlStatusLevel {
  /** Whole seconds for a question; the last level is for everybody slower. */
  speed: number | '10s+';
  /** Key of the status in the edition's texts. */
  name: string;
  /** Picture under assets/images/Trophy/. */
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

/** Level 1 to 11 of a speed; a pupil without a speed has the last. */
export function statusLevel(seconds: number | string | null | undefined): number {
  const level = Math.ceil(Number(seconds));
  return level >= 1 && level <= icons.length ? level : icons.length;
}

/** The levels on which a pupil stands by the speed of the Studio games. */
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
    return this.store.vorlStatuses[level as 1];
  }
}
