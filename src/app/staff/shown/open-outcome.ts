import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { hasOpenOutcome } from '#app/core/net/clients/answer-of';

/**
 * For tools that write by themselves what has failed. Where nobody knows whether the service has made the change, it
 * gives the words in which `action()` says so; null for any other failure. Call it where you inject.
 */
export function injectOpenOutcomeText(): (failure: unknown) => string | null {
  const translate = inject(TranslateService);
  return (failure) => (hasOpenOutcome(failure) ? translate.instant('failure.notKnown') : null);
}
