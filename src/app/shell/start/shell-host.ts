import { inject, Service } from '@angular/core';
import type { SessionHost } from '#app/core/session/session-host';
import { LanguageService } from '#app/shell/i18n/language.service';
import { BootRouterService } from '#app/shell/nav/boot-router.service';

/** Answers what the core asks of the shell. */
@Service()
export class ShellHost implements SessionHost {
  private readonly language = inject(LanguageService);
  private readonly bootRouter = inject(BootRouterService);

  routeAfterAuth(target?: string | null, familySidebar?: boolean): Promise<void> {
    return this.bootRouter.routeAfterAuth(target, familySidebar);
  }

  useUserSettingLanguage(source?: string): Promise<unknown> {
    return this.language.useUserSettingLanguage(undefined, source);
  }
}
