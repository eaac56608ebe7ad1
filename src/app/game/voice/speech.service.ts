import { Service } from '@angular/core';
import { type Observable } from 'rxjs';
import type { Question } from '#app/game/engine/questions/question';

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

export interface CoordinatedSpeechState {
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

export interface SpeechStatus {
  status: 'started' | 'completed' | 'interrupted';
}

/** One question that was answered by voice. */
export interface VoiceAnswerLogEntry {
  words: string[];
  correctAnswer: number;
  submittedAnswer: number;
  timestamp: Date;
}

const unbuilt = (): never => {
  throw new Error('not built yet');
};

/** Reads questions aloud and hears answers, never both at once. */
@Service()
export class SpeechService {
  readonly coordinatedState$: Observable<CoordinatedSpeechState> = unbuilt();
  readonly shouldPauseTimer$: Observable<boolean> = unbuilt();
  readonly microphoneState$: Observable<MicrophoneState> = unbuilt();

  get isCurrentlyReading(): boolean {
    return unbuilt();
  }

  get isCurrentlyListening(): boolean {
    return unbuilt();
  }

  get questionReaderEnabled(): boolean {
    return unbuilt();
  }

  get voiceInputEnabled(): boolean {
    return unbuilt();
  }

  get voiceInputSupported(): boolean {
    return unbuilt();
  }

  get isBrowserUnsupported(): boolean {
    return unbuilt();
  }

  enableQuestionReader(_on: boolean): void {
    unbuilt();
  }

  /** Stays off where voice input is not possible. */
  enableVoiceInput(_on: boolean): void {
    unbuilt();
  }

  setAutoSubmitDelays(_shortMs: number, _longMs: number): void {
    unbuilt();
  }

  /** May wait up to two seconds for the voices of the browser. */
  isQuestionReaderAvailable(): Promise<boolean> {
    return unbuilt();
  }

  prefetchQuestions(_questions: readonly Question[]): void {
    unbuilt();
  }

  /** Completes at once while the reader is off. Dropping the subscription ends the reading. */
  readQuestion(_question: Question, _delayMs = 0): Observable<SpeechStatus> {
    return unbuilt();
  }

  /** Waits for a reading to end; silent where voice input is off. Drop the subscription to end listening. */
  startListening(): Observable<VoiceResult> {
    return unbuilt();
  }

  stopListening(): void {
    unbuilt();
  }

  stopSpeaking(): void {
    unbuilt();
  }

  forceStopAll(): void {
    unbuilt();
  }

  /** Stops everything; the switches keep their values. */
  destroy(): void {
    unbuilt();
  }

  processTranscript(_transcript: string): VoiceResult {
    return unbuilt();
  }

  startVoiceLogging(): void {
    unbuilt();
  }

  logQuestionResult(_correctAnswer: number, _submittedAnswer: number): void {
    unbuilt();
  }

  getVoiceAnswers(): VoiceAnswerLogEntry[] {
    return unbuilt();
  }
}
