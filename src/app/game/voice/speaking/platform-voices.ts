const waitMs = 2000;
const lookEveryMs = 100;

export const hasSpeechSynthesis = (): boolean =>
  typeof speechSynthesis !== 'undefined' && typeof SpeechSynthesisUtterance !== 'undefined';

/** Waits for the browser's voices, which it loads only when asked for them. Some browsers never have any. */
export function waitForVoices(): Promise<SpeechSynthesisVoice[]> {
  return new Promise((resolve) => {
    const start = Date.now();
    const look = (last = false) => {
      const voices = speechSynthesis.getVoices();
      if (!voices.length && !last && Date.now() - start < waitMs) return;
      clearInterval(timer);
      speechSynthesis.removeEventListener?.('voiceschanged', changed);
      resolve(voices);
    };
    const changed = () => look(true);
    const timer = setInterval(look, lookEveryMs);
    speechSynthesis.addEventListener?.('voiceschanged', changed);
    look();
  });
}
