import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { FeatureService } from '#app/core/platform/feature.service';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey } from '#app/core/state/codes';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { Question } from '#app/game/engine/questions/question';
import { LanguageService } from '#app/shell/i18n/language.service';

type ClipLocale = 'en-GB' | 'en-US';

const keyVersion = 'v1';
const MAX_CACHE_SIZE = 100;
const fetchTimeoutMs = 10_000;
/** Milliseconds to wait until the browser allows sound. One that waits for a touch first never answers. */
const resumeTimeoutMs = 1000;

const operatorWords: Readonly<Record<string, 'times' | 'div'>> = {
  '*': 'times',
  '×': 'times',
  m: 'times',
  '/': 'div',
  d: 'div',
};
/** The range of the left number and that of the right number for which there are clips. */
const recorded = { times: [2, 20, 2, 20], div: [4, 400, 2, 20] } as const;

/**
 * Reads questions with clips of a human voice, one at a time. Questions without a clip are left to the browser's voice.
 */
@Service()
export class PrerecordedVoiceService {
  private readonly store = inject(AppStore);
  private readonly features = inject(FeatureService);
  private readonly audio = inject(AudioService);
  private readonly language = inject(LanguageService);

  /** The clips that are ready to play, by their addresses; the oldest one is first. */
  private readonly clips = new Map<string, AudioBuffer>();
  private readonly loading = new Map<string, Promise<AudioBuffer | null>>();
  /** Replaced by every call to play or to stop. A call that finds another one here after waiting has been overtaken. */
  private playToken = {};
  private endPlaying?: () => void;

  clipLocale(locale = this.language.currentLocale()): ClipLocale {
    return locale === 'en-US' ? 'en-US' : 'en-GB';
  }

  getVoice(): string | undefined {
    const voices = environment.voiceClips;
    const locale = this.clipLocale();
    const chosen = this.store.settings.preferredVoices?.[locale];
    const ofCountry = locale === 'en-GB' ? voices?.countryVoices[this.store.org?.country ?? ''] : undefined;
    return voices ? chosen || ofCountry || voices.voices[locale] || undefined : undefined;
  }

  isAvailable(): boolean {
    return !this.features.isFeatureDisabled(FeatureKey.prerecordedVoice) && !!this.getVoice();
  }

  canPlay({ left, right, operator, internal }: Question): boolean {
    const word = operatorWords[operator];
    if (!word || internal || !this.isAvailable()) return false;
    const [minLeft, maxLeft, minRight, maxRight] = recorded[word];
    const within = (value: number, min: number, max: number) => Number.isInteger(value) && value >= min && value <= max;
    return within(left, minLeft, maxLeft) && within(right, minRight, maxRight);
  }

  buildKey({ left, right, operator }: Question): string | undefined {
    const voice = this.getVoice();
    const word = operatorWords[operator];
    return voice && word && this.keyOf(voice, this.clipLocale(), `${left}-${word}-${right}`);
  }

  /** Plays the question's clip. Gives false when no clip can be heard, and true once it has ended or was stopped. */
  async play(question: Question): Promise<boolean> {
    const key = this.buildKey(question);
    return key ? this.playKey(key) : false;
  }

  playSample(voice: string, locale: string): Promise<boolean> {
    return this.playKey(this.keyOf(voice, this.clipLocale(locale), '7-times-8'));
  }

  async playKey(key: string): Promise<boolean> {
    this.stop();
    const token = this.playToken;
    const clip = await this.getBuffer(key);
    if (token !== this.playToken) return true;
    const context = this.audio.getAudioContext();
    if (!clip || !context) return false;
    // The sound may be held back: before the first touch, and on phones also after a call.
    if (context.state !== 'running') {
      const resumed = await resume(context);
      if (token !== this.playToken) return true;
      if (!resumed) {
        console.warn('The sound is held back; the question is read by speech synthesis');
        return false;
      }
    }
    return this.playThrough(context, clip);
  }

  stop(): void {
    this.playToken = {};
    this.endPlaying?.();
  }

  /** Loads the clips of questions that are coming, without waiting for them. */
  prefetch(questions: readonly Question[]): void {
    const keys = new Set(questions.filter((question) => this.canPlay(question)).map((one) => this.buildKey(one)));
    // With more clips than the cache holds, those that are needed first would be thrown out again.
    for (const key of [...keys].slice(0, MAX_CACHE_SIZE)) if (key) void this.getBuffer(key);
  }

  private keyOf(voice: string, locale: ClipLocale, name: string): string {
    return `${keyVersion}/${voice}/${locale}/${name}.mp3`;
  }

  private playThrough(context: AudioContext, clip: AudioBuffer): Promise<boolean> {
    return new Promise((resolve) => {
      const source = context.createBufferSource();
      source.buffer = clip;
      source.connect(context.destination);
      const end = () => {
        source.onended = null;
        if (this.endPlaying === stop) this.endPlaying = undefined;
        source.disconnect();
        resolve(true);
      };
      const stop = () => {
        try {
          source.stop();
        } catch {
          // The clip had ended by itself.
        }
        end();
      };
      source.onended = end;
      this.endPlaying = stop;
      source.start();
    });
  }

  private getBuffer(key: string): Promise<AudioBuffer | null> {
    const clip = this.clips.get(key);
    if (clip) return Promise.resolve(clip);
    let loading = this.loading.get(key);
    if (!loading) {
      loading = this.fetchAndDecode(key).finally(() => this.loading.delete(key));
      this.loading.set(key, loading);
    }
    return loading;
  }

  private async fetchAndDecode(key: string): Promise<AudioBuffer | null> {
    try {
      const response = await fetch(`${environment.voiceClips?.url}/${key}`, {
        signal: AbortSignal.timeout(fetchTimeoutMs),
      });
      if (!response.ok) {
        console.warn(`Voice clip fetch failed: HTTP ${response.status} for ${key}`);
        return null;
      }
      const context = this.audio.getAudioContext();
      if (!context) throw new Error('AudioContext not available');
      const clip = await context.decodeAudioData(await response.arrayBuffer());
      this.clips.set(key, clip);
      const [oldest] = this.clips.keys();
      if (this.clips.size > MAX_CACHE_SIZE) this.clips.delete(oldest);
      return clip;
    } catch (failure) {
      console.warn(`Failed to load or decode voice clip ${key}: ${(failure as Error | null)?.message}`);
      return null;
    }
  }
}

const resume = (context: AudioContext): Promise<boolean> =>
  Promise.race([
    context.resume().then(
      () => true,
      () => false,
    ),
    new Promise<boolean>((resolve) => setTimeout(() => resolve(false), resumeTimeoutMs)),
  ]);
