import { whenIdle } from '#app/core/display/frames';
import { injectAsync } from '#app/core/platform/inject-async';
import type { AudioService } from '#app/game/engine/audio/audio.service';

/** Call it where you inject. To start the sound takes as long as to draw the hub, so the hub is drawn first. */
export function injectLateSound(name: Parameters<AudioService['playSound']>[0]): () => void {
  const audio = injectAsync(() => import('#app/game/engine/audio/audio.service').then((module) => module.AudioService));
  return () => {
    whenIdle()
      .then(audio)
      .then((service) => service.playSoundOnceLoaded(name))
      .catch((failure) => console.warn('No sound:', failure));
  };
}
