import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { hasOpenOutcome } from '#app/core/net/clients/answer-of';

/**
 * Gives a function for tools that show their failures themselves, where `action()` would do it. If an answer was lost,
 * so that nobody knows whether the service has made the change, the function returns the text that says so; for any
 * other failure it returns null.
 */
export function injectOpenOutcomeText(): (failure: unknown) => string | null {
  const translate = inject(TranslateService);
  return (failure) => (hasOpenOutcome(failure) ? translate.instant('failure.notKnown') : null);
}
