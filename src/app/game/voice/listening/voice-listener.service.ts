import { inject, Service } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import type { DetailedPlatform } from '#app/core/platform/phone/user-agent';
import { AppStore } from '#app/core/state/app.store';
import { LanguageService } from '#app/shell/i18n/language.service';
import { hasSpeechSynthesis, waitForVoices } from '#app/game/voice/speaking/platform-voices';
import { requestMicrophone } from './speech-recognition';
import { VoiceLog } from './voice-log';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';

/** One question that was answered by voice, in the short form in which it is reported. */
interface VoiceAnswer {
  /** What was heard while the question was open. */
  a: string[];
  /** The correct answer. */
  cA: number;
  /** The spoken answer. */
  sA: number;
}

/** Parts of the names of good voices, by language. Where the browser has several of these, its first one is taken. */
const ttsVoiceModels: Readonly<Record<string, readonly string[]>> = {
  'en-GB': ['Google UK English Female', 'Sonia', 'Libby', 'Kate', 'Serena'],
  'en-US': ['Google US English', 'Aria', 'Jenny', 'Samantha'],
  'pt-PT': ['Google português', 'Raquel', 'Joana'],
  'fr-FR': ['Google français', 'Denise', 'Amélie', 'Thomas'],
  'es-ES': ['Google español', 'Elvira', 'Mónica'],
  'de-DE': ['Google Deutsch', 'Katja', 'Anna'],
  'pl-PL': ['Google polski', 'Zofia', 'Zosia'],
};

/**
 * Reads short texts aloud, while `SpeechService` reads the questions, and knows whether voice input is possible here.
 * The voice switches and the running game also tell each other through it what has changed.
 */
@Service()
export class VoiceListenerService {
  private readonly store = inject(AppStore);
  private readonly phone = inject(PhoneService);
  private readonly mobile = inject(MobileService);
  private readonly platform = inject(VoicePlatformService);
  private readonly language = inject(LanguageService);

  /** Whether the question reader is on. */
  speakerTurnedOn = false;
  /** Nothing reads this yet. */
  speakerHasBeenToggledBefore = false;
  voiceInputIsSupported = false;
  /** Always false: nothing records yet. */
  recordingEnabled = false;
  /** True during a Soundcheck, but nothing reads it yet. */
  forceDisableTimerPause = false;
  /** Belongs to the running game, whose clock stands still while this is true. Nothing makes it true yet. */
  pauseTimer$ = new BehaviorSubject(false);
  /** Emit when the microphone or the speaker is switched, for the game's music. Each game has new ones. */
  micClicked$ = new Subject<boolean>();
  speakerClicked$ = new Subject<boolean>();
  voiceAnswers: VoiceAnswer[] = [];
  log = new VoiceLog();

  /** What was heard since the last answer. Nothing fills it yet. */
  private heard: string[] = [];
  private synthesis?: Promise<boolean>;

  constructor() {
    this.isSpeechSupportedInit();
    // Browsers begin to load their voices only when they are first asked for them.
    if (hasSpeechSynthesis()) speechSynthesis.getVoices();
  }

  /** The browsers in which a game asks for the microphone by itself. In others that can hear, only its button does. */
  supportedWebPlatforms(): DetailedPlatform[] {
    return ['desktopChrome'];
  }

  isSpeechSupportedInit(): void {
    this.voiceInputIsSupported =
      this.platform.isSupported && this.supportedWebPlatforms().includes(this.mobile.detailedPlatform);
    this.store.voiceRecognitionSupported = this.voiceInputIsSupported;
  }

  /** Whether answers are heard: that must be possible here, wanted by the school and allowed by the user. */
  get mayListen(): boolean {
    return this.platform.voiceInputSupported;
  }

  /** Asks the user for the microphone, and fails when the user or the browser refuses. */
  async askMicrophonePermission(): Promise<MediaStream | undefined> {
    if (!this.voiceInputIsSupported || this.platform.isSpeechDisabled()) return undefined;
    const audio = await requestMicrophone();
    // Some browsers don't tell when a permission changes, so the change is noted here.
    this.platform.updateMicrophonePermission(true);
    return audio;
  }

  toggleSpeaker(on: boolean): void {
    this.speakerTurnedOn = on;
  }

  /** Switches the microphone, in spite of its name. */
  toggleTextToSpeech(): void {
    this.micClicked$.next(!this.recordingEnabled);
  }

  toggleQuestionReader(): void {
    this.speakerHasBeenToggledBefore = true;
    this.speakerClicked$.next(!this.speakerTurnedOn);
  }

  /** Reads a text aloud, where the device can. It doesn't wait for the end of the text. */
  async speak(text: string, rate?: number): Promise<void> {
    const locale = this.language.currentLocale();
    if (this.phone.platform === 'android') {
      await this.phone.plugin('TextToSpeech')?.speak({ text, locale });
      return;
    }
    if (!(await this.isSpeechSynthesisAvailable())) {
      console.warn('Speech synthesis not available');
      return;
    }
    try {
      const utterance = new SpeechSynthesisUtterance(text);
      utterance.voice = this.getSpeechVoice(locale);
      utterance.lang = locale;
      utterance.pitch = this.getPitch(locale);
      utterance.rate = rate ?? this.getRate(locale);
      if (speechSynthesis.speaking) speechSynthesis.cancel();
      speechSynthesis.speak(utterance);
    } catch (failure) {
      console.error('Error speaking:', failure);
      this.synthesis = Promise.resolve(false);
    }
  }

  getRate(locale: string): number {
    return locale === 'en-US' ? 0.9 : 1;
  }

  getPitch(_locale: string): number {
    return 1;
  }

  getSpeechVoice(locale: string): SpeechSynthesisVoice | null {
    const voices = speechSynthesis.getVoices().filter(({ lang }) => lang === locale);
    const liked = ttsVoiceModels[locale] ?? [];
    return voices.find(({ name }) => liked.some((part) => name.includes(part))) ?? voices[0] ?? null;
  }

  /** Whether the device can speak, which it may even if the browser names no voice. This is looked up only once. */
  isSpeechSynthesisAvailable(): Promise<boolean> {
    return (this.synthesis ??= this.findVoices());
  }

  reset(): void {
    this.forceDisableTimerPause = false;
  }

  private async findVoices(): Promise<boolean> {
    if (!hasSpeechSynthesis()) return false;
    try {
      const voices = await waitForVoices();
      if (!voices.length) console.warn('Speech Synthesis API available but no voices found');
      return true;
    } catch (failure) {
      console.error('Error checking speech synthesis availability:', failure);
      return false;
    }
  }

  // No screen asks for what follows yet

  storeVoiceAnswers(correct: number, spoken: number): void {
    this.voiceAnswers.push({ a: this.heard, cA: correct, sA: spoken });
    this.heard = [];
  }
}
