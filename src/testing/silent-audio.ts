import { Subject } from 'rxjs';

/** Takes the place of the audio service where nothing can be heard: every call is done at once. */
export const silentAudio = (): object =>
  new Proxy(
    { audioEnded$: new Subject<void>(), musicFile: null },
    { get: (target, name) => Reflect.get(target, name) ?? (() => Promise.resolve()) },
  );
