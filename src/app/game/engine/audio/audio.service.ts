import { Service } from '@angular/core';
import type { SoundEffectName } from './sound-assets';

const missing = (): never => {
  throw new Error('not built yet');
};

/** Plays every sound of the client. */
@Service()
export class AudioService {
  getAudioContext(): AudioContext {
    return missing();
  }
  unlockAudio(): void {
    missing();
  }
  /** Settles within a second, with or without the sound. */
  loadCountdownAudio(): Promise<void> {
    return missing();
  }
  playCountdownSound(): Promise<void> {
    return missing();
  }
  playSound(_name: SoundEffectName): void {
    missing();
  }
  playMicrophoneReadySound(): Promise<void> {
    return missing();
  }
  stopResultSound(): void {
    missing();
  }
  mute(): void {
    missing();
  }
  unmute(): void {
    missing();
  }
}
