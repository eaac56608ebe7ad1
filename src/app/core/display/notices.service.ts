import { inject, Injector, type InjectAsyncOptions, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { injectAsync } from '#app/core/platform/inject-async';
import { isMissingCode } from '#app/core/platform/missing-code';
import { asMarkup, type Wording } from './wording';

interface Notice {
  title?: Wording;
  /** Formatted text. */
  message: Wording;
}

const withoutMarkup = (text: string) => new DOMParser().parseFromString(text, 'text/html').body.textContent ?? '';

/** Call it where you inject. The dialogs' code comes with the first message, not with whoever may have one. */
export const injectMessages = (options?: InjectAsyncOptions) =>
  injectAsync(() => import('#app/kit/dialogs/message.service').then((module) => module.MessageService), options);

/**
 * What services below the dialogs tell the user. It has happened by then: a message that can't be shown is a line in the
 * log, and no failure of the work that it tells about.
 */
@Service()
export class NoticesService {
  private readonly messages = injectMessages();
  private readonly injector = inject(Injector);
  private readonly told = new WeakSet<object>();

  alert(text: Notice): Promise<void> {
    return this.show((messages) => messages.alert({ title: '', ...text }), text.message);
  }

  /** An alert about an error. However many hands the error passes through, also as a cause, only the first one's is shown. */
  async failure(error: unknown, text: Notice): Promise<void> {
    if (typeof error === 'object' && error) {
      if (this.told.has(error) || this.told.has((error as Error).cause as object)) return;
      this.told.add(error);
    }
    await this.alert(text);
  }

  success(text: Wording): Promise<void> {
    return this.show((messages) => messages.success(text));
  }

  /** @param plain what the browser says itself when the dialogs' code can't be had either */
  private async show(
    action: (messages: Awaited<ReturnType<typeof this.messages>>) => unknown,
    plain?: Wording,
  ): Promise<void> {
    try {
      action(await this.messages());
    } catch (failure) {
      console.warn('A message could not be shown:', errorToText(failure));
      if (plain && isMissingCode(failure))
        window.alert(withoutMarkup(asMarkup(this.injector.get(TranslateService), plain)));
    }
  }
}
