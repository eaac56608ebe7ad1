import { inject, Service } from '@angular/core';
import { Observable } from 'rxjs';
import type { Speaker, SpeechStatus } from './speaker';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';

const wordsPerMinute = 150;
/** Milliseconds between cancelling a text and speaking the next, which browsers would otherwise leave out. */
const afterCancelMs = 100;

/** Speaks through the browser's own voices. */
@Service()
export class WebSpeechSynthesisAdapter implements Speaker {
  private readonly platform = inject(VoicePlatformService);
  /** Ends the text that is being spoken or is about to be. */
  private interrupt?: () => void;

  speak(text: string, locale: string, rate: number): Observable<SpeechStatus> {
    return new Observable<SpeechStatus>((listener) => {
      const utterance = new SpeechSynthesisUtterance(text);
      utterance.voice = this.platform.getOptimalVoice(locale);
      utterance.lang = locale;
      utterance.rate = rate;
      utterance.pitch = 1;

      let delayed: ReturnType<typeof setTimeout> | undefined;
      let over = false;
      const settle = () => {
        over = true;
        clearTimeout(delayed);
        clearTimeout(limit);
        utterance.onstart = utterance.onend = utterance.onerror = null;
        if (this.interrupt === interrupt) this.interrupt = undefined;
      };
      const end = (status: 'completed' | 'interrupted') => {
        if (over) return;
        settle();
        listener.next({ status });
        listener.complete();
      };
      const interrupt = () => end('interrupted');
      // Some browsers don't tell when they have finished speaking.
      const limit = setTimeout(
        () => {
          settle();
          speechSynthesis.cancel();
          listener.next({ status: 'completed' });
          listener.complete();
        },
        speakingLimitMs(text, rate),
      );

      utterance.onstart = () => listener.next({ status: 'started' });
      utterance.onend = () => end('completed');
      utterance.onerror = interrupt;

      this.interrupt?.();
      this.interrupt = interrupt;
      if (speechSynthesis.speaking || speechSynthesis.pending) {
        speechSynthesis.cancel();
        delayed = setTimeout(() => speechSynthesis.speak(utterance), afterCancelMs);
      } else {
        speechSynthesis.speak(utterance);
      }
      return () => {
        if (over) return;
        settle();
        speechSynthesis.cancel();
      };
    });
  }

  async stop(): Promise<void> {
    this.interrupt?.();
    if (typeof speechSynthesis !== 'undefined') speechSynthesis.cancel();
  }
}

/** Milliseconds after which a text counts as spoken: twice as long as it should take, from 3 to 30 seconds. */
function speakingLimitMs(text: string, rate: number): number {
  const words = text.trim().split(/\s+/).length;
  const estimate = (words / (wordsPerMinute * rate)) * 60_000;
  return Math.min(Math.max(estimate * 2, 3000), 30_000);
}
