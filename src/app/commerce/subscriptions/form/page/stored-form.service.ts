import { inject, Service } from '@angular/core';
import { DateFactory } from '#app/core/display/date-factory';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore } from '#app/core/state/app.store';
import { inTab } from '#app/core/storage/in-tab';
import { StorageService } from '#app/core/storage/storage.service';
import { storageKeys } from '#app/commerce/subscriptions/model/storage-keys';
import type { SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { emptyForm, type FormSections } from './form-state';

/** A visitor's form is kept for so many milliseconds: after that the device may be in other hands. */
const keptMs = 86_400_000;

/** Lets the purchase go on without a stored form if the device can't store anything. */
function carryOn(error: unknown): null {
  console.warn('The form is not kept on this device:', errorToText(error));
  return null;
}

/** Restores a stored form, in which dates have become texts. */
export function revived(stored: Partial<FormSections>): FormSections {
  const form = { ...emptyForm(), ...stored };
  for (const entry of Object.values(form.products.productSelection ?? {})) {
    entry.subscriptionExpiry &&= DateFactory.new(entry.subscriptionExpiry);
    if (entry.trial?.expiryDate) entry.trial.expiryDate = DateFactory.new(entry.trial.expiryDate);
  }
  return form;
}

/**
 * Keeps the form for a reload. A visitor's form stays on the device for a day, or until somebody signs in or out; the
 * form of a signed-in user is gone when they leave the page, so that the next person at the device doesn't find it. No
 * method rejects.
 */
@Service()
export class StoredFormService {
  private readonly storage = inject(StorageService);
  private readonly subscriptions = inject(SubscriptionService);
  private readonly store = inject(AppStore);

  async saveFormToStorage(form: SubscriptionForm): Promise<void> {
    const copy = { ...form, at: Date.now(), school: form.school && { ...form.school, fromStorage: true } };
    const userId = this.store.user?.id;
    inTab((tab) => tab.setItem(storageKeys.form, JSON.stringify({ userId, form: copy })));
    if (!userId) await this.storage.setItem(storageKeys.form, JSON.parse(JSON.stringify(copy))).catch(carryOn);
  }

  /** Reads the form. It comes back as not yet sent, so that the last button must be pressed again. */
  async loadFormFromStorage(): Promise<FormSections | null> {
    const visitors = this.store.user ? null : this.storage.getItem<FormSections>(storageKeys.form).catch(carryOn);
    const stored = (await visitors) ?? this.ownTabs();
    const isOld = Date.now() - (stored?.at ?? Date.now()) > keptMs;
    return stored && !isOld
      ? revived({ ...stored, comments: { ...stored.comments, complete: false }, submission: false })
      : null;
  }

  async clear(): Promise<void> {
    this.forgetInTab();
    await this.subscriptions.clearFormInStorage().catch(carryOn);
  }

  /** Forgets the form if it has these answers, as when its order is placed. */
  async clearIf(isOver: (form: FormSections) => boolean): Promise<void> {
    const form = await this.loadFormFromStorage();
    if (form && isOver(form)) await this.clear();
  }

  /** Forgets a signed-in user's form when they leave the page for another one of the client. */
  forgetInTab(): void {
    inTab((tab) => tab.removeItem(storageKeys.form));
  }

  /** Code of the marketing campaign that brought the visitor; empty if there is none. */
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
