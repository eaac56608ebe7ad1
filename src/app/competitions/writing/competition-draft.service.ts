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
  /** Counts what is written here: a draft that is begun while a battle is being made of another has its own number. */
  private written = 0;
  private readonly beingMade = new Set<number>();

  /** Until this is switched on, nothing is saved. */
  saveChanges(on: boolean): void {
    this.isSaving = on;
  }

  async saveDraft(payload: CompetitionPayload): Promise<void> {
    if (!this.isSaving) return;
    this.written++;
    await this.storage.storeJson(key, payload);
  }

  /**
   * The service makes a battle of the draft. Who leaves meanwhile discards nothing, and who begins anew isn't offered it.
   * Once the battle exists its draft goes, and no other.
   */
  async turnInto<T>(making: () => Promise<T>): Promise<T> {
    const own = this.written;
    this.beingMade.add(own);
    try {
      const battle = await making();
      // Told of a failure now, the teacher would make a second one.
      if (own === this.written) await this.discardDraft();
      return battle;
    } finally {
      this.beingMade.delete(own);
    }
  }

  /** None also when it can't be read, or is another school's: its classes don't exist here. */
  async getDraft(): Promise<CompetitionPayload | null> {
    if (this.beingMade.has(this.written)) return null;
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
