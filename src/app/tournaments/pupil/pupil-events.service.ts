import { inject, Service } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import type { ViruEvent, ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { rolePrefix } from '#app/shell/routes/role-prefix';

/** A custom event, or a national one with the results of its classes. */
export type PupilEvent = ViruEvent | ViruResults;

export type EventView = 'active' | 'future' | 'completed';

export const isCustom = (event: PupilEvent): event is ViruEvent => !!event.isCustomViru;

/**
 * What a view shows of its answer: the latest to end first when they are over, else the first to start.
 * @param now Unix seconds
 */
export function eventsIn(view: EventView, events: readonly PupilEvent[], now = serverClock.now() / 1000): PupilEvent[] {
  if (view === 'completed') return events.toSorted((one, other) => other.end - one.end);
  return events
    .filter(({ start }) => (view === 'active' ? start < now : start > now))
    .sort((one, other) => one.start - other.start);
}

/** The tournaments that the signed-in user's school takes part in. */
@Service()
export class PupilEventsService {
  private readonly api = inject(ViruApi);
  private readonly store = inject(AppStore);

  /** Running and coming events arrive in one answer. */
  load(view: EventView): Promise<PupilEvent[]> {
    const userId = Number(this.store.user?.id);
    return answerOf(
      view === 'completed' ? this.api.competitionOldResults(userId) : this.api.competitionResults(userId),
    );
  }

  pageOf({ id }: PupilEvent): string {
    return `${rolePrefix(this.store)}/tournaments/topofthevorls/${id}`;
  }
}
