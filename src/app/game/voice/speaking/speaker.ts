import { type Observable } from 'rxjs';

export interface SpeechStatus {
  status: 'started' | 'completed' | 'interrupted';
}

/** Says a text. The stream ends with "completed" or "interrupted" and never fails. */
export interface Speaker {
  speak(text: string, locale: string, rate: number): Observable<SpeechStatus>;
  stop(): Promise<void>;
}
