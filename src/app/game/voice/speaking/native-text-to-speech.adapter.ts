import { inject, Service } from '@angular/core';
import { concat, defer, from, map, of, catchError, type Observable } from 'rxjs';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import type { Speaker, SpeechStatus } from './speaker';

/** Speaks through the phone app's own voices. */
@Service()
export class NativeTextToSpeechAdapter implements Speaker {
  private readonly phone = inject(PhoneService);

  speak(text: string, locale: string, rate: number): Observable<SpeechStatus> {
    return defer(() => {
      const plugin = this.phone.plugin('TextToSpeech');
      if (!plugin) return of<SpeechStatus>({ status: 'completed' });
      const spoken = defer(() => from(plugin.speak({ text, locale, rate }))).pipe(
        map((): SpeechStatus => ({ status: 'completed' })),
        catchError(() => of<SpeechStatus>({ status: 'interrupted' })),
      );
      return concat(of<SpeechStatus>({ status: 'started' }), spoken);
    });
  }

  /** The plugin can't be stopped, but a new text cuts off the one before, so an empty one is spoken. */
  async stop(): Promise<void> {
    await this.phone
      .plugin('TextToSpeech')
      ?.speak({ text: '', locale: 'en-GB' })
      .catch(() => undefined);
  }
}
