import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import { curveApostrophes } from '#app/competitions/battle-name';
import { statusOf } from '#app/competitions/battle-rules';
import type { Competition, CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { CompetitionDraftService } from './competition-draft.service';
import { type CompetitionValue, transformFormValue } from './competition-payload';
import { battlesOf } from './listed-series';

type ListChange = (listed: readonly Competition[]) => readonly Competition[];

/** Makes, changes and deletes battles. Every method rejects when its call fails. */
@Service()
export class CompetitionService {
  private readonly api = inject(CompetitionApi);
  private readonly store = inject(AppStore);
  private readonly drafts = inject(CompetitionDraftService);

  /**
   * Tells the lists that battles were made or changed, even if the teacher has gone on to another tab meanwhile. What was
   * saved of a listed battle comes along, or a function that makes the change in a list.
   */
  readonly changed = new Subject<{ battle: Competition; saved: CompetitionPayload } | ListChange | void>();

  /** @param triesAgain is asked after each failure whether to try again, as long as the same teacher is signed in */
  async createCompetition(
    value: CompetitionValue,
    triesAgain = async (_failure: unknown) => false,
  ): Promise<Competition> {
    const payload = transformFormValue(value);
    payload.name = curveApostrophes(payload.name ?? '');
    const userId = this.store.user?.id;
    const isStillHere = () => this.store.isStillHere(userId);
    const make = (): Promise<Competition> =>
      despiteLostAnswer(
        () => this.api.createCompetition(payload),
        () => this.find(payload),
      ).catch(async (failure: unknown) => {
        if (isStillHere() && (await triesAgain(failure)) && isStillHere()) return make();
        throw failure;
      });
    const battle = await this.drafts.turnInto(make);
    this.changed.next();
    return battle;
  }

  /** Saves a single battle, whether it recurs or not. */
  async updateRecurringCompetiton(id: number, value: CompetitionValue): Promise<void> {
    await this.api.updateRecurringInstance(id, transformFormValue(value));
  }

  /** Gives one battle of a series dates of its own, which take it out of the series. */
  async replaceRecurringInstance(
    id: number,
    newCompetition: CompetitionPayload,
    deletedCompetition: CompetitionPayload,
  ): Promise<void> {
    await despiteLostAnswer<unknown>(
      () => this.api.replaceRecurringInstance(id, { newCompetition, deletedCompetition }),
      () => this.find(newCompetition),
    );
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

  private async find({ name, startTs, endTs }: CompetitionPayload): Promise<Competition | undefined> {
    const listed = await battlesOf(this.api, statusOf({ startTs, endTs }));
    return listed.find((battle) => battle.name === name && battle.startTs === startTs && battle.endTs === endTs);
  }
}
