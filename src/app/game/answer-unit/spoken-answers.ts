import { DestroyRef, effect, inject, untracked, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, map, skip, type Subscription } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import type { Question } from '#app/game/engine/questions/question';
import type { AnswerDetails } from '#app/game/engine/running/running-game';
import { SpeechService, type VoiceResult } from '#app/game/voice/speech.service';

/** What `SpokenAnswers` needs of the answer unit. */
interface AnswerUnit {
  question(): Question | null | undefined;
  readonly answer: WritableSignal<string | null>;
  /** False where questions can't be read aloud; not set until that is known. */
  speechAvailable(): boolean | undefined;
  /** The pupil has yet to ask for the next question. */
  waiting(): boolean;
  /** The game takes spoken answers at this moment. */
  takesVoice(): boolean;
  submit(details: AnswerDetails): void;
}

/** Milliseconds before a number that was heard is sent: one below ten, and one from ten on. */
const shortNumberDelay = 350;
const longNumberDelay = 550;
/** Milliseconds for which the screen shows how an answer was judged. */
const feedbackTime = 2000;
/** Milliseconds before each reading, and before it begins for a question that the pupil has asked for. */
const readingLeadIn = 200;
const readingAfterAdvance = 150;

/**
 * The spoken side of a game: has questions read aloud, listens for a number, shows it, and sends it a moment later
 * unless the pupil types meanwhile.
 */
export class SpokenAnswers {
  private readonly speech = inject(SpeechService);
  private readonly store = inject(AppStore);
  private reading?: Subscription;
  private listening?: Subscription;
  /** Timer until the question is read aloud or listening begins. */
  private beginning?: ReturnType<typeof setTimeout>;
  /** Timer until a number that was heard is sent as the answer. */
  private sending?: ReturnType<typeof setTimeout>;
  private answered = false;
  /** Until this time, on the clock of `performance.now()`, the screen shows how the last answer was judged. */
  private feedbackEnds = 0;

  constructor(private readonly unit: AnswerUnit) {
    this.speech.enableQuestionReader(!!this.store.settings.enableQuestionReader);
    this.speech.setAutoSubmitDelays(shortNumberDelay, longNumberDelay);
    this.enableVoiceInput();
    effect(() => {
      if (!unit.takesVoice()) untracked(() => this.speech.stopListening());
    });
    // The pupil may allow the microphone only after the game has begun.
    this.speech.microphoneState$
      .pipe(
        map(({ voiceInputSupported }) => voiceInputSupported),
        distinctUntilChanged(),
        skip(1),
        takeUntilDestroyed(),
      )
      .subscribe((isSupported) => isSupported && this.microphoneAllowed());
    inject(DestroyRef).onDestroy(() => {
      this.drop();
      this.speech.destroy();
    });
  }

  /** @param waitsForFeedback the next question appears only after the feedback to the last answer */
  questionArrived(waitsForFeedback: boolean): void {
    clearTimeout(this.beginning);
    clearTimeout(this.sending);
    this.answered = false;
    if (this.unit.waiting()) return;
    const wait = waitsForFeedback ? this.feedbackEnds - performance.now() : 0;
    if (wait > 0) this.beginning = setTimeout(() => this.begin(), wait);
    else this.begin();
  }

  /** Call it when the pupil has asked for the next question. */
  advanced(): void {
    clearTimeout(this.beginning);
    this.beginning = setTimeout(() => this.begin(), readingAfterAdvance);
  }

  /** Call it before an answer is sent, so that nothing heard from now on counts for the next question. */
  answering({ type, answer }: AnswerDetails): void {
    const question = this.unit.question();
    this.answered = true;
    this.feedbackEnds = performance.now() + feedbackTime;
    this.drop();
    if (this.speech.isCurrentlyReading || this.speech.isCurrentlyListening) this.speech.forceStopAll();
    if (type === 'voice' && question) this.speech.logQuestionResult(question.answer, answer);
  }

  /** Call it when the pupil switches the reader. Listening goes on, and a number that was heard is still sent. */
  readerToggled(on: boolean): void {
    if (on && this.mayAnswer()) this.read();
    if (on || !this.speech.isCurrentlyReading) return;
    this.reading?.unsubscribe();
    this.speech.forceStopAll();
    if (this.mayAnswer()) this.listen();
  }

  voiceInputToggled(on: boolean): void {
    if (!on || !this.mayAnswer()) return;
    if (this.speech.questionReaderEnabled && this.unit.speechAvailable()) this.read();
    else this.listen();
  }

  private microphoneAllowed(): void {
    this.enableVoiceInput();
    if (this.mayAnswer() && !this.speech.isCurrentlyReading) this.listen();
  }

  /** This also switches it off, since a pupil who played on this device before may have used it. */
  private enableVoiceInput(): void {
    this.speech.enableVoiceInput(!!this.store.settings.enableTextToSpeech && this.speech.voiceInputSupported);
  }

  private begin(): void {
    if (!this.mayAnswer()) return;
    // As long as it isn't known whether the device can read aloud, it tries to.
    if (this.speech.questionReaderEnabled && this.unit.speechAvailable() !== false) this.read();
    else this.listen();
  }

  private read(): void {
    const question = this.unit.question();
    if (!question) return;
    clearTimeout(this.beginning);
    this.reading?.unsubscribe();
    this.listening?.unsubscribe();
    this.reading = this.speech.readQuestion(question, readingLeadIn).subscribe({
      next: ({ status }) => {
        if (status !== 'started') this.listen();
      },
      error: (failure) => console.warn('The question was not read', failure),
    });
  }

  private listen(): void {
    this.listening?.unsubscribe();
    if (!this.speech.voiceInputEnabled || !this.unit.takesVoice()) return;
    this.speech.startVoiceLogging();
    this.listening = this.speech.startListening().subscribe({
      next: (result) => this.hear(result),
      // The pupil can still answer with the number pad.
      error: (failure) => console.warn('Listening has ended', failure),
    });
  }

  private hear(result: VoiceResult): void {
    if (result.type === 'repeat_command') {
      clearTimeout(this.sending);
      this.read();
    }
    if (result.type !== 'number' || !this.mayAnswer()) return;
    const { value, autoSubmitDelayMs } = result;
    const text = String(value);
    this.unit.answer.set(text);
    clearTimeout(this.sending);
    this.sending = setTimeout(() => {
      if (this.unit.answer() === text) this.unit.submit({ type: 'voice', answer: value, questionDelayMs: 0 });
    }, autoSubmitDelayMs);
  }

  private mayAnswer(): boolean {
    return !!this.unit.question() && !this.answered && !this.unit.waiting();
  }

  private drop(): void {
    clearTimeout(this.beginning);
    clearTimeout(this.sending);
    this.reading?.unsubscribe();
    this.listening?.unsubscribe();
  }
}
