import { inject, Injector, Service } from '@angular/core';
import { NativeTextToSpeechAdapter } from './native-text-to-speech.adapter';
import type { Speaker } from './speaker';
import { VoicePlatformService } from './voice-platform.service';
import { WebSpeechRecognitionAdapter } from './web-speech-recognition.adapter';
import { WebSpeechSynthesisAdapter } from './web-speech-synthesis.adapter';

/** Hands out the application's one speaker and its one recognizer. */
@Service()
export class AdapterFactoryService {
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
