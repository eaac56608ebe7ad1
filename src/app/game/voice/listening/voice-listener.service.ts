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

/** One question that was answered by voice. */
interface VoiceAnswer {
  /** What was heard while the question was open. */
  a: string[];
  /** The correct answer. */
  cA: number;
  /** The spoken answer. */
  sA: number;
}

/** Parts of the names of good voices, by language; the browser's order decides among them. */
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
 * Reads short texts aloud, knows whether voice input is possible here, and carries what the voice switches and the
 * running game tell each other.
 */
@Service()
export class VoiceListenerService {
  private readonly store = inject(AppStore);
  private readonly phone = inject(PhoneService);
  private readonly mobile = inject(MobileService);
  private readonly platform = inject(VoicePlatformService);
  private readonly language = inject(LanguageService);

  /** The question reader is on. */
  speakerTurnedOn = false;
  speakerHasBeenToggledBefore = false;
  voiceInputIsSupported = false;
  recordingEnabled = false;
  forceDisableTimerPause = false;
  /** The running game's; true holds its clock. */
  pauseTimer$ = new BehaviorSubject(false);
  /** Requested states of microphone and speaker, for the music of the game; new with each game. */
  micClicked$ = new Subject<boolean>();
  speakerClicked$ = new Subject<boolean>();
  voiceAnswers: VoiceAnswer[] = [];
  log = new VoiceLog();

  private heard: string[] = [];
  private synthesis?: Promise<boolean>;

  constructor() {
    this.isSpeechSupportedInit();
    // Browsers load their voices when they are first asked for them.
    if (hasSpeechSynthesis()) speechSynthesis.getVoices();
  }

  /** Where games ask for the microphone by themselves; other browsers that can hear have only the button in the game. */
  supportedWebPlatforms(): DetailedPlatform[] {
    return ['desktopChrome'];
  }

  isSpeechSupportedInit(): void {
    this.voiceInputIsSupported =
      this.platform.isSupported && this.supportedWebPlatforms().includes(this.mobile.detailedPlatform);
    this.store.voiceRecognitionSupported = this.voiceInputIsSupported;
  }

  /** Possible here, wanted by the school and allowed by the user: only then answers are heard, and music would disturb. */
  get mayListen(): boolean {
    return this.platform.voiceInputSupported;
  }

  /** Fails with the browser's refusal. */
  async askMicrophonePermission(): Promise<MediaStream | undefined> {
    if (!this.voiceInputIsSupported || this.platform.isSpeechDisabled()) return undefined;
    const audio = await requestMicrophone();
    // Not every browser tells when a permission changes.
    this.platform.updateMicrophonePermission(true);
    return audio;
  }

  toggleSpeaker(on: boolean): void {
    this.speakerTurnedOn = on;
  }

  toggleTextToSpeech(): void {
    this.micClicked$.next(!this.recordingEnabled);
  }

  toggleQuestionReader(): void {
    this.speakerHasBeenToggledBefore = true;
    this.speakerClicked$.next(!this.speakerTurnedOn);
  }

  /** Nobody waits for the end; where nothing can be spoken, nothing is. */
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

  /** Looked up once for each run of the client. */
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
