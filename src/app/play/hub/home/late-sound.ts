import { whenIdle } from '#app/core/display/frames';
import { injectAsync } from '#app/core/platform/inject-async';
import type { AudioService } from '#app/game/engine/audio/audio.service';

/**
 * A function that plays a sound once the hub is drawn, since to start the sound takes as long as to draw the hub. Call
 * it where you inject.
 */
export function injectLateSound(name: Parameters<AudioService['playSound']>[0]): () => void {
  const audio = injectAsync(() => import('#app/game/engine/audio/audio.service').then((module) => module.AudioService));
  return () => {
    whenIdle()
      .then(audio)
      .then((service) => service.playSoundOnceLoaded(name))
      .catch((failure) => console.warn('No sound:', failure));
  };
}
