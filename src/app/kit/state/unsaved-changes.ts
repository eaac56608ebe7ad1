import { DestroyRef, ElementRef, inject, Service } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AppStore } from '#app/core/state/app.store';
import type { Action } from './action';
import { askToStay } from './hold-page';

interface GuardedForm {
  readonly element: Element;
  hasChanges(): boolean;
  /** Whether the changes are on their way. Only the browser can lose them now, by closing or reloading the page. */
  isSaving(): boolean;
}

/** Knows the forms in which something is typed that nobody has saved. Whatever takes them away asks here first. */
@Service()
export class UnsavedChanges {
  private readonly confirmation = inject(ConfirmationService);
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  /** Each form, and the id of the user who has opened it; visitors have none. */
  private readonly forms = new Map<GuardedForm, number | undefined>();

  /** The question that is open: who presses twice is asked once. */
  private question?: Promise<boolean>;

  private readonly holdPage = (event: BeforeUnloadEvent) => {
    if (this.isAnyIn(document.body, { saving: true })) askToStay(event);
  };

  /** @returns the function that lets the form go */
  guard(form: GuardedForm): () => void {
    if (!this.forms.size) addEventListener('beforeunload', this.holdPage);
    this.forms.set(form, this.store.user?.id);
    return () => {
      this.forms.delete(form);
      if (!this.forms.size) removeEventListener('beforeunload', this.holdPage);
    };
  }

  /**
   * Whether the forms in this part of the page may go: nothing is typed there, or the user gives it up. Nobody is asked
   * about another user's forms, so ask before the session ends.
   */
  async mayGo(part: Element | null = document.body): Promise<boolean> {
    if (!this.isAnyIn(part)) return true;
    // What is typed is in sight behind the question, also when the code of the next page has taken long.
    this.store.loading = false;
    this.question ??= this.confirmation
      .ask({
        title: { key: 'unsaved.title' },
        message: { key: 'unsaved.message' },
        action: { key: 'unsaved.discard' },
        warnAction: true,
      })
      .finally(() => (this.question = undefined));
    return this.question;
  }

  /** @param saving whether what is being saved counts as well */
  isAnyIn(part: Element | null, { saving = false } = {}): boolean {
    const { user } = this.store;
    // Visitors' forms have no id. `null` matches none at all: the browser is another user's by now.
    const userId = user && this.jwt.isTakenOver() ? null : user?.id;
    return [...this.forms].some(
      ([form, ownerId]) =>
        ownerId === userId && part?.contains(form.element) && form.hasChanges() && (saving || !form.isSaving()),
    );
  }
}

/**
 * Makes sure that the user is asked before this component's form goes away with something typed in it. Call it where
 * you inject.
 * @param hasChanges whether the form holds anything that isn't saved yet
 * @param sending what saves or deletes it; while that runs, only a reload or a closed tab is asked about
 */
export function guardUnsaved(hasChanges: () => boolean, ...sending: readonly Pick<Action, 'busy'>[]): void {
  const element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  const isSaving = () => sending.some(({ busy }) => busy());
  inject(DestroyRef).onDestroy(inject(UnsavedChanges).guard({ element, hasChanges, isSaving }));
}

/** Keeps a page while something is typed there, until the user gives it up. */
export const unsavedGuard: CanDeactivateFn<unknown> = () => inject(UnsavedChanges).mayGo();
