/*
 * Opens the dialogs that rename a battle, change its icon or delete it, and passes the outcome on
 * to the lists. For a new name or icon, the dialog calls back through its data into confirmUpdate,
 * which saves first and changes the lists afterwards. For a deletion, the dialog itself has the
 * battles deleted and closes with a result, from which deleteBattle works out what to take off the
 * lists. Both ways send a function through CompetitionService.changed, which listedBattles applies
 * at once before it loads the list anew.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { curveApostrophes } from '#app/competitions/battle-name';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { SnackbarService } from '#app/competitions/writing/snackbar.service';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { CompetitionDeleteDialogComponent } from './competition-delete-dialog.component';
import { CompetitionDeleteRecurringDialogComponent } from './competition-delete-recurring-dialog.component';
import { CompetitionIconEditComponent, type IconEditData } from './competition-icon-edit.component';
import { CompetitionNameEditComponent, type NameEditData } from './competition-name-edit.component';
import { concernedBy, type SeriesDeletion } from './series-deletion';

/**
 * Spread first into a dialog's config, so that later keys win: the icon dialog is 720px wide
 * instead of 560px.
 */
const frame = { width: '560px', maxWidth: '100vw', panelClass: 'surface-rounded-t-md' };

/** Renames a battle, changes its icon or deletes it, each through a dialog. The lists hear of it as soon as it is saved. */
@Service()
export class BattleEditingService {
  private readonly api = inject(CompetitionApi);
  private readonly competitions = inject(CompetitionService);
  private readonly dialog = inject(DialogService);
  private readonly snackbarService = inject(SnackbarService);

  editName(battle: Competition): void {
    const data: NameEditData = {
      name: battle.name,
      recurring: !!battle.recurringPeriod,
      // The apostrophes are curved within the change itself, so the server and the lists get the
      // same name.
      save: ({ changeAll, name }) => this.confirmUpdate(battle, () => ({ name: curveApostrophes(name) }), changeAll),
    };
    this.dialog.open(CompetitionNameEditComponent, { ...frame, data, autoFocus: 'input' });
  }

  editIcon(battle: Competition): void {
    const data: IconEditData = {
      iconName: battle.settings.iconName,
      recurring: !!battle.recurringPeriod,
      // A change replaces `settings` as a whole, so the other settings of the record at hand are
      // spread in first. In a changed series, the listed battles thus keep their own.
      save: ({ changeAll, iconName }) =>
        this.confirmUpdate(battle, ({ settings }) => ({ settings: { ...settings, iconName } }), changeAll),
    };
    this.dialog.open(CompetitionIconEditComponent, { ...frame, width: '720px', data });
  }

  async deleteBattle(battle: Competition): Promise<void> {
    const config = { ...frame, data: battle };
    const dialog = battle.recurringPeriod
      ? this.dialog.open(CompetitionDeleteRecurringDialogComponent, config)
      : this.dialog.open(CompetitionDeleteDialogComponent, config);
    // By the time the dialog has faded out, the list is without the battle.
    const result: Pick<SeriesDeletion, 'count' | 'scope'> | true | undefined = await firstValueFrom(
      dialog.beforeClosed(),
    );
    // Cancelling closes the dialog without a result, and the lists stay as they are.
    if (!result) return;
    // Where the battle belongs to no series, there was nothing to choose, and the dialog has closed with true.
    const { count, scope } = result === true ? ({ count: 1, scope: 'current' } as const) : result;
    const isDeleted = concernedBy(battle, scope);
    this.competitions.changed.next((listed) => listed.filter((other) => !isDeleted(other)));
    this.snackbarService.showMessage(count === 1 ? 'competition.battleDeleted' : 'competition.battlesDeleted', {
      count,
    });
  }

  /** Saves a change of this battle or, with `changeAll`, of its whole series. */
  private async confirmUpdate(
    battle: Competition,
    changeOf: (battle: Competition) => Partial<Competition>,
    changeAll?: boolean,
  ): Promise<void> {
    // The record is sent whole, so the change is laid over what `latest` gives, not over the
    // battle from the list. If this or the saving fails, the error goes back to the dialog, and
    // the lists stay unchanged.
    const latest = await this.api.latest(battle);
    const changed = { ...latest, ...changeOf(latest) };
    const isSingle = battle.recurringPeriod && !changeAll;
    // Battle 3 of a series with parent 1 is saved under 3 when changed alone, and under 1 with
    // `changeAll`. A battle without a parent goes by its own id.
    await (isSingle
      ? this.api.updateRecurringCompetitionInstanceInfo(battle.id, changed)
      : this.api.updateCompetitionInfo(battle.recurringParentId ?? battle.id, changed));
    const isChanged = concernedBy(battle, isSingle ? 'current' : 'all');
    this.competitions.changed.next((listed) =>
      listed.map((other) => (isChanged(other) ? { ...other, ...changeOf(other) } : other)),
    );
    this.snackbarService.showMessage('competition.changesSaved');
  }
}
