import { inject, Service } from '@angular/core';
import { Observable } from 'rxjs';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AudioService } from '#app/game/engine/audio/audio.service';
import { recognizerType, requestMicrophone, type SpeechRecognizer } from './speech-recognition';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';

export interface RecognitionResult {
  /** What was heard, trimmed and in lower case. It is never empty. */
  transcript: string;
  /** From 0 to 1; often 0 as long as the result may still change. */
  confidence: number;
  isFinal: boolean;
}

const unsupported = 'Speech recognition not supported';
const component = 'WebSpeechRecognitionAdapter';

/**
 * Listens through the browser. Only the latest recognizer counts: what an earlier one still reports is ignored, and one
 * that was replaced or stopped is never started.
 */
@Service()
export class WebSpeechRecognitionAdapter {
  private readonly platform = inject(VoicePlatformService);
  private readonly audio = inject(AudioService);
  private readonly reports = inject(ErrorReportService);
  private current: SpeechRecognizer | null = null;

  /**
   * Emits what is heard. The stream ends when the browser stops listening by itself, and fails with the browser's
   * error.
   */
  startListening(locale: string): Observable<RecognitionResult> {
    return new Observable<RecognitionResult>((listener) => {
      const Recognizer = recognizerType();
      if (!Recognizer) {
        this.reportMissing(locale);
        listener.error(unsupported);
        return undefined;
      }
      this.stopListening();
      const recognizer = new Recognizer();
      const isCurrent = () => this.current === recognizer;
      this.current = recognizer;
      recognizer.continuous = true;
      recognizer.interimResults = true;
      recognizer.lang = locale;

      recognizer.onstart = () => {
        if (isCurrent()) void this.audio.playMicrophoneReadySound();
        else recognizer.abort();
      };
      recognizer.onresult = ({ results }) => {
        if (!isCurrent()) return;
        const result = results[results.length - 1];
        const { transcript, confidence } = result[0];
        const text = transcript.trim().toLowerCase();
        if (text) listener.next({ transcript: text, confidence, isFinal: result.isFinal });
      };
      recognizer.onerror = ({ error }) => {
        if (!isCurrent()) return;
        this.current = null;
        // When a pupil says nothing, the browser calls it an error; here it is an ordinary end.
        if (error === 'aborted' || error === 'no-speech') {
          listener.complete();
          return;
        }
        this.reportError(error, locale);
        listener.error(error);
      };
      recognizer.onend = () => {
        if (!isCurrent()) return;
        this.current = null;
        listener.complete();
      };

      void this.start(recognizer, locale).catch((failure) => {
        if (!isCurrent()) return;
        this.current = null;
        listener.error(failure);
      });
      return () => {
        if (isCurrent()) this.stopListening();
      };
    });
  }

  /** Ends the listening. The stream that `startListening` gave stays open and emits nothing more. */
  stopListening(): void {
    const recognizer = this.current;
    this.current = null;
    recognizer?.stop();
  }

  private async start(recognizer: SpeechRecognizer, locale: string): Promise<void> {
    try {
      await requestMicrophone();
    } catch (failure) {
      this.reportRefusal(failure as Error, locale);
      throw failure;
    }
    this.platform.updateMicrophonePermission(true);
    // By the time the user allows the microphone, the question may be over and another recognizer in use.
    if (this.current === recognizer) recognizer.start();
  }

  private reportMissing(locale: string): void {
    this.note('speech.recognition', 'Speech recognition API not available', 'warning', {
      hasWebkit: false,
      hasStandard: false,
      locale,
    });
    this.report(unsupported, 'startListening', 'api_not_available');
  }

  private reportError(code: string, locale: string): void {
    const isRefusal = code === 'not-allowed' || code === 'permission-denied';
    if (isRefusal) {
      this.platform.updateMicrophonePermission(false);
      const denied = 'Microphone permission denied during speech recognition';
      this.note('speech.recognition', denied, 'warning', { error: code, locale });
      this.report(`Speech recognition permission error: ${code}`, 'recognition_error', 'permission_denied');
      return;
    }
    const message = `Speech recognition error: ${code}`;
    this.note('speech.recognition', message, 'error', { locale });
    this.report(message, 'recognition_error', code);
  }

  private reportRefusal(failure: Error, locale: string): void {
    const { name, message } = failure;
    if (name === 'NotAllowedError' || name === 'PermissionDeniedError') {
      this.platform.updateMicrophonePermission(false);
      const details = { errorName: name, errorMessage: message, locale };
      this.note('speech.microphone', 'getUserMedia permission denied', 'warning', details);
      this.report(failure, 'getUserMedia', 'permission_denied');
      return;
    }
    this.note('speech.microphone', `getUserMedia failed: ${message}`, 'error', { locale });
    this.report(failure, 'getUserMedia', 'media_access_error');
  }

  private report(failure: Error | string, action: string, reason: string): void {
    const error = typeof failure === 'string' ? new Error(failure) : failure;
    this.reports.captureException(error, { tags: { component, action, reason } });
  }

  private note(category: string, message: string, level: 'warning' | 'error', data: Record<string, unknown>): void {
    const { userAgent } = navigator;
    this.reports.addBreadcrumb({ category, message, level, data: { userAgent, ...data } });
  }
}
