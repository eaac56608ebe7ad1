/** The browser's speech recognizer, of which the type library has only the events. */
export interface SpeechRecognizer {
  continuous: boolean;
  interimResults: boolean;
  lang: string;
  onstart: (() => void) | null;
  onresult: ((event: SpeechRecognitionEvent) => void) | null;
  onerror: ((event: Pick<SpeechRecognitionErrorEvent, 'error'>) => void) | null;
  onend: (() => void) | null;
  start(): void;
  stop(): void;
  abort(): void;
}

type RecognizerType = new () => SpeechRecognizer;

declare global {
  interface Window {
    SpeechRecognition?: RecognizerType;
    webkitSpeechRecognition?: RecognizerType;
  }
}

/** The browser's recognizer; undefined where the browser has none. */
export function recognizerType(): RecognizerType | undefined {
  const { SpeechRecognition: standard, webkitSpeechRecognition: prefixed } = window;
  return /Chrome|Edg/.test(navigator.userAgent) ? (prefixed ?? standard) : (standard ?? prefixed);
}

/** Makes the browser ask for the microphone. Only the permission matters, so the recording ends at once. */
export async function requestMicrophone(): Promise<MediaStream> {
  const capture = await navigator.mediaDevices.getUserMedia({ audio: true });
  for (const track of capture.getTracks()) track.stop();
  return capture;
}
