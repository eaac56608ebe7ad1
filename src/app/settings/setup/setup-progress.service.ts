import { computed, inject, Service, signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** What the wizard has already asked. Each of its addresses makes a new page, which must not ask again. */
@Service()
export class SetupProgressService {
  private readonly store = inject(AppStore);
  /** Ids of users: the next one on this device is asked anew. */
  private readonly languageChosenBy = signal<number | undefined>(undefined);
  private readonly passwordChosenBy = signal<number | undefined>(undefined);

  readonly asksLanguage = computed(() => {
    const { isMerrowin, appInfo, user } = this.store;
    return isMerrowin && appInfo.languagesOn && this.languageChosenBy() !== user?.id;
  });
  /** The user's own flag stays until the wizard ends: it tells the next step that this one came before. */
  readonly asksPassword = computed(() => !!this.store.user?.needsPw && this.passwordChosenBy() !== this.store.user.id);

  languageChosen(): void {
    this.languageChosenBy.set(this.store.user?.id);
  }

  passwordChosen(): void {
    this.passwordChosenBy.set(this.store.user?.id);
  }

  finish(): void {
    const { user } = this.store;
    if (user) this.store.user = { ...user, needsPw: false };
    this.passwordChosenBy.set(undefined);
  }
}
