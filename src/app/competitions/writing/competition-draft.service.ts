import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import type { CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';

const key = 'competition_draft';

/** Stores the draft of a new battle on this device; there is only one. */
@Service()
export class CompetitionDraftService {
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private isSaving = false;
  /**
   * Counts the saved drafts. The number tells whether a new draft was begun while a battle was being made of the old
   * one.
   */
  private written = 0;
  private readonly beingMade = new Set<number>();

  /** Drafts are saved only while this is switched on. */
  saveChanges(on: boolean): void {
    this.isSaving = on;
  }

  async saveDraft(payload: CompetitionPayload): Promise<void> {
    if (!this.isSaving) return;
    this.written++;
    await this.storage.storeJson(key, payload);
  }

  /**
   * Makes a battle of the draft, which is deleted once the battle exists. A teacher who leaves meanwhile keeps the
   * draft; one who begins a new battle isn't offered it.
   */
  async turnInto<T>(making: () => Promise<T>): Promise<T> {
    const own = this.written;
    this.beingMade.add(own);
    try {
      const battle = await making();
      // The battle exists. If the draft can't be deleted, the teacher isn't told: they would think that the battle
      // failed, and make it again.
      if (own === this.written) await this.discardDraft();
      return battle;
    } finally {
      this.beingMade.delete(own);
    }
  }

  /**
   * Gives null if there is no draft, if it can't be read, or if it belongs to another school, whose classes don't exist
   * here.
   */
  async getDraft(): Promise<CompetitionPayload | null> {
    if (this.beingMade.has(this.written)) return null;
    const text = await this.storage.getItem<string>(key).catch(() => null);
    if (!text) return null;
    try {
      const draft = JSON.parse(text) as CompetitionPayload;
      return Number(draft.organisation_id) === Number(this.store.org?.id) ? draft : null;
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

  /** Deletes the draft for a teacher who goes on in any case: a failure is only logged. */
  discardDraft(): Promise<void> {
    return this.clearDraft().catch((failure) => console.warn('The draft was not cleared:', errorToText(failure)));
  }
}
