import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

const shownMs = 5000;

/**
 * Shows one message at a time on the battle screens. It outlives them: what the builder tells appears on the list of
 * battles.
 */
@Service()
export class SnackbarService {
  private readonly translate = inject(TranslateService);
  private readonly isShown = signal(false);
  private readonly text = signal('');
  private timer: ReturnType<typeof setTimeout> | undefined;

  readonly visible = this.isShown.asReadonly();
  readonly message = this.text.asReadonly();
  readonly position = 'bottom-center';

  showMessage(key: string, params?: Record<string, unknown>): void {
    clearTimeout(this.timer);
    this.text.set(this.translate.instant(key, params));
    this.isShown.set(true);
    this.timer = setTimeout(() => this.hide(), shownMs);
  }

  hide(): void {
    clearTimeout(this.timer);
    this.isShown.set(false);
  }

  /** For a snackbar that closes by itself. Those of the battle screens don't: the timer here hides them. */
  onClosed(): void {
    this.hide();
  }
}
