import { inject, Service } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';

export interface VorlslamFilter {
  mathsBands: number[];
  pastoralBands: number[];
  yeargroup: number | null;
  status: 'any' | 'pending' | 'completed';
}

/** One challenge. The downloaded file has more fields of it than the table shows. */
export interface VorlslamRow {
  id: number;
  challengerId: number;
  challengeeId: number;
  /** Missing if the player has left the school. */
  challengerName?: string | null;
  challengeeName?: string | null;
  challengerScore?: number | null;
  challengeeScore?: number | null;
  status: string;
  dateCreated: string;
}

interface VorlslamPage {
  items: VorlslamRow[];
  meta: { currentPage: number; totalItems: number; itemsPerPage: number };
}

const pageSize = 25;
const unlessEmpty = (ids: number[]) => (ids.length ? ids : null);

/** The calls for the Vorl Slams of the signed-in user's school. */
@Service()
export class VorlslamsApi {
  private readonly game = inject(GameApi);
  private readonly store = inject(AppStore);

  /** Gives a page of challenges. If deletions have left fewer pages than that, it gives the last one. */
  async page(filter: VorlslamFilter, page: number): Promise<VorlslamPage> {
    const answer = await this.ask(filter, page, pageSize);
    const last = Math.max(1, Math.ceil(answer.meta.totalItems / pageSize));
    return !answer.items.length && last < page ? this.ask(filter, last, pageSize) : answer;
  }

  async all(filter: VorlslamFilter): Promise<VorlslamRow[]> {
    return (await this.ask(filter, 1, Number.MAX_SAFE_INTEGER)).items;
  }

  delete(ids: readonly number[]): Promise<unknown> {
    return answerOf(this.game.deleteVorlslams(this.store.org!.id, ids));
  }

  private ask(filter: VorlslamFilter, page: number, size: number): Promise<VorlslamPage> {
    return this.game.getPaginatedVorlslamsForOrganisation(this.store.org!.id, page, size, {
      ...filter,
      mathsBands: unlessEmpty(filter.mathsBands),
      pastoralBands: unlessEmpty(filter.pastoralBands),
    });
  }
}
