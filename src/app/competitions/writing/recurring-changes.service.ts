import { inject, Service } from '@angular/core';
import { serverClock } from '#app/core/state/server-clock';
import type { Recurrence } from './competition-payload';
import { calculateRecurringDates } from './recurrence';
import { SnackbarService } from './snackbar.service';

function laterDates({ recurring, startTs, endTs, recurringPeriod, recurringUntilTs }: Recurrence) {
  if (!recurring || !startTs || !endTs || !recurringUntilTs) return [];
  return calculateRecurringDates(startTs, endTs, recurringPeriod, recurringUntilTs);
}

/** Says how many battles a save has made or taken away. */
@Service()
export class RecurringChangesService {
  private readonly snackbarService = inject(SnackbarService);

  showCreationMessage(battle: Recurrence): void {
    this.tell(laterDates(battle).length + 1);
  }

  handleRecurringChanges(previous: Recurrence, current: Recurrence): void {
    const isStopped = previous.recurring && !current.recurring;
    // Stopping a series leaves the battles that have begun.
    const before = laterDates(previous).filter(({ start }) => !isStopped || start > serverClock.now());
    const added = laterDates(current).length - before.length;
    if (added || !previous.recurring === !current.recurring) this.tell(added);
  }

  /** @param added below 0 for deleted ones */
  tell(added: number): void {
    if (!added) {
      this.snackbarService.showMessage('competition.changesSaved');
      return;
    }
    const count = Math.abs(added);
    const [one, several] =
      added > 0
        ? ['competition.battleCreated', 'competition.battlesCreated']
        : ['competition.battleDeleted', 'competition.battlesDeleted'];
    this.snackbarService.showMessage(count === 1 ? one : several, { count });
  }
}
