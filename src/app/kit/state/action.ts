import { DestroyRef, inject, type Signal, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { asText, type Phrase } from '#app/core/display/wording';
import { hasOpenOutcome, NoAnswerError } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { isRefusal, refusalPhrase } from '#app/core/net/clients/server-text';
import { isMissingCode } from '#app/core/platform/missing-code';
import { AppStore } from '#app/core/state/app.store';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { DOUBLE_PRESS_MS, secondPress } from '#app/kit/presses/press-guard';
import { UnknownOutcomeError } from './despite-lost-answer';
import { isGone } from './gone';
import { hasSameContent } from './same-content';
import { injectTellIfLeft } from './tell-if-left';

export interface ActionFailure {
  /** What the work was rejected with. */
  readonly error: unknown;
  /** For the user, translated; bind it as text. */
  readonly text: string;
}

export interface Action<Args extends unknown[] = []> {
  /**
   * Does the work, and never rejects. True when the work came to its end; false when it failed, or when this was only a
   * second press: the same call again while the first is under way or within a double press, or that of the next row,
   * which has moved beneath the hand.
   * A call with other arguments means something else and waits its turn: a state that is set twice ends as it was set
   * last, and of two things asked for both happen.
   */
  (...args: Args): Promise<boolean>;
  readonly busy: Signal<boolean>;
  /** The failure of the latest run; null again as soon as the next one starts. */
  readonly failure: Signal<ActionFailure | null>;
}

export interface ActionOptions {
  /**
   * Key of what the user is told, or a function that chooses one for the error. Without one, the service's own words for
   * a refusal are told, or a general text.
   */
  failureKey?: string | ((error: unknown) => string | Phrase | null | undefined);
  /**
   * The screen shows `failure()` itself, in an element with the role "alert". An alert opens only if the user has left the
   * screen before they could read it there. With `'only'` none ever does: the work tells of its failures itself, or it
   * only reads something for this screen.
   */
  inline?: boolean | 'only';
  /** The work opens a dialog or a page, of which nobody wants two: until that is there, no other call counts. */
  opens?: boolean;
}

let underWay = 0;

/** Whether something that the user has set off isn't done yet. */
export const isActionUnderWay = (): boolean => underWay > 0;

/**
 * Something that the user sets off and that takes time: saving, sending, downloading. Call it where you inject.
 * A failure is told in an alert, unless the client that made the call has told it already.
 */
export function action<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
  { failureKey, inline, opens }: ActionOptions = {},
): Action<Args> {
  const notices = inject(NoticesService);
  const network = inject(NetworkStatusService);
  const store = inject(AppStore);
  const screen = inject(DestroyRef);
  const tellIfLeft = injectTellIfLeft();
  const translate = inject(TranslateService);
  const busy = signal(false);
  const failure = signal<ActionFailure | null>(null);

  const phraseFor = (error: unknown): Phrase => {
    if (error instanceof UnknownOutcomeError || hasOpenOutcome(error)) return { key: 'failure.notKnown' };
    if (isMissingCode(error)) return { key: network.online ? 'failure.codeMissing' : 'failure.notLoadedOffline' };
    const own = typeof failureKey === 'function' ? failureKey(error) : failureKey;
    const refusal = [error, (error as Error | null)?.cause].find(isRefusal);
    const known = isGone(error) ? 'failure.gone' : refusalPhrase(refusal);
    const chosen = own ?? known ?? (network.online ? 'failure.notDone' : 'failure.notDoneOffline');
    return typeof chosen === 'string' ? { key: chosen } : chosen;
  };

  const perform = async (args: Args): Promise<boolean> => {
    failure.set(null);
    const wasSignedIn = store.isLoggedIn;
    try {
      await work(...args);
      return true;
    } catch (error) {
      console.warn('An action failed:', errorToText(error));
      const message = phraseFor(error);
      const shown = { error, text: asText(translate, message) };
      failure.set(shown);
      // A legacy call ends so when the session does, of which the user has been told.
      const isSessionOver = wasSignedIn && !store.isLoggedIn && error instanceof NoAnswerError;
      if (inline === 'only' || isSessionOver) return false;
      if (inline || screen.destroyed) tellIfLeft(error, message, () => failure() === shown);
      else void notices.failure(error, { title: { key: 'failure.title' }, message });
      return false;
    }
  };

  /** The last call; when it has ended, so have all before it. */
  let latest: { args: Args; at: number; done: Promise<boolean> } | undefined;
  const run = async (...args: Args): Promise<boolean> => {
    const before = busy() ? latest : undefined;
    const press = secondPress();
    if (press?.elsewhere || (before && opens)) return false;
    // Somebody who goes on pressing, as after a failure, is heard again once the double press is over.
    const isDouble = press && !!latest && press.at - latest.at < DOUBLE_PRESS_MS;
    if ((before || isDouble) && latest && hasSameContent(latest.args, args)) return false;
    busy.set(true);
    underWay++;
    const own = { args, at: performance.now(), done: before ? before.done.then(() => perform(args)) : perform(args) };
    latest = own;
    const succeeded = await own.done;
    if (latest === own) busy.set(false);
    underWay--;
    return succeeded;
  };

  return Object.assign(run, { busy: busy.asReadonly(), failure: failure.asReadonly() });
}
