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

/** How a text that was heard is understood. The answer unit reads only the type, the value and the delay. */
export type VoiceResult =
  | {
      type: 'number';
      value: number;
      confidence: number;
      shouldAutoSubmit: true;
      /** Milliseconds to wait before the number is sent, in case the pupil is still saying a longer one. */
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

/** One question that was answered by voice, for the log. */
interface VoiceAnswerLogEntry {
  words: string[];
  correctAnswer: number;
  submittedAnswer: number;
  timestamp: Date;
}

const minConfidenceThreshold = 0.7;
/** A number that is heard with more confidence than this ends the listening. */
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

  /** Whether the reader has been switched on since the client started. */
  speakerHasBeenToggledBefore = false;
  /** Whether the play screens show the speaker as on. They set this themselves. */
  speakerTurnedOn = false;

  private autoSubmitDelays = { short: 350, long: 550 };
  private readonly speakingStopped = new Subject<void>();
  /** Stands for the recognition that is under way, so that an earlier one can tell that it is over. */
  private recognition: object | null = null;
  /** Whether the page is in view, so that the pupil can see that the microphone is on. */
  private readonly inView$ = fromEvent(this.document, 'visibilitychange').pipe(
    startWith(null),
    map(() => this.document.visibilityState !== 'hidden'),
  );
  private currentQuestionWords: string[] = [];
  /** Only `getVoiceAnswers` gives these out. */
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

  /** No screen uses it yet. */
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

  /** True when the browser can't hear, or not well enough, so that no permission would help. */
  get isBrowserUnsupported(): boolean {
    return !this.platform.isVoiceSupportedByBrowser;
  }

  /** Switches the reader for the questions to come. One that is being read is read to its end. */
  enableQuestionReader(on: boolean): void {
    if (on) this.speakerHasBeenToggledBefore = true;
    this.reader.next(on);
  }

  /** Switches voice input. It stays off where it isn't possible. */
  enableVoiceInput(on: boolean): void {
    if (on && !this.voiceInputSupported) return;
    if (!on) this.stopListening();
    this.voiceInput.next(on);
  }

  /**
   * Sets how long to wait before a number that was heard is sent.
   * @param longMs for numbers from ten, of which perhaps only the beginning was heard
   */
  setAutoSubmitDelays(shortMs: number, longMs: number): void {
    this.autoSubmitDelays = { short: shortMs, long: longMs };
  }

  /** Whether questions can be read aloud here. The answer may take two seconds, until the browser has its voices. */
  async isQuestionReaderAvailable(): Promise<boolean> {
    if (this.clips.isAvailable()) return true;
    return this.platform.isSpeechAvailable() && this.platform.isSpeechSynthesisAvailable();
  }

  prefetchQuestions(questions: readonly Question[]): void {
    this.clips.prefetch(questions);
  }

  /**
   * Reads a question aloud. The stream ends at once while the reader is off, and unsubscribing ends the reading. After
   * `stopSpeaking` there is no final status, so that nobody takes the question for one that was read to its end.
   */
  readQuestion(question: Question, delayMs = 0): Observable<SpeechStatus> {
    return defer(() => {
      this.voiceLanguage.initialize();
      if (!this.questionReaderEnabled) return of(completed);
      // The microphone would otherwise take the question for an answer.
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
   * Emits what the pupil says. Listening begins when nothing is being read any more, pauses while the page is out of
   * view and ends with unsubscribing. Nothing is heard while voice input is off.
   */
  startListening(): Observable<VoiceResult> {
    return defer(() => {
      this.voiceLanguage.initialize();
      if (!this.voiceInputSupported || !this.voiceInputEnabled) return EMPTY;
      const mayGoOn = () => this.voiceInputEnabled && !this.isCurrentlyReading && !this.recognition;
      return combineLatest([this.coordinatedState$, this.inView$]).pipe(
        first(([{ canStartListening }, inView]) => canStartListening && inView),
        concatMap(() => this.listen()),
        // The browser stops listening after a silence, so it is started again.
        repeat({ delay: () => (mayGoOn() ? timer(restartMs).pipe(filter(mayGoOn)) : EMPTY) }),
      );
    });
  }

  /** Ends the listening. Streams from `startListening` stay open and emit nothing more. */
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
   * Ends reading and listening, and leaves the switches as they are. Texts that others have read aloud go on, such as
   * the result at the end of a game.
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

  /** Forgets what was heard so far. Call it when a question begins. */
  startVoiceLogging(): void {
    this.currentQuestionWords = [];
  }

  logQuestionResult(correctAnswer: number, submittedAnswer: number): void {
    const words = this.currentQuestionWords;
    if (!words.length) return;
    this.allVoiceAnswers.push({ words, correctAnswer, submittedAnswer, timestamp: new Date() });
    this.currentQuestionWords = [];
  }

  /** Reads a question with its clip, or with the browser's voice when the clip can't be heard. */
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

  /** Listens once, until the browser stops. */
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
