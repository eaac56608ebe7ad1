import { inject, Service } from '@angular/core';
import {
  combineLatest,
  defer,
  distinctUntilChanged,
  finalize,
  map,
  type Observable,
  startWith,
  type Subscription,
  tap,
} from 'rxjs';
import { A11yService } from '#app/core/display/a11y.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { StageName, StageRecord } from '#app/game/engine/running/running-game';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { AudioService } from './audio.service';

/** With no more than so many seconds left in a game, no new track begins. */
const lastSeconds = 5;
const longestTrack = 180;
/** In games without a clock, tracks made for games of so many seconds play one after another. */
const loopedTrack = 60;

/** The length of the track for so many seconds of play; there are tracks for whole minutes only. */
const trackFor = (seconds: number) => Math.min(Math.ceil(seconds / 60) * 60, longestTrack);

interface Sound {
  stage: StageName;
  /** The question reader is on. */
  reader: boolean;
  microphone: boolean;
  music: boolean;
}

/** Plays the music and the sound cues of a game. No music plays while questions are read aloud or answers are heard. */
@Service()
export class GameMusicService {
  private readonly store = inject(AppStore);
  private readonly audio = inject(AudioService);
  private readonly a11y = inject(A11yService);
  private readonly speech = inject(VoiceListenerService);

  /** Seconds left on the game's clock. */
  remainingTime = 0;
  /** The game reads its questions aloud or listens to the answers, so no music plays. */
  private spoken = false;
  /** Stands for the track that is being fetched to be played; null once it plays or the music was stopped. */
  private coming: object | null = null;
  /** Whether a track has been found; it is looked for while the countdown runs. */
  private track = Promise.resolve(false);
  private answerSoundsAsked = false;

  constructor() {
    this.audio.audioEnded$.subscribe(() => {
      if (this.mayPlayOn()) this.enqueueMusic();
    });
  }

  /** For a game against one clock: plays a track of the game's length, which is loaded before the game begins. */
  classic(
    stage$: Observable<StageRecord>,
    settings: Pick<GameModeSettings, 'length' | 'spectate'>,
  ): Observable<unknown> {
    const spectate = !!settings.spectate;
    return this.sounds(stage$, false, false).pipe(
      tap((sound) => {
        const { stage, reader, microphone, music } = sound;
        const effects = !!this.store.settings.enableSoundEffects;
        if (effects || spectate) this.classicCues(sound, spectate);
        else if (reader) this.loadAudio();
        if (stage === 'countdown') this.track = Promise.resolve(false);
        if (!music && !spectate) return this.stop();
        if (stage === 'countdown') this.loadMusic(settings.length);
        if (stage === 'game') {
          if (reader || microphone) this.stop();
          else this.play();
        }
        if (stage === 'end') {
          this.stop();
          if (reader) this.audio.stop(this.audio.resultAudioFile);
        }
      }),
    );
  }

  /** For a game that ends with its questions: tracks follow each other until then. */
  questions(stage$: Observable<StageRecord>, reader = false, microphone = false): Observable<unknown> {
    // An earlier game that was left may still have time on its clock, which would bring in a track for the time left.
    this.remainingTime = 0;
    return this.sounds(stage$, reader, microphone).pipe(
      tap(({ stage, reader, microphone, music }) => {
        const effects = !!this.store.settings.enableSoundEffects;
        if (effects || reader) this.loadAudio();
        const fades = music && !reader && !microphone;
        if (effects) {
          this.audio.loadResultsAudioFile();
          // Where music fades out at the end, the fade also plays this sound.
          if (stage === 'end' && !fades) this.audio.playSound('countScore');
        }
        if (!music) return this.stop();
        if (stage === 'game') {
          if (reader || microphone) this.stop();
          else this.quietly(this.audio.loopMusic(loopedTrack));
        }
        if (stage === 'end' && fades) void this.audio.fadeOutMusic();
      }),
    );
  }

  /**
   * Starts the music if it should play and doesn't. Call it at key presses, for browsers refuse music before the first.
   */
  startMusicIfNeeded(): void {
    const { musicFile } = this.audio;
    if (this.mayPlayOn() && (!musicFile || musicFile.paused)) this.enqueueMusic();
  }

  /** Plays the music of a game whose page doesn't subscribe to `music$`. */
  subscribeStageChange(stage$: Observable<StageRecord>, gameLength: number): Subscription {
    return this.classic(stage$, { length: gameLength }).subscribe();
  }

  stop(): void {
    this.coming = null;
    this.audio.stop(this.audio.musicFile);
  }

  playSoundAnswer(): void {
    if (this.answersAreHeard()) this.sound(() => this.audio.playAnswerSound());
  }

  playSoundWrongAnswer(): void {
    if (this.answersAreHeard()) this.sound(() => this.audio.playWrongAnswerSound());
  }

  private classicCues({ stage, reader }: Sound, spectate: boolean): void {
    if (stage === 'countdown') {
      this.loadAudio();
      this.audio.loadResultsAudioFile();
    }
    if (stage === 'preEnd' && spectate) {
      setTimeout(() => {
        this.stop();
        this.audio.playSound('countScore');
      }, 1000);
    } else if (stage === 'preEnd') {
      this.stop();
      if (reader) void this.audio.fadeOutResultSound(6000);
    }
    if (stage === 'end' && !reader) {
      this.stop();
      this.audio.playSound('countScore');
    }
  }

  private sounds(stage$: Observable<StageRecord>, reader: boolean, microphone: boolean): Observable<Sound> {
    return defer(() =>
      combineLatest({
        stage: stage$.pipe(map(({ stage }) => stage)),
        reader: this.speech.speakerClicked$.pipe(startWith(reader), distinctUntilChanged()),
        microphone: this.speech.micClicked$.pipe(startWith(microphone), distinctUntilChanged()),
        music: this.a11y.enableMusic$.pipe(startWith(!!this.store.settings.enableMusic), distinctUntilChanged()),
      }),
    ).pipe(
      tap(({ reader, microphone }) => (this.spoken = reader || microphone)),
      finalize(() => (this.spoken = false)),
    );
  }

  private mayPlayOn(): boolean {
    return !!this.store.settings.enableMusic && !this.spoken && this.remainingTime > lastSeconds;
  }

  /** Begins another track, made for the minutes that are left. */
  private enqueueMusic(): void {
    if (this.coming) return;
    const track = (this.coming = {});
    const playing = this.audio.loadMusic(trackFor(this.remainingTime)).then(async () => {
      if (this.coming === track) await this.audio.playMusic();
    });
    this.quietly(
      playing.finally(() => {
        if (this.coming === track) this.coming = null;
      }),
    );
  }

  private loadAudio(): void {
    this.answerSoundsAsked = true;
    const { correctAnswerBuffer, wrongAnswerBuffer, microphoneReadyAudioFile } = this.audio;
    if (!correctAnswerBuffer) void this.audio.loadCorrectAnswerFile();
    if (!wrongAnswerBuffer) void this.audio.loadWrongAnswerFile();
    if (!microphoneReadyAudioFile.src || microphoneReadyAudioFile.error) this.audio.loadMicrophoneReadyAudioFile();
  }

  private loadMusic(seconds: number): void {
    this.audio.setGameLength(seconds);
    const own = this.audio.loadMusic(seconds);
    this.track = own.then((found) => found || this.audio.loadMusic(trackFor(seconds)));
    this.quietly(this.track);
  }

  /** Plays the track from its beginning, as soon as it has been loaded. */
  private play(): void {
    this.stop();
    const coming = (this.coming = {});
    this.quietly(
      this.track
        .catch(() => false)
        .then(async (found) => {
          if (this.coming !== coming) return;
          this.coming = null;
          if (found) await this.audio.playMusic();
          else this.enqueueMusic();
        }),
    );
  }

  private answersAreHeard(): boolean {
    return !!this.store.settings.enableSoundEffects || this.speech.speakerTurnedOn;
  }

  private sound(play: () => Promise<void>): void {
    // The pupil may have switched the effects on in the middle of the game, when nothing was loaded yet.
    if (!this.answerSoundsAsked) this.loadAudio();
    // The log speaks of the countdown here too, though these are the sounds of answers.
    play().catch((failure) => console.error('Error playing countdown sound:', failure));
  }

  private quietly(music: Promise<unknown>): void {
    music.catch((failure) => console.warn('No music:', failure));
  }
}
