/** Speech recognition of the browser; the type library has its events but not the recognizer. */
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

/** None where the browser hears nothing. */
export function recognizerType(): RecognizerType | undefined {
  const { SpeechRecognition: standard, webkitSpeechRecognition: prefixed } = window;
  return /Chrome|Edg/.test(navigator.userAgent) ? (prefixed ?? standard) : (standard ?? prefixed);
}

/** Has the browser ask for the microphone. Only the permission counts: the capture ends at once. */
export async function requestMicrophone(): Promise<MediaStream> {
  const capture = await navigator.mediaDevices.getUserMedia({ audio: true });
  for (const track of capture.getTracks()) track.stop();
  return capture;
}
