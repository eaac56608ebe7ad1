import { type Observable } from 'rxjs';

export interface SpeechStatus {
  status: 'started' | 'completed' | 'interrupted';
}

/** Speaks texts. The stream of a text ends with "completed" or "interrupted" and never fails. */
export interface Speaker {
  speak(text: string, locale: string, rate: number): Observable<SpeechStatus>;
  stop(): Promise<void>;
}
