import { inject, Service } from '@angular/core';
import type { JammingChoice } from '#app/core/state/user-settings';
import { Play2Store } from '#app/core/storage/play2.store';
import { StatsService } from '#app/game/stats/stats.service';

export const defaultJammingChoice = (): JammingChoice => ({
  multiplication: true,
  division: true,
  tables: [10],
  amount: 10,
});

/** Coins for a correct answer: four for each operator. */
export const jammingCoins = ({ multiplication, division }: Pick<JammingChoice, 'multiplication' | 'division'>) =>
  multiplication && division ? 8 : 4;

/** Tables that are closed to pupils who know them well, where the school wants it so. */
const closable = [10, 5, 2, 11];
/** Milliseconds: a pupil whose mean answer time for a table is lower knows it well. */
const fluent = 2600;

/** Finds out which tables a pupil may practise in Jamming. */
@Service()
export class JammingTablesService {
  private readonly play2Store = inject(Play2Store);
  private readonly stats = inject(StatsService);

  /** Tables whose multiplications are too easy for the pupil. Rejects when the device's storage fails. */
  async closedTables(): Promise<number[]> {
    const settings = await this.play2Store.settings;
    if (!settings?.['disabledJammingTablesAllowed']) return [];
    const heats = await this.stats.getSpecificUserTableHeats(closable);
    return heats.filter(({ speed }) => speed && speed < fluent).map(({ table }) => table);
  }
}
