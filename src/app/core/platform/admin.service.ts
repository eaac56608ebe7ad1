import { computed, inject, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';

/** A hidden override for the service's own staff: it shows their controls and every feature until the next logout. */
@Service()
export class AdminService {
  private readonly store = inject(AppStore);
  private typed = '';

  readonly adminOverride = environment.adminOverride;
  readonly enabled = computed(() => this.store.adminOverride);
  /** Nothing listens to it yet. */
  readonly adminEnabled$ = toObservable(this.enabled);

  /**
   * Takes one typed key after another, and is true once they have completed the sequence. Only the configured sequence
   * switches the override on.
   * @param force matches the sequence also while the override is on
   */
  processKeyPress(event: KeyboardEvent, sequence = environment.adminKeySequence, force = false): true | undefined {
    if (environment.adminOverride || (this.store.adminOverride && !force)) return true;
    if (!sequence) return undefined;
    const key = event.key.toLowerCase();
    this.typed = key === sequence[this.typed.length] ? this.typed + key : '';
    if (this.typed !== sequence) return undefined;
    this.typed = '';
    if (sequence === environment.adminKeySequence) this.store.adminOverride = true;
    return true;
  }

  // No screen asks for what follows yet

  isEnabled(): boolean {
    return this.store.adminOverride;
  }
}
