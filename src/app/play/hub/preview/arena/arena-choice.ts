import { inject, Service, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { BandService } from '#app/core/domain/band.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { defaultArenaTables } from '#app/play/modes/arena/arena-tables';
import type { ArenaBand } from '#app/play/modes/live/stages/live-stage';

type UserArena = 'maths' | 'pastoral' | 'wholeSchool';

/** Whom the user races in the Arena, and on which tables. Each preview provides its own. */
@Service({ autoProvided: false })
export class ArenaChoice {
  private readonly store = inject(AppStore);
  private readonly bands = inject(BandService);
  private readonly gameApi = inject(GameApi);

  readonly userArena = signal<UserArena>('maths');
  readonly selectedBand = signal<ArenaBand | null>(null);
  /** The chosen class with its tables; it changes only once they are known. */
  readonly selectedBand$ = new BehaviorSubject<ArenaBand | null>(null);

  private readonly pastoralTables = new Map<number, number[]>();

  /** Chooses the class that the user would most likely race. Rejects when a pupil's classes can't be had. */
  async selectDefaultBand(): Promise<void> {
    const { store } = this;
    if (!store.isStudent) {
      const maths = store.favMathsBands?.[0] ?? store.mathsBands?.[0] ?? store.studentMaths;
      if (maths) return this.selectBand('maths', this.group() ?? maths);
      return this.selectBand('pastoral', store.favPastoralBands?.[0] ?? store.pastoralBands?.[0] ?? null);
    }
    await this.bands.loadStoreUserBands();
    return this.arenaBand(store.studentMaths ? 'maths' : 'pastoral');
  }

  /** Chooses the pupil's own class of this kind; where there is none, the family or the tutor's group. */
  arenaBand(arena: UserArena): Promise<void> {
    const own = { maths: this.store.studentMaths, pastoral: this.store.studentPastoral, wholeSchool: null };
    return this.selectBand(arena, own[arena] ?? this.group());
  }

  /** @param band null for the whole school */
  async selectBand(arena: UserArena, band: ArenaBand | null): Promise<void> {
    this.userArena.set(band ? arena : 'wholeSchool');
    this.selectedBand.set(band);
    const tables = band && arena === 'pastoral' ? await this.tablesOf(band) : this.store.userStats.scheduledTables;
    if (this.selectedBand() !== band) return;
    // Choosing the same class again leaves the pupil's place on its stage.
    if (band?.id === this.selectedBand$.value?.id) return;
    this.selectedBand$.next(band && { id: band.id, name: band.name, tables });
  }

  private async tablesOf({ id, tables }: ArenaBand): Promise<number[]> {
    let known = tables?.length ? tables : this.pastoralTables.get(id);
    try {
      known ??= await answerOf(this.gameApi.pastoralTables<number[]>(this.store.user?.id ?? 0, id));
      this.pastoralTables.set(id, known);
    } catch (reason) {
      console.warn('The tables of the class are unknown; 2 to 12 are played', reason);
    }
    return known?.length ? known : [...defaultArenaTables];
  }

  /** A family, or a tutor's pupils, who race as one group. */
  private group(): ArenaBand | null {
    const { org, isFamily, isTutor } = this.store;
    return org && (isFamily || isTutor) ? { id: org.id, name: org.name ?? '' } : null;
  }
}
