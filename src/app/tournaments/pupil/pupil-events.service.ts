import { inject, Service } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import type { ViruEvent, ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { rolePrefix } from '#app/shell/routes/role-prefix';

/** A custom event, or a national event with the results of the school's classes. */
export type PupilEvent = ViruEvent | ViruResults;

export type EventView = 'active' | 'future' | 'completed';

export const isCustom = (event: PupilEvent): event is ViruEvent => !!event.isCustomViru;

/**
 * Picks and sorts the events of one view. Events that are over begin with the latest to end, others with the first to
 * start.
 */
export function eventsIn(view: EventView, events: readonly PupilEvent[]): PupilEvent[] {
  if (view === 'completed') return events.toSorted((one, other) => other.end - one.end);
  return events
    .filter(({ status }) => status === (view === 'active' ? 'present' : 'future'))
    .sort((one, other) => one.start - other.start);
}

/** Loads the tournaments in which the signed-in user's school takes part. */
@Service()
export class PupilEventsService {
  private readonly api = inject(ViruApi);
  private readonly store = inject(AppStore);

  /** The events in play and those to come arrive in the same answer. */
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
