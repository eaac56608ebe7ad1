import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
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
const countdownLoadMs = 1000;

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

  /** A track that `playMusic` started has ended. */
  readonly audioEnded$ = new Subject<void>();

  musicFile: HTMLAudioElement | null = null;
  readonly resultAudioFile = new Audio();
  readonly microphoneReadyAudioFile = new Audio();
  /** Empty until loaded. */
  correctAnswerBuffer: AudioBuffer | null = null;
  wrongAnswerBuffer: AudioBuffer | null = null;
  countdownBuffer: AudioBuffer | null = null;

  private readonly context = silentContext();
  private readonly audioFiles = new Map<SoundEffectName, HTMLAudioElement>();
  /** Plays that the browser has not begun yet; pausing one of them would break it. */
  private readonly playPromises = new Map<HTMLAudioElement, Promise<void>>();
  /** Cleared to end every running fade. */
  private fadingOutMusic = false;
  private playListLoaded = false;
  /** Counts how often music was stopped: a track that is still on its way then isn't played any more. */
  private musicStops = 0;
  private gameLength = 60;

  constructor() {
    this.musicList().catch((failure) => console.warn('No list of music yet', failure));
    this.loadAudioFiles();
    this.unlockAudio();
  }

  /** None where the browser has no Web Audio. */
  getAudioContext(): AudioContext | null {
    return this.context;
  }

  /** Browsers start silent; call it from a touch or a key press. */
  unlockAudio(): void {
    const { context } = this;
    if (!context) return;
    if (context.state === 'suspended') context.resume().catch(() => undefined);
    this.start(context.createBuffer(1, 1, 22_050));
  }

  async loadCorrectAnswerFile(): Promise<void> {
    this.correctAnswerBuffer = await this.decode(soundAssetPaths.CORRECT_ANSWER).catch(() => null);
  }

  async loadWrongAnswerFile(): Promise<void> {
    this.wrongAnswerBuffer = await this.decode(soundAssetPaths.WRONG_ANSWER).catch(() => null);
  }

  /** Settles within a second; what takes longer goes on behind it. */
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
    await Promise.race([load(), wait(countdownLoadMs)]);
  }

  async tryLoadAudioBuffer(): Promise<void> {
    this.countdownBuffer = await this.loadAudioWithRetry(soundAssetPaths.COUNTDOWN, 0);
  }

  /** Waits longer after each failure: 1, 2 and 3 seconds for three retries. Without success there is no sound. */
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

  loadResultsAudioFile(): void {
    this.resultAudioFile.src = soundAssetPaths.RESULTS;
  }

  loadMicrophoneReadyAudioFile(): void {
    this.microphoneReadyAudioFile.src = soundAssetPaths.MICROPHONE_READY;
    this.microphoneReadyAudioFile.load();
  }

  playSound(name: SoundEffectName): void {
    const player = this.audioFiles.get(name);
    if (!player?.duration || !this.store.settings.enableSoundEffects) return;
    player.pause();
    player.currentTime = 0;
    player.volume = this.store.globalVolume || 1;
    void this.safePlayAudio(player);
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

  /** Pauses and rewinds, once a play that is being started has begun. */
  stop(player: HTMLAudioElement | null): void {
    if (player === this.musicFile) this.musicStops++;
    if (!player?.pause) return;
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

  /** A random track made for a game of that length; none when the list has none. */
  async getRandomFile(lengthSecs: number): Promise<Blob | null> {
    const tracks = await this.tracksOf(lengthSecs);
    return this.downloads.downloadAudioFile(tracks[Math.floor(Math.random() * tracks.length)]);
  }

  /** Puts a track on without playing it. */
  async loadMusic(lengthSecs = this.gameLength): Promise<void> {
    const file = await this.getRandomFile(lengthSecs);
    if (file) this.changeMusic(file);
  }

  async playMusic(): Promise<void> {
    const player = this.musicFile;
    if (!player) return;
    if (await this.startMusic(player)) player.onended = () => this.audioEnded$.next();
  }

  /**
   * Plays the tracks of that length one after another. Music that a fade has made quiet comes back instead.
   * @param index where in the list to begin; anywhere when it is missing
   */
  async loopMusic(lengthSecs: number, index?: number): Promise<void> {
    const stops = this.musicStops;
    const tracks = await this.tracksOf(lengthSecs);
    this.fadingOutMusic = false;
    const playing = this.musicFile;
    if (this.playListLoaded && playing && !playing.paused && playing.volume < 1) {
      await wait(300);
      await this.adjustVolume(playing, 1, { duration: 1000 });
      playing.volume = 1;
      return this.safePlayAudio(playing);
    }
    this.playListLoaded = true;
    if (!tracks.length) throw new Error(`No music of ${lengthSecs} s`);
    const position = (index ?? Math.floor(Math.random() * tracks.length)) % tracks.length;
    const file = await this.downloads.downloadAudioFile(tracks[position]);
    if (!file || stops !== this.musicStops) return;
    const player = this.changeMusic(file);
    await this.startMusic(player);
    player.onended = () => {
      this.loopMusic(lengthSecs, position + 1).catch((failure) => console.warn('Music ended:', failure));
    };
  }

  /** At the end of a game: quieter first, then out. */
  async fadeOutMusic(): Promise<void> {
    const player = this.musicFile;
    this.fadingOutMusic = true;
    await wait(1000);
    this.playSound('countScore');
    if (!player) return;
    await this.adjustVolume(player, 0.5, { duration: 3000 });
    if (!this.fadingOutMusic) return;
    player.volume = 0.5;
    await this.safePlayAudio(player);
    await this.adjustVolume(player, 0, { duration: 10_000 });
    if (this.fadingOutMusic) this.stop(player);
  }

  mute(): void {
    if (this.musicFile) this.musicFile.volume = 0;
  }

  unmute(): void {
    if (!this.musicFile) return;
    this.musicFile.volume = 1;
    void this.safePlayAudio(this.musicFile);
  }

  /** Fades to the target, then pauses the player and gives it back the volume that it had. */
  adjustVolume(player: HTMLAudioElement, target: number, options: FadeOptions = {}): Promise<void> {
    const { duration = 500, interval = 25 } = options;
    const start = player.volume;
    const steps = interval ? Math.floor(duration / interval) : 0;
    if (target === start || steps < 2) {
      player.volume = target;
      return Promise.resolve();
    }
    this.fadingOutMusic = true;
    return new Promise((resolve) => {
      let step = 1;
      const timer = setInterval(() => {
        const volume = start + this.swing(step / steps) * (target - start);
        player.volume = Math.min(Math.max(volume, 0), 1);
        step++;
        if (this.fadingOutMusic && step < steps) return;
        clearInterval(timer);
        this.playPromises.delete(player);
        if (this.fadingOutMusic) {
          player.pause();
          player.volume = start;
        }
        resolve();
      }, interval);
    });
  }

  /** Slow at both ends, from 0 to 1. */
  swing(p: number): number {
    return 0.5 - Math.cos(p * Math.PI) / 2;
  }

  /** The device's list; the first pupil who plays here brings it. */
  private async musicList(): Promise<MusicTrack[]> {
    const kept = await this.storage.getItem<MusicTrack[]>(musicListKey);
    return kept ?? (this.store.isLoggedIn ? this.downloads.downloadFileList() : []);
  }

  private async tracksOf(lengthSecs: number): Promise<MusicTrack[]> {
    return (await this.musicList()).filter((track) => Number(track.lengthSecs) === lengthSecs);
  }

  private changeMusic(file: Blob): HTMLAudioElement {
    const before = this.musicFile;
    if (before) {
      this.stop(before);
      URL.revokeObjectURL(before.src);
    }
    return (this.musicFile = new Audio(URL.createObjectURL(file)));
  }

  /** @returns whether it plays */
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
    if (!this.context) return null;
    const response = await fetch(url, { signal: AbortSignal.timeout(fetchTimeoutMs) });
    if (!response.ok) throw new Error(`HTTP error! status: ${response.status}`);
    const bytes = await response.arrayBuffer();
    if (!bytes.byteLength) throw new Error('Invalid or empty audio buffer');
    return this.context.decodeAudioData(bytes);
  }

  private async playBuffer(buffer: AudioBuffer | null): Promise<void> {
    if (!buffer || !this.context) return;
    if (this.context.state === 'suspended') await this.context.resume();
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

/** A silent tone keeps the context alive, so that the first sound isn't cut. */
function silentContext(): AudioContext | null {
  if (typeof AudioContext === 'undefined') return null;
  const context = new AudioContext();
  const gain = context.createGain();
  gain.gain.value = 0;
  gain.connect(context.destination);
  const tone = context.createOscillator();
  tone.frequency.value = 0;
  tone.connect(gain);
  tone.start();
  return context;
}
