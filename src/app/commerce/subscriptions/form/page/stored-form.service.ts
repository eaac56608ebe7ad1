import { inject, Service } from '@angular/core';
import { DateFactory } from '#app/core/display/date-factory';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore } from '#app/core/state/app.store';
import { inTab } from '#app/core/storage/in-tab';
import { StorageService } from '#app/core/storage/storage.service';
import { storageKeys, type SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { emptyForm, type FormSections } from './form-state';

/** A device that keeps nothing can still buy. */
function carryOn(error: unknown): null {
  console.warn('The form is not kept on this device:', errorToText(error));
  return null;
}

/** A form read back: its dates had become texts. */
export function revived(stored: Partial<FormSections>): FormSections {
  const form = { ...emptyForm(), ...stored };
  for (const entry of Object.values(form.products.productSelection ?? {})) {
    entry.subscriptionExpiry &&= DateFactory.new(entry.subscriptionExpiry);
    if (entry.trial?.expiryDate) entry.trial.expiryDate = DateFactory.new(entry.trial.expiryDate);
  }
  return form;
}

/**
 * What the form keeps for a reload. A visitor's outlasts its tab; that of a school's own people is gone when they leave
 * the page, so that the device's next visitor doesn't find it. Nothing here rejects.
 */
@Service()
export class StoredFormService {
  private readonly storage = inject(StorageService);
  private readonly subscriptions = inject(SubscriptionService);
  private readonly store = inject(AppStore);

  async saveFormToStorage(form: SubscriptionForm): Promise<void> {
    const copy = { ...form, school: form.school && { ...form.school, fromStorage: true } };
    const userId = this.store.user?.id;
    inTab((tab) => tab.setItem(storageKeys.form, JSON.stringify({ userId, form: copy })));
    if (!userId) await this.storage.setItem(storageKeys.form, JSON.parse(JSON.stringify(copy))).catch(carryOn);
  }

  /** As not yet sent, with its last Continue still to be pressed. */
  async loadFormFromStorage(): Promise<FormSections | null> {
    const visitors = this.store.user ? null : this.storage.getItem<FormSections>(storageKeys.form).catch(carryOn);
    const stored = (await visitors) ?? this.ownTabs();
    return stored && revived({ ...stored, comments: { ...stored.comments, complete: false }, submission: false });
  }

  async clear(): Promise<void> {
    this.leave();
    await this.subscriptions.clearFormInStorage().catch(carryOn);
  }

  /** The page is being left within the client. */
  leave(): void {
    inTab((tab) => tab.removeItem(storageKeys.form));
  }

  /** The campaign that brought the visitor. */
  async via(): Promise<string> {
    return (await this.storage.getItem<string>(storageKeys.via).catch(carryOn)) ?? '';
  }

  async saveVia(via: string | null): Promise<void> {
    await this.storage.setItem(storageKeys.via, via).catch(carryOn);
  }

  private ownTabs(): FormSections | null {
    const kept = inTab((tab) => tab.getItem(storageKeys.form));
    const { userId, form } = JSON.parse(kept ?? '{}') as { userId?: number; form?: FormSections };
    return (userId === this.store.user?.id && form) || null;
  }
}
