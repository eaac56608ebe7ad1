import { DestroyRef, ElementRef, inject, Service } from '@angular/core';
import { type AbstractControl, type FormControl, FormGroup } from '@angular/forms';
import type { CanDeactivateFn } from '@angular/router';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { AppStore } from '#app/core/state/app.store';
import { hasSameContent } from './same-content';

interface GuardedForm {
  readonly element: Element;
  hasChanges(): boolean;
}

/** Knows the forms in which something is typed that nobody has saved. Whatever takes them away asks here first. */
@Service()
export class UnsavedChanges {
  private readonly confirmation = inject(ConfirmationService);
  private readonly store = inject(AppStore);
  /** Each form, and whether somebody was signed in when it was opened. */
  private readonly forms = new Map<GuardedForm, boolean>();

  private readonly holdPage = (event: BeforeUnloadEvent) => {
    if (this.isAnyIn(document.body)) event.preventDefault();
  };

  /** @returns the function that lets the form go */
  guard(form: GuardedForm): () => void {
    if (!this.forms.size) addEventListener('beforeunload', this.holdPage);
    this.forms.set(form, this.store.isLoggedIn);
    return () => {
      this.forms.delete(form);
      if (!this.forms.size) removeEventListener('beforeunload', this.holdPage);
    };
  }

  /**
   * Whether the forms in this part of the page may go: nothing is typed there, or the user gives it up. Nobody is asked
   * on the way out of a session.
   */
  async mayGo(part: Element | null = document.body): Promise<boolean> {
    if (!this.isAnyIn(part)) return true;
    return this.confirmation.ask({
      title: { key: 'unsaved.title' },
      message: { key: 'unsaved.message' },
      action: { key: 'unsaved.discard' },
      warnAction: true,
    });
  }

  private isAnyIn(part: Element | null): boolean {
    return [...this.forms].some(
      ([form, isMember]) => isMember === this.store.isLoggedIn && part?.contains(form.element) && form.hasChanges(),
    );
  }
}

/** Whether a form of non-nullable controls holds anything else than it was opened with. */
export const isEdited = (control: AbstractControl): boolean =>
  control instanceof FormGroup
    ? Object.values(control.controls).some(isEdited)
    : !hasSameContent(control.value, (control as FormControl).defaultValue);

/** Has the user asked before this component's form goes away with something in it. Call it where you inject. */
export function guardUnsaved(hasChanges: () => boolean): void {
  const element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  inject(DestroyRef).onDestroy(inject(UnsavedChanges).guard({ element, hasChanges }));
}

/** Keeps a page while something is typed there, until the user gives it up. */
export const unsavedGuard: CanDeactivateFn<unknown> = () => inject(UnsavedChanges).mayGo();
