import { computed, inject, Service, signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** Remembers what the wizard has asked already. Each of its addresses makes a new page, which must not ask again. */
@Service()
export class SetupProgressService {
  private readonly store = inject(AppStore);
  /** Id of the user who has chosen a language. The next user on this device is asked anew. */
  private readonly languageChosenBy = signal<number | undefined>(undefined);
  private readonly passwordChosenBy = signal<number | undefined>(undefined);

  readonly asksLanguage = computed(() => {
    const { isMerrowin, appInfo, user } = this.store;
    return isMerrowin && appInfo.languagesOn && this.languageChosenBy() !== user?.id;
  });
  /**
   * Whether a new password is still to be chosen. The user's own flag tells later steps that this one came before, so
   * it stays until the wizard ends.
   */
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
