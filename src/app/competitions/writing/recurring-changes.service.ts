import { inject, Service } from '@angular/core';
import { serverClock } from '#app/core/state/server-clock';
import type { Recurrence } from './competition-payload';
import { calculateRecurringDates } from './recurrence';
import { SnackbarService } from './snackbar.service';

function laterDates({ recurring, startTs, endTs, recurringPeriod, recurringUntilTs }: Recurrence) {
  if (!recurring || !startTs || !endTs || !recurringUntilTs) return [];
  return calculateRecurringDates(startTs, endTs, recurringPeriod, recurringUntilTs);
}

/** Tells the teacher how many battles a save has added or deleted. */
@Service()
export class RecurringChangesService {
  private readonly snackbarService = inject(SnackbarService);

  showCreationMessage(battle: Recurrence): void {
    this.tell(laterDates(battle).length + 1);
  }

  handleRecurringChanges(previous: Recurrence, current: Recurrence): void {
    const isStopped = previous.recurring && !current.recurring;
    // When a series is stopped, only battles that haven't begun are deleted.
    const before = laterDates(previous).filter(({ start }) => !isStopped || start > serverClock.now());
    const added = laterDates(current).length - before.length;
    if (added || !previous.recurring === !current.recurring) this.tell(added);
  }

  /** @param added the number of new battles; it is negative when battles were deleted */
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
