import { inject, Service } from '@angular/core';
import { DateFactory } from '#app/core/display/date-factory';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { StorageService } from '#app/core/storage/storage.service';
import { storageKeys, type SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { emptyForm, type FormSections } from './form-state';

/** A device that keeps nothing can still buy. */
function carryOn(error: unknown): null {
  console.warn('The form is not kept on this device:', errorToText(error));
  return null;
}

/** What the form keeps on the device, for a reload and for the return from a card checkout. Nothing here rejects. */
@Service()
export class StoredFormService {
  private readonly storage = inject(StorageService);
  private readonly subscriptions = inject(SubscriptionService);

  async saveFormToStorage(form: SubscriptionForm): Promise<void> {
    const copy: unknown = JSON.parse(
      JSON.stringify({ ...form, school: form.school && { ...form.school, fromStorage: true } }),
    );
    await this.storage.setItem(storageKeys.form, copy).catch(carryOn);
  }

  /** As not yet sent, with its last Continue still to be pressed. */
  async loadFormFromStorage(): Promise<FormSections | null> {
    const stored = await this.storage.getItem<FormSections>(storageKeys.form).catch(carryOn);
    if (!stored) return null;
    for (const entry of Object.values(stored.products?.productSelection ?? {})) {
      entry.subscriptionExpiry &&= DateFactory.new(entry.subscriptionExpiry);
      if (entry.trial?.expiryDate) entry.trial.expiryDate = DateFactory.new(entry.trial.expiryDate);
    }
    return { ...emptyForm(), ...stored, comments: { ...stored.comments, complete: false }, submission: false };
  }

  async clear(): Promise<void> {
    await this.subscriptions.clearFormInStorage().catch(carryOn);
  }

  async hasCheckout(): Promise<boolean> {
    return !!(await this.storage.getItem(storageKeys.checkout).catch(carryOn));
  }

  async saveCheckout(checkout: object): Promise<void> {
    await this.storage.setItem(storageKeys.checkout, checkout).catch(carryOn);
  }

  async forgetCheckout(): Promise<void> {
    await this.storage.removeItem(storageKeys.checkout).catch(carryOn);
  }

  /** The campaign that brought the visitor. */
  async via(): Promise<string> {
    return (await this.storage.getItem<string>(storageKeys.via).catch(carryOn)) ?? '';
  }

  async saveVia(via: string | null): Promise<void> {
    await this.storage.setItem(storageKeys.via, via).catch(carryOn);
  }
}
