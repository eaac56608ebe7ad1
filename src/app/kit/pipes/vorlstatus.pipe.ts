import { inject, Pipe, type PipeTransform } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

const lastLevel = 11;

/** From a Studio speed, seconds for a question, to the key of its status; shown with `COMMON.speedStatuses`. */
@Pipe({ name: 'vorlstatus' })
export class VorlstatusPipe implements PipeTransform {
  private readonly store = inject(AppStore);

  /** @param special the status that staff gave a person, of which only "SUVHE" counts; left out altogether, the signed-in user's own counts */
  transform(speed: unknown, variant?: 'full' | 'baseline' | null, ...special: [(string | null)?]): string {
    const status = special.length ? special[0] : this.store.user?.vorlant_status;
    if (variant !== 'baseline' && status === 'SUVHE') return variant === 'full' ? 'suvheFull' : 'suvhe';
    if (speed == null || speed === 'x' || Number(speed) === 0 || Number(speed) === 999) {
      return this.store.isMerrowin ? 'beginner' : 'newArtist';
    }
    const level = Math.ceil(Number(speed));
    if (Number.isNaN(level)) return '';
    return this.store.vorlStatuses[level > 0 && level < lastLevel ? level : lastLevel];
  }
}
