import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { curveApostrophes } from '#app/competitions/battle-name';
import { SnackbarService } from '#app/competitions/writing/snackbar.service';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { CompetitionDeleteDialogComponent } from './competition-delete-dialog.component';
import { CompetitionDeleteRecurringDialogComponent } from './competition-delete-recurring-dialog.component';
import { CompetitionIconEditComponent, type IconEditData } from './competition-icon-edit.component';
import { CompetitionNameEditComponent, type NameEditData } from './competition-name-edit.component';

const frame = { width: '560px', maxWidth: '100vw', panelClass: 'surface-rounded-t-md' };

/**
 * Renames a battle, changes its icon or deletes it, each through a dialog. It doesn't change the record: the list is
 * loaded anew.
 */
@Service()
export class BattleEditingService {
  private readonly api = inject(CompetitionApi);
  private readonly dialog = inject(DialogService);
  private readonly snackbarService = inject(SnackbarService);

  /** @param saved is called once the name is saved, even if the dialog was closed before that */
  editName(battle: Competition, saved: () => void): void {
    const data: NameEditData = {
      name: battle.name,
      recurring: !!battle.recurringPeriod,
      save: ({ changeAll, name }) =>
        this.confirmUpdate(battle, () => ({ name: curveApostrophes(name) }), changeAll).then(saved),
    };
    this.dialog.open(CompetitionNameEditComponent, { ...frame, data, autoFocus: 'input' });
  }

  editIcon(battle: Competition, saved: () => void): void {
    const data: IconEditData = {
      iconName: battle.settings.iconName,
      recurring: !!battle.recurringPeriod,
      save: ({ changeAll, iconName }) =>
        this.confirmUpdate(battle, ({ settings }) => ({ settings: { ...settings, iconName } }), changeAll).then(saved),
    };
    this.dialog.open(CompetitionIconEditComponent, { ...frame, width: '720px', data });
  }

  /** Gives true if anything was deleted. */
  async deleteBattle(battle: Competition): Promise<boolean> {
    const config = { ...frame, data: battle };
    const dialog = battle.recurringPeriod
      ? this.dialog.open(CompetitionDeleteRecurringDialogComponent, config)
      : this.dialog.open(CompetitionDeleteDialogComponent, config);
    const result: { count: number } | true | undefined = await firstValueFrom(dialog.afterClosed());
    const count = result === true ? 1 : result?.count;
    if (!count) return false;
    this.snackbarService.showMessage(count === 1 ? 'competition.battleDeleted' : 'competition.battlesDeleted', {
      count,
    });
    return true;
  }

  private async confirmUpdate(
    battle: Competition,
    changeOf: (latest: Competition) => Partial<Competition>,
    changeAll?: boolean,
  ): Promise<void> {
    const latest = await this.api.latest(battle);
    const changed = { ...latest, ...changeOf(latest) };
    await (battle.recurringPeriod && !changeAll
      ? this.api.updateRecurringCompetitionInstanceInfo(battle.id, changed)
      : this.api.updateCompetitionInfo(battle.recurringParentId ?? battle.id, changed));
    this.snackbarService.showMessage('competition.changesSaved');
  }
}
