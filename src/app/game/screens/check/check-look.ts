import { DestroyRef, inject, Service } from '@angular/core';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { AppStore } from '#app/core/state/app.store';
import type { UserSettings } from '#app/core/state/user-settings';

/**
 * Makes a page look like the national check, whatever the pupil has chosen. The pupil's settings stay as they are, and
 * show again when the page that provides this is left.
 */
@Service({ autoProvided: false })
export class CheckLook {
  private readonly store = inject(AppStore);
  private readonly theme = inject(ThemeService);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.destroyRef.onDestroy(() => {
      this.store.forcedSettings = null;
      void this.theme.forceTheme(null);
    });
  }

  /** Makes these settings hold instead of the pupil's, and instead of those that were forced before. */
  force(settings: Partial<UserSettings>): void {
    if (!this.destroyRef.destroyed) this.store.forcedSettings = settings;
  }

  blackOnWhite(on: boolean): void {
    if (!this.destroyRef.destroyed) void this.theme.forceTheme(on ? 'black-on-white' : null);
  }
}
