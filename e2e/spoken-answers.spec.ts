import type { Page } from '@playwright/test';
import { expect, signInPupil, test } from './stage';

/** Speech of the browser, played by the page itself: it says at once, and hears what the journey tells it. */
function fakeSpeech(): void {
  const said: string[] = [];
  const heard = { current: null as null | { onresult?: (event: unknown) => void }, open: 0 };
  class Recognizer {
    onstart?: () => void;
    onresult?: (event: unknown) => void;
    start() {
      heard.current = this;
      heard.open++;
      this.onstart?.();
    }
    stop() {
      if (heard.current === this) heard.current = null;
      heard.open--;
    }
    abort() {
      this.stop();
    }
  }
  class Utterance {
    onend?: () => void;
    readonly text: string;
    constructor(text: string) {
      this.text = text;
    }
  }
  const synthesis = {
    speaking: false,
    pending: false,
    getVoices: () => [{ name: 'Kate', lang: 'en-GB', localService: true }],
    addEventListener: () => undefined,
    removeEventListener: () => undefined,
    cancel: () => undefined,
    speak: (utterance: Utterance) => {
      if (utterance.text) said.push(utterance.text);
      setTimeout(() => utterance.onend?.(), 50);
    },
  };
  const say = (transcript: string) =>
    heard.current?.onresult?.({ results: [Object.assign([{ transcript, confidence: 0.9 }], { isFinal: true })] });
  Object.assign(window, { webkitSpeechRecognition: Recognizer, SpeechSynthesisUtterance: Utterance });
  Object.defineProperty(window, 'speechSynthesis', { value: synthesis });
  Object.assign(window, { fake: { said, heard, say } });
}

interface Fake {
  said: string[];
  heard: { open: number };
  say(text: string): void;
}

const speech = (page: Page) =>
  page.evaluate(() => {
    const { said, heard } = (window as unknown as { fake: Fake }).fake;
    return { said: [...said], open: heard.open };
  });
async function say(page: Page, text: string): Promise<void> {
  await expect.poll(async () => (await speech(page)).open).toBe(1);
  await page.evaluate((words) => (window as unknown as { fake: Fake }).fake.say(words), text);
}

test('a pupil has questions read aloud and speaks the answers; the microphone closes with the game', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['microphone']);
  await page.addInitScript(fakeSpeech);
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => new MediaStream();
  });
  await signInPupil(page);

  await page.goto('/school/student/game/play/studio');
  const microphone = page.getByRole('button', { name: /^Voice input is/ });
  const unit = page.locator('qlv-game-footpedal');
  const nextQuestion = async () => /next: (.*)/i.exec(await unit.innerText())?.[1];
  await microphone.click({ timeout: 30_000 });
  await expect(microphone).toHaveAccessibleName(/is listening/);

  const [, left, operator, right] = /(\d+) ([×÷]) (\d+)\s+Type your answer/.exec(await unit.innerText()) ?? [];
  const next = await nextQuestion();
  await say(page, String(operator === '×' ? Number(left) * Number(right) : Number(left) / Number(right)));
  // After a wrong one it would take longer.
  await expect.poll(nextQuestion, { timeout: 2000 }).not.toBe(next);
  await expect(microphone).toHaveAccessibleName(/is listening/);

  await page.getByRole('button', { name: /read/i }).click();
  await expect.poll(async () => (await speech(page)).said).toContainEqual(expect.stringMatching(/times|divided by/));
  await expect(microphone).toHaveAccessibleName(/is listening/);
  expect((await speech(page)).open).toBe(1);

  await page.getByRole('button', { name: 'Go Back' }).click();
  await expect(page).toHaveURL(/game\/home/);
  expect((await speech(page)).open).toBe(0);
});
