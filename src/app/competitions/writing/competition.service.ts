import { inject, Service } from '@angular/core';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { CompetitionDraftService } from './competition-draft.service';
import { type CompetitionValue, transformFormValue } from './competition-payload';

/** Writes battles. Every operation rejects when its call fails. */
@Service()
export class CompetitionService {
  private readonly api = inject(CompetitionApi);
  private readonly drafts = inject(CompetitionDraftService);

  async createCompetition(value: CompetitionValue): Promise<Competition> {
    this.drafts.isBeingMade = true;
    try {
      const battle = await this.api.createCompetition(transformFormValue(value));
      // The battle exists now: told of a failure, the teacher would make a second one.
      await this.drafts.discardDraft();
      return battle;
    } finally {
      this.drafts.isBeingMade = false;
    }
  }

  /** Also for a battle that doesn't recur. */
  async updateRecurringCompetiton(id: number, value: CompetitionValue): Promise<void> {
    await this.api.updateRecurringInstance(id, transformFormValue(value));
  }

  async updateAllRecurringCompetitons(id: number, value: CompetitionValue): Promise<void> {
    await this.api.updateAllRecurring(id, transformFormValue(value));
  }

  async deleteRecurringInstance(id: number, value: CompetitionValue): Promise<void> {
    await this.api.deleteRecurringInstance(id, transformFormValue(value));
  }

  async deleteCurrentAndUpcoming(id: number, value: CompetitionValue): Promise<void> {
    await this.api.deleteCurrentAndUpcoming(id, transformFormValue(value));
  }

  async deleteAllUpcoming(id: number, value: CompetitionValue): Promise<void> {
    await this.api.deleteAllUpcoming(id, transformFormValue(value));
  }

  async deleteAll(id: number, value: CompetitionValue): Promise<void> {
    await this.api.deleteAll(id, transformFormValue(value));
  }
}
