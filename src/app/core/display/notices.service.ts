import { inject, Injector, type InjectAsyncOptions, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { hasOpenOutcome } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { injectAsync } from '#app/core/platform/inject-async';
import { isMissingCode } from '#app/core/platform/missing-code';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { asMarkup, type Wording } from './wording';

interface Notice {
  title?: Wording;
  /** It may hold markup. */
  message: Wording;
}

const withoutMarkup = (text: string) => new DOMParser().parseFromString(text, 'text/html').body.textContent ?? '';

/**
 * Gives access to the dialogs' messages, whose code loads with the first one that is shown. Call it where services are
 * injected.
 */
export const injectMessages = (options?: InjectAsyncOptions) =>
  injectAsync(() => import('#app/kit/dialogs/message.service').then((module) => module.MessageService), options);

/**
 * Shows messages to the user on behalf of services that lie below the dialogs. What a message tells of has happened by
 * then, so a message that can't be shown is only logged: it must not make the work fail.
 */
@Service()
export class NoticesService {
  private readonly messages = injectMessages();
  private readonly injector = inject(Injector);
  private readonly network = inject(NetworkStatusService);
  private readonly told = new WeakSet<object>();

  async alert(text: Notice): Promise<void> {
    await this.open(text);
  }

  /** Shows an alert, and waits until the user has closed it. */
  async read(text: Notice): Promise<void> {
    const alert = await this.open(text);
    if (alert) await firstValueFrom(alert.afterClosed(), { defaultValue: undefined });
  }

  /**
   * Shows an alert about an error. The error may pass through several hands, also as the cause of another one: only the
   * first alert about it is shown. Whatever the text, it says so where nobody knows whether the change was made.
   */
  async failure(error: unknown, text: Notice): Promise<void> {
    const message = hasOpenOutcome(error) ? { key: 'failure.notKnown' } : text.message;
    if (!this.noteTold(error)) await this.alert({ ...text, message });
  }

  /** Notes that the user knows of an error, about which no alert is shown any more. True if they did before. */
  noteTold(error: unknown): boolean {
    if (typeof error !== 'object' || !error) return false;
    const isTold = this.told.has(error) || this.told.has((error as Error).cause as object);
    this.told.add(error);
    return isTold;
  }

  /** Says why code could not be loaded, and what to do. */
  missingCode(error: unknown): Promise<void> {
    const key = this.network.online ? 'failure.codeMissing' : 'failure.notLoadedOffline';
    return this.failure(error, { title: { key: 'failure.title' }, message: { key } });
  }

  async success(text: Wording): Promise<void> {
    await this.show((messages) => messages.success(text));
  }

  private open(text: Notice) {
    return this.show((messages) => messages.alert({ title: '', ...text }), text.message);
  }

  /** @param plain the text that the browser itself shows when the dialogs' code can't be loaded */
  private async show<T>(
    action: (messages: Awaited<ReturnType<typeof this.messages>>) => T,
    plain?: Wording,
  ): Promise<T | undefined> {
    try {
      return action(await this.messages());
    } catch (failure) {
      console.warn('A message could not be shown:', errorToText(failure));
      if (plain && isMissingCode(failure))
        window.alert(withoutMarkup(asMarkup(this.injector.get(TranslateService), plain)));
      return undefined;
    }
  }
}
