/*
 * Hands out the voice adapters through the injector. Speaking depends on `isMobile`, which picks
 * the native adapter or the browser's speech synthesis; listening uses the web adapter on both.
 */
import { inject, Injector, Service } from '@angular/core';
import { NativeTextToSpeechAdapter } from '#app/game/voice/speaking/native-text-to-speech.adapter';
import type { Speaker } from '#app/game/voice/speaking/speaker';
import { VoicePlatformService } from './voice-platform.service';
import { WebSpeechRecognitionAdapter } from '#app/game/voice/listening/web-speech-recognition.adapter';
import { WebSpeechSynthesisAdapter } from '#app/game/voice/speaking/web-speech-synthesis.adapter';

/** Chooses the speaker and the recognizer that suit this device. The whole client shares one of each. */
@Service()
export class AdapterFactoryService {
  /**
   * Adapters are looked up on request. Injecting both speakers as fields would create the
   * unsuitable one too.
   */
  private readonly injector = inject(Injector);
  private readonly platform = inject(VoicePlatformService);

  createTTSAdapter(): Speaker {
    return this.platform.isMobile
      ? this.injector.get(NativeTextToSpeechAdapter)
      : this.injector.get(WebSpeechSynthesisAdapter);
  }

  createRecognitionAdapter(): WebSpeechRecognitionAdapter {
    return this.injector.get(WebSpeechRecognitionAdapter);
  }
}
