import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import type { CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';

const key = 'competition_draft';

/** The one unfinished new battle that this device keeps. */
@Service()
export class CompetitionDraftService {
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private isSaving = false;
  /** The service is making a battle of it. Who leaves meanwhile discards nothing, and who begins anew isn't offered it. */
  isBeingMade = false;

  /** Until this is switched on, nothing is saved. */
  saveChanges(on: boolean): void {
    this.isSaving = on;
  }

  async saveDraft(payload: CompetitionPayload): Promise<void> {
    if (this.isSaving) await this.storage.storeJson(key, payload);
  }

  /** None also when it can't be read, or is another school's: its classes don't exist here. */
  async getDraft(): Promise<CompetitionPayload | null> {
    if (this.isBeingMade) return null;
    const text = await this.storage.getItem<string>(key).catch(() => null);
    if (!text) return null;
    try {
      const draft = JSON.parse(text) as CompetitionPayload;
      return Number(draft['organisation_id']) === Number(this.store.org?.id) ? draft : null;
    } catch {
      await this.storage.removeItem(key).catch(() => undefined);
      return null;
    }
  }

  async hasDraft(): Promise<boolean> {
    return (await this.getDraft()) !== null;
  }

  clearDraft(): Promise<void> {
    this.isSaving = false;
    return this.storage.removeItem(key);
  }

  /** Clears it for somebody who goes on even if the storage fails. */
  discardDraft(): Promise<void> {
    return this.clearDraft().catch((failure) => console.warn('The draft was not cleared:', errorToText(failure)));
  }
}
