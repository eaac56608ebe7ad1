import { DOCUMENT, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge, Subject } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { DownloadService, musicListKey } from './download.service';
import { type MusicTrack, soundAssetPaths, type SoundEffectName, soundEffects } from './sound-assets';

interface FadeOptions {
  /** Milliseconds. */
  duration?: number;
  interval?: number;
}

const fetchTimeoutMs = 5000;
/** How long a caller waits at most for a sound to load. */
const loadPatienceMs = 1000;
/** A sound that had to wait for longer than this is left out, for the moment it belongs to has passed. */
const lateMs = 150;

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
const errorName = (failure: unknown) => (failure as { name?: string } | null)?.name;

/**
 * Plays every sound of the client. Answer and countdown sounds are decoded ahead and play from memory, at once and over
 * each other; effects and music come from players. Nothing fails towards the caller when the browser refuses to play.
 */
@Service()
export class AudioService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly downloads = inject(DownloadService);

  /** Emits whenever a track has played to its end, also when another one follows it. */
  readonly audioEnded$ = new Subject<void>();

  musicFile: HTMLAudioElement | null = null;
  readonly resultAudioFile = new Audio();
  readonly microphoneReadyAudioFile = new Audio();
  /** Null until it has been loaded. */
  correctAnswerBuffer: AudioBuffer | null = null;
  wrongAnswerBuffer: AudioBuffer | null = null;
  countdownBuffer: AudioBuffer | null = null;

  private readonly context = silentContext();
  private readonly audioFiles = new Map<SoundEffectName, HTMLAudioElement>();
  /** Starts of playing that the browser has not completed yet; pausing a player in the middle of one makes it fail. */
  private readonly playPromises = new Map<HTMLAudioElement, Promise<void>>();
  /** For each player whose volume is being faded, the function that ends the fade. */
  private readonly fades = new Map<HTMLAudioElement, () => void>();
  /** Whether `loopMusic` has been called since the client started. */
  private playListLoaded = false;
  /** Counts how often music was stopped, so that a track which was asked for before a stop doesn't begin after it. */
  private musicStops = 0;
  private gameLength = 60;

  constructor() {
    this.musicList().catch((failure) => console.warn('No list of music yet', failure));
    this.loadAudioFiles();
    this.unlockAudio();
    // Browsers play nothing before the first touch or key press, and phones fall silent again after a call.
    const document = inject(DOCUMENT);
    const touches = ['pointerup', 'touchend', 'keydown'].map((name) => fromEvent(document, name, { capture: true }));
    merge(...touches)
      .pipe(
        filter(() => this.context?.state !== 'running'),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.unlockAudio());
  }

  /** Null where the browser has no Web Audio. */
  getAudioContext(): AudioContext | null {
    return this.context;
  }

  /** Makes sound possible in browsers that start silent; they allow it only during a touch or a key press. */
  unlockAudio(): void {
    const { context } = this;
    if (!context) return;
    if (context.state !== 'running') context.resume().catch(() => undefined);
    // One sample of silence is enough.
    this.start(context.createBuffer(1, 1, 22_050));
  }

  async loadCorrectAnswerFile(): Promise<void> {
    this.correctAnswerBuffer = await this.decode(soundAssetPaths.CORRECT_ANSWER).catch(() => null);
  }

  async loadWrongAnswerFile(): Promise<void> {
    this.wrongAnswerBuffer = await this.decode(soundAssetPaths.WRONG_ANSWER).catch(() => null);
  }

  /** Settles within a second, even if the sound is still loading. */
  async loadCountdownAudio(): Promise<void> {
    const load = async () => {
      try {
        await this.context?.resume();
      } catch (failure) {
        console.error('Error resuming AudioContext:', failure);
        return;
      }
      await this.tryLoadAudioBuffer();
    };
    await Promise.race([load(), wait(loadPatienceMs)]);
  }

  async tryLoadAudioBuffer(): Promise<void> {
    this.countdownBuffer = await this.loadAudioWithRetry(soundAssetPaths.COUNTDOWN, 0);
  }

  /**
   * Gives null when every attempt fails. The pauses between attempts grow: 1, 2 and 3 seconds for three retries. The
   * countdown, its only caller, asks for none.
   */
  async loadAudioWithRetry(url: string, retries = 3): Promise<AudioBuffer | null> {
    try {
      return await this.decode(url);
    } catch (failure) {
      console.error(`Attempt failed (${retries} retries left):`, failure);
      if (retries <= 0) {
        const text = (failure as Error | null)?.message;
        console.warn(`Failed to load audio after all attempts - continuing without sound: ${text}`);
        return null;
      }
      await wait((4 - retries) * 1000);
      return this.loadAudioWithRetry(url, retries - 1);
    }
  }

  playAnswerSound(): Promise<void> {
    return this.playBuffer(this.correctAnswerBuffer);
  }

  playWrongAnswerSound(): Promise<void> {
    return this.playBuffer(this.wrongAnswerBuffer);
  }

  playCountdownSound(): Promise<void> {
    return this.playBuffer(this.countdownBuffer);
  }

  loadAudioFiles(): void {
    for (const [name, path] of Object.entries(soundEffects)) {
      const player = new Audio(path);
      player.load();
      this.audioFiles.set(name as SoundEffectName, player);
    }
  }

  /** Prepares the sound of the results, which is fetched only when it is played. */
  loadResultsAudioFile(): void {
    this.resultAudioFile.preload = 'none';
    this.resultAudioFile.src = soundAssetPaths.RESULTS;
  }

  loadMicrophoneReadyAudioFile(): void {
    this.microphoneReadyAudioFile.src = soundAssetPaths.MICROPHONE_READY;
    this.microphoneReadyAudioFile.load();
  }

  playSound(name: SoundEffectName): void {
    const player = this.playerOf(name);
    if (!player?.duration || !this.store.settings.enableSoundEffects) return;
    player.pause();
    player.currentTime = 0;
    player.volume = this.store.globalVolume || 1;
    void this.safePlayAudio(player);
  }

  /**
   * Waits until the effect has loaded, up to a second. It is for callers who load this service only to play a sound.
   */
  async playSoundOnceLoaded(name: SoundEffectName): Promise<void> {
    const player = this.playerOf(name);
    if (player && !player.duration) {
      const loaded = new Promise((resolve) => player.addEventListener('loadedmetadata', resolve, { once: true }));
      await Promise.race([loaded, wait(loadPatienceMs)]);
    }
    this.playSound(name);
  }

  async playMicrophoneReadySound(): Promise<void> {
    if (!this.microphoneReadyAudioFile.duration || !this.store.voiceRecognitionSupported) return;
    if (this.context?.state === 'suspended') {
      console.warn('Cannot play microphone ready sound - audio context suspended, likely no user interaction');
      return;
    }
    await this.safePlayAudio(this.microphoneReadyAudioFile);
  }

  async safePlayAudio(player: HTMLAudioElement | null): Promise<void> {
    if (!player || !(await this.checkAudioPermissions())) return;
    await this.play(player, 'Audio playback interrupted:');
  }

  async checkAudioPermissions(): Promise<boolean> {
    if (!navigator.permissions) return true;
    try {
      return (await navigator.permissions.query({ name: 'autoplay' as PermissionName })).state === 'granted';
    } catch {
      return true;
    }
  }

  /** Pauses a player and rewinds it. Where the browser is still starting it, this happens once it plays. */
  stop(player: HTMLAudioElement | null): void {
    if (player === this.musicFile) this.musicStops++;
    if (!player?.pause) return;
    this.fades.get(player)?.();
    player.onended = null;
    const rewind = () => {
      player.pause();
      player.currentTime = 0;
    };
    const pending = this.playPromises.get(player);
    if (pending) void pending.finally(rewind);
    else rewind();
  }

  async stopResultSound(): Promise<void> {
    await this.adjustVolume(this.resultAudioFile, 0, { duration: 1000 });
    this.resultAudioFile.pause();
  }

  async fadeOutResultSound(duration = 5000): Promise<void> {
    this.playSound('countScore');
    await this.adjustVolume(this.resultAudioFile, 0.2, { duration });
  }

  setGameLength(seconds: number): void {
    this.gameLength = seconds;
  }

  /** A random track made for games of that length; null when the list has none. */
  async getRandomFile(lengthSecs: number): Promise<Blob | null> {
    const tracks = await this.tracksOf(lengthSecs);
    return this.downloads.downloadAudioFile(tracks[Math.floor(Math.random() * tracks.length)]);
  }

  /**
   * Makes a random track for games of that length the current music, without playing it.
   * @returns whether there is such a track
   */
  async loadMusic(lengthSecs = this.gameLength): Promise<boolean> {
    const file = await this.getRandomFile(lengthSecs);
    if (file) this.changeMusic(file);
    return !!file;
  }

  async playMusic(): Promise<void> {
    const player = this.musicFile;
    if (!player) return;
    if (await this.startMusic(player)) player.onended = () => this.audioEnded$.next();
  }

  /**
   * Plays the tracks for games of that length one after another. Where music is playing already, softened by a fade, it
   * becomes loud again instead.
   * @param index where in the list to begin; at a random place when it is missing
   */
  async loopMusic(lengthSecs: number, index?: number): Promise<void> {
    const stops = this.musicStops;
    const tracks = await this.tracksOf(lengthSecs);
    const playing = this.musicFile;
    if (this.playListLoaded && playing && !playing.paused && playing.volume < 1) {
      this.fades.get(playing)?.();
      await wait(300);
      await this.fade(playing, 1, { duration: 1000 });
      return;
    }
    this.playListLoaded = true;
    if (!tracks.length) throw new Error(`No music of ${lengthSecs} s`);
    const position = (index ?? Math.floor(Math.random() * tracks.length)) % tracks.length;
    const file = await this.downloads.downloadAudioFile(tracks[position]);
    if (!file || stops !== this.musicStops) return;
    const player = this.changeMusic(file);
    await this.startMusic(player);
    player.onended = () => {
      this.audioEnded$.next();
      this.loopMusic(lengthSecs, position + 1).catch((failure) => console.warn('Music ended:', failure));
    };
  }

  /** Fades the music out at the end of a game. Music that was stopped or replaced meanwhile is left alone. */
  async fadeOutMusic(): Promise<void> {
    const player = this.musicFile;
    await wait(1000);
    this.playSound('countScore');
    if (!player || player !== this.musicFile || player.paused) return;
    const out =
      (await this.fade(player, 0.5, { duration: 3000 })) && (await this.fade(player, 0, { duration: 10_000 }));
    if (!out) return;
    this.stop(player);
    player.volume = 1;
  }

  mute(): void {
    if (this.musicFile) this.musicFile.volume = 0;
  }

  unmute(): void {
    if (!this.musicFile) return;
    this.musicFile.volume = 1;
    void this.safePlayAudio(this.musicFile);
  }

  /**
   * Fades a player's volume to the target, then pauses the player and gives it back its former volume. When the
   * duration is too short for a fade, the volume jumps to the target and stays there.
   */
  async adjustVolume(player: HTMLAudioElement, target: number, options: FadeOptions = {}): Promise<void> {
    const before = player.volume;
    const { duration = 500, interval = 25 } = options;
    if (target === before || duration < 2 * interval || !interval) {
      player.volume = target;
      return;
    }
    if (!(await this.fade(player, target, options))) return;
    player.pause();
    player.volume = before;
  }

  /** Eases a fade: slow at both ends. Takes and gives a share from 0 to 1. */
  swing(p: number): number {
    return 0.5 - Math.cos(p * Math.PI) / 2;
  }

  /**
   * @returns whether the volume has reached the target; a stop or another fade of the same player ends this one early
   */
  private fade(player: HTMLAudioElement, target: number, options: FadeOptions): Promise<boolean> {
    const { duration = 500, interval = 25 } = options;
    const start = player.volume;
    const steps = interval && Math.floor(duration / interval);
    this.fades.get(player)?.();
    return new Promise((resolve) => {
      let step = 0;
      const move = () => {
        step++;
        const done = step >= steps;
        player.volume = done ? target : start + this.swing(step / steps) * (target - start);
        if (done) end(true);
      };
      const end = (arrived: boolean) => {
        clearInterval(timer);
        this.fades.delete(player);
        resolve(arrived);
      };
      const timer = setInterval(move, interval);
      this.fades.set(player, () => end(false));
    });
  }

  /** The list that this device keeps. Until somebody has signed in here there is none. */
  private async musicList(): Promise<MusicTrack[]> {
    const kept = await this.storage.getItem<MusicTrack[]>(musicListKey);
    return kept ?? (this.store.isLoggedIn ? this.downloads.downloadFileList() : []);
  }

  private async tracksOf(lengthSecs: number): Promise<MusicTrack[]> {
    return (await this.musicList()).filter((track) => Number(track.lengthSecs) === lengthSecs);
  }

  /** A file that could not be loaded is asked for again. */
  private playerOf(name: SoundEffectName): HTMLAudioElement | undefined {
    const player = this.audioFiles.get(name);
    if (player?.error) player.load();
    return player;
  }

  private changeMusic(file: Blob): HTMLAudioElement {
    const before = this.musicFile;
    if (before) {
      this.stop(before);
      URL.revokeObjectURL(before.src);
    }
    return (this.musicFile = new Audio(URL.createObjectURL(file)));
  }

  /** @returns whether the browser has let the music play */
  private async startMusic(player: HTMLAudioElement): Promise<boolean> {
    if (!(await this.checkAudioPermissions())) {
      console.warn('Audio autoplay permission not granted');
      return false;
    }
    player.currentTime = 0;
    player.autoplay = true;
    return this.play(player, 'Music playback interrupted:');
  }

  private async play(player: HTMLAudioElement, interrupted: string): Promise<boolean> {
    const playing = Promise.resolve(player.play());
    const settled = playing.then(
      () => undefined,
      () => undefined,
    );
    this.playPromises.set(player, settled);
    try {
      await playing;
      return true;
    } catch (failure) {
      const name = errorName(failure);
      if (name === 'NotAllowedError' || name === 'AbortError') console.warn(interrupted, name);
      else console.error('Error playing audio:', failure);
      return false;
    } finally {
      if (this.playPromises.get(player) === settled) this.playPromises.delete(player);
    }
  }

  private async decode(url: string): Promise<AudioBuffer | null> {
    const { context } = this;
    if (!context) return null;
    const response = await fetch(url, { signal: AbortSignal.timeout(fetchTimeoutMs) });
    if (!response.ok) throw new Error(`HTTP error! status: ${response.status}`);
    const bytes = await response.arrayBuffer();
    if (!bytes.byteLength) throw new Error('Invalid or empty audio buffer');
    // Older versions of Safari return no promise and answer only through the callbacks.
    return new Promise(
      (resolve, reject) => void context.decodeAudioData(bytes, resolve, reject)?.then(resolve, reject),
    );
  }

  private async playBuffer(buffer: AudioBuffer | null): Promise<void> {
    if (!buffer || !this.context) return;
    if (this.context.state !== 'running') {
      const asked = performance.now();
      await this.context.resume();
      if (performance.now() - asked > lateMs) return;
    }
    this.start(buffer);
  }

  private start(buffer: AudioBuffer): void {
    const source = this.context?.createBufferSource();
    if (!this.context || !source) return;
    source.buffer = buffer;
    source.connect(this.context.destination);
    source.start();
  }
}

/** The audio context, kept awake by a silent tone, so that the beginning of the first sound isn't cut off. */
function silentContext(): AudioContext | null {
  // Older versions of Safari call it `webkitAudioContext`.
  const Context =
    globalThis.AudioContext ?? (globalThis as { webkitAudioContext?: typeof AudioContext }).webkitAudioContext;
  if (!Context) return null;
  const context = new Context();
  const gain = context.createGain();
  gain.gain.value = 0;
  gain.connect(context.destination);
  const tone = context.createOscillator();
  tone.frequency.value = 0;
  tone.connect(gain);
  tone.start();
  return context;
}
