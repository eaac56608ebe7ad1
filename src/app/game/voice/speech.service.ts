import { DOCUMENT, inject, Service } from '@angular/core';
import {
  BehaviorSubject,
  combineLatest,
  concatMap,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  finalize,
  first,
  from,
  fromEvent,
  map,
  of,
  repeat,
  startWith,
  Subject,
  switchMap,
  takeUntil,
  tap,
  timer,
  type Observable,
} from 'rxjs';
import type { Question } from '#app/game/engine/questions/question';
import { LanguageService } from '#app/shell/i18n/language.service';
import { AdapterFactoryService } from './adapter-factory.service';
import { PrerecordedVoiceService } from '#app/game/voice/speaking/prerecorded-voice.service';
import type { SpeechStatus } from '#app/game/voice/speaking/speaker';
import { VoiceLanguageService } from './voice-language.service';
import { VoicePlatformService } from './voice-platform.service';
import type { RecognitionResult } from '#app/game/voice/listening/web-speech-recognition.adapter';

export type { SpeechStatus } from '#app/game/voice/speaking/speaker';

/** What a heard text was taken for. */
export type VoiceResult =
  | {
      type: 'number';
      value: number;
      confidence: number;
      shouldAutoSubmit: true;
      /** Milliseconds until the number may be sent; longer numbers may still be going on. */
      autoSubmitDelayMs: number;
      rawTranscript: string;
    }
  | {
      type: 'repeat_command' | 'unrecognized';
      value: string;
      confidence: number;
      shouldAutoSubmit: false;
      rawTranscript: string;
    };

interface CoordinatedSpeechState {
  isReading: boolean;
  isListening: boolean;
  shouldPauseTimer: boolean;
  canStartListening: boolean;
}

export interface MicrophoneState {
  isListening: boolean;
  voiceInputEnabled: boolean;
  voiceInputSupported: boolean;
}

/** One question that was answered by voice. */
interface VoiceAnswerLogEntry {
  words: string[];
  correctAnswer: number;
  submittedAnswer: number;
  timestamp: Date;
}

const minConfidenceThreshold = 0.7;
/** A number heard with more confidence than this ends listening. */
const autoStopConfidence = 0.6;
const autoStopMs = 50;
const restartMs = 100;
const loggedCharacters = 24;

const completed: SpeechStatus = { status: 'completed' };

const isSame = <Value extends object>(before: Value, now: Value): boolean =>
  (Object.keys(now) as (keyof Value)[]).every((key) => before[key] === now[key]);

/** Reads questions aloud and hears answers, never both at once. */
@Service()
export class SpeechService {
  private readonly platform = inject(VoicePlatformService);
  private readonly voiceLanguage = inject(VoiceLanguageService);
  private readonly language = inject(LanguageService);
  private readonly clips = inject(PrerecordedVoiceService);
  private readonly speaker = inject(AdapterFactoryService).createTTSAdapter();
  private readonly recognizer = inject(AdapterFactoryService).createRecognitionAdapter();
  private readonly document = inject(DOCUMENT);

  private readonly reader = new BehaviorSubject(false);
  private readonly voiceInput = new BehaviorSubject(false);
  private readonly reading = new BehaviorSubject(false);
  private readonly listening = new BehaviorSubject(false);

  /** The reader was switched on at least once. */
  speakerHasBeenToggledBefore = false;
  /** What the speaker button of the play screens shows; they set it. */
  speakerTurnedOn = false;

  private autoSubmitDelays = { short: 350, long: 550 };
  private readonly speakingStopped = new Subject<void>();
  /** Stands for the recognition that is going on. */
  private recognition: object | null = null;
  /** Whether the pupil sees the page, and with it that the microphone is open. */
  private readonly inView$ = fromEvent(this.document, 'visibilitychange').pipe(
    startWith(null),
    map(() => this.document.visibilityState !== 'hidden'),
  );
  private currentQuestionWords: string[] = [];
  private readonly allVoiceAnswers: VoiceAnswerLogEntry[] = [];

  readonly coordinatedState$: Observable<CoordinatedSpeechState> = combineLatest([
    this.reading,
    this.listening,
    this.reader,
    this.voiceInput,
    this.platform.microphonePermission,
  ]).pipe(
    map(([isReading, isListening, reader, voiceInput]) => ({
      isReading,
      isListening,
      shouldPauseTimer: isReading || (isListening && reader),
      canStartListening: !isReading && !isListening && voiceInput && this.voiceInputSupported,
    })),
    distinctUntilChanged(isSame),
  );

  readonly shouldPauseTimer$: Observable<boolean> = this.coordinatedState$.pipe(
    map(({ shouldPauseTimer }) => shouldPauseTimer),
  );

  readonly microphoneState$: Observable<MicrophoneState> = combineLatest([
    this.listening,
    this.voiceInput,
    this.platform.microphonePermission,
  ]).pipe(
    map(([isListening, voiceInputEnabled]) => ({
      isListening,
      voiceInputEnabled,
      voiceInputSupported: this.voiceInputSupported,
    })),
    distinctUntilChanged(isSame),
  );

  get isCurrentlyReading(): boolean {
    return this.reading.value;
  }

  get isCurrentlyListening(): boolean {
    return this.listening.value;
  }

  get questionReaderEnabled(): boolean {
    return this.reader.value;
  }

  get voiceInputEnabled(): boolean {
    return this.voiceInput.value;
  }

  get voiceInputSupported(): boolean {
    return this.platform.voiceInputSupported;
  }

  /** No permission would help: the browser hears nothing, or not well enough. */
  get isBrowserUnsupported(): boolean {
    return !this.platform.isVoiceSupportedByBrowser;
  }

  /** A reading that is going on goes on. */
  enableQuestionReader(on: boolean): void {
    if (on) this.speakerHasBeenToggledBefore = true;
    this.reader.next(on);
  }

  /** Stays off where voice input is not possible. */
  enableVoiceInput(on: boolean): void {
    if (on && !this.voiceInputSupported) return;
    if (!on) this.stopListening();
    this.voiceInput.next(on);
  }

  /** @param longMs for numbers from ten: what was heard of them may be only their beginning */
  setAutoSubmitDelays(shortMs: number, longMs: number): void {
    this.autoSubmitDelays = { short: shortMs, long: longMs };
  }

  /** May wait up to two seconds for the voices of the browser. */
  async isQuestionReaderAvailable(): Promise<boolean> {
    if (this.clips.isAvailable()) return true;
    return this.platform.isSpeechAvailable() && this.platform.isSpeechSynthesisAvailable();
  }

  prefetchQuestions(questions: readonly Question[]): void {
    this.clips.prefetch(questions);
  }

  /**
   * Completes at once while the reader is off. Dropping the subscription ends the reading; a reading that `stopSpeaking`
   * ends has no final status, so that nobody takes it for one that was heard to its end.
   */
  readQuestion(question: Question, delayMs = 0): Observable<SpeechStatus> {
    return defer(() => {
      this.voiceLanguage.initialize();
      if (!this.questionReaderEnabled) return of(completed);
      // The question must not be heard as an answer.
      this.stopListening();
      if (this.isCurrentlyReading) this.stopSpeaking();
      const hasClip = this.clips.canPlay(question);
      if (!hasClip && !this.platform.isSpeechAvailable()) return of(completed);

      this.reading.next(true);
      let isOver = false;
      const stopped = this.speakingStopped.pipe(tap(() => (isOver = true)));
      return (delayMs ? timer(delayMs) : of(0)).pipe(
        switchMap(() => (hasClip ? this.playClip(question) : this.speak(question))),
        tap(({ status }) => {
          if (status === 'started') return;
          isOver = true;
          this.reading.next(false);
        }),
        takeUntil(stopped),
        finalize(() => {
          if (!isOver) this.stopSpeaking();
        }),
      );
    });
  }

  /**
   * Waits for a reading to end; silent where voice input is off. While the page is out of view the microphone is closed.
   * Drop the subscription to end listening.
   */
  startListening(): Observable<VoiceResult> {
    return defer(() => {
      this.voiceLanguage.initialize();
      if (!this.voiceInputSupported || !this.voiceInputEnabled) return EMPTY;
      const mayGoOn = () => this.voiceInputEnabled && !this.isCurrentlyReading && !this.recognition;
      return combineLatest([this.coordinatedState$, this.inView$]).pipe(
        first(([{ canStartListening }, inView]) => canStartListening && inView),
        concatMap(() => this.listen()),
        // Browsers stop listening after a silence.
        repeat({ delay: () => (mayGoOn() ? timer(restartMs).pipe(filter(mayGoOn)) : EMPTY) }),
      );
    });
  }

  /** Streams of `startListening` stay open without further values. */
  stopListening(): void {
    if (this.recognition) this.recognizer.stopListening();
    this.recognition = null;
    if (this.isCurrentlyListening) this.listening.next(false);
  }

  stopSpeaking(): void {
    this.speakingStopped.next();
    void this.speaker.stop();
    this.clips.stop();
    if (this.isCurrentlyReading) this.reading.next(false);
  }

  forceStopAll(): void {
    this.stopSpeaking();
    this.stopListening();
  }

  /**
   * Stops what it reads and hears; the switches keep their values. What others say goes on: at the end of a game its
   * result may be read aloud already.
   */
  destroy(): void {
    if (this.isCurrentlyReading) this.stopSpeaking();
    this.stopListening();
  }

  processTranscript(transcript: string): VoiceResult {
    const text = transcript.trim().toLowerCase();
    if (this.voiceLanguage.isRepeatCommand(text)) {
      return { type: 'repeat_command', value: text, confidence: 1, shouldAutoSubmit: false, rawTranscript: text };
    }
    const value = this.voiceLanguage.parseNumber(text);
    if (value === undefined || !Number.isInteger(value)) {
      return { type: 'unrecognized', value: text, confidence: 0, shouldAutoSubmit: false, rawTranscript: text };
    }
    const { short, long } = this.autoSubmitDelays;
    return {
      type: 'number',
      value,
      confidence: minConfidenceThreshold,
      shouldAutoSubmit: true,
      autoSubmitDelayMs: value >= 10 ? long : short,
      rawTranscript: text,
    };
  }

  /** Forgets what was heard before the question. */
  startVoiceLogging(): void {
    this.currentQuestionWords = [];
  }

  logQuestionResult(correctAnswer: number, submittedAnswer: number): void {
    const words = this.currentQuestionWords;
    if (!words.length) return;
    this.allVoiceAnswers.push({ words, correctAnswer, submittedAnswer, timestamp: new Date() });
    this.currentQuestionWords = [];
  }

  /** Where no clip can be heard after all, the browser's voice reads. */
  private playClip(question: Question): Observable<SpeechStatus> {
    return from(this.clips.play(question).catch(() => false)).pipe(
      concatMap((played) => (played || !this.platform.isSpeechAvailable() ? of(completed) : this.speak(question))),
    );
  }

  private speak(question: Question): Observable<SpeechStatus> {
    const locale = this.language.currentLocale();
    const text = this.voiceLanguage.formatQuestionForSpeech(question);
    return this.speaker.speak(text, locale, this.platform.getOptimalRate(locale));
  }

  /** One run of the recognizer, until the browser ends it. */
  private listen(): Observable<VoiceResult> {
    return defer(() => {
      const recognition = {};
      const end = () => {
        if (this.recognition !== recognition) return;
        this.recognition = null;
        this.listening.next(false);
      };
      const leftView = this.inView$.pipe(filter((inView) => !inView && this.recognition === recognition));
      this.recognition = recognition;
      this.listening.next(true);
      return this.recognizer.startListening(this.language.currentLocale()).pipe(
        map((heard) => {
          const result = this.processTranscript(heard.transcript);
          this.logWords(heard);
          const isSure = heard.isFinal || heard.confidence > autoStopConfidence;
          if (result.type === 'number' && isSure) {
            setTimeout(() => this.recognition === recognition && this.stopListening(), autoStopMs);
          }
          return result;
        }),
        takeUntil(leftView),
        tap({ complete: end, error: end, unsubscribe: end }),
      );
    });
  }

  private logWords({ transcript }: RecognitionResult): void {
    const words = transcript.slice(0, loggedCharacters);
    if (!this.currentQuestionWords.includes(words)) this.currentQuestionWords.push(words);
  }

  // No screen asks for what follows yet

  getVoiceAnswers(): VoiceAnswerLogEntry[] {
    return [...this.allVoiceAnswers];
  }
}
