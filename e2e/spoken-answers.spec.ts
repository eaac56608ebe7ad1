import type { Page } from '@playwright/test';
import { results } from './playing';
import { expect, signInPupil, test } from './stage';

// With reduced motion, a game counts down in figures, and not in film clips.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

/** The browser's microphone and speech, which the page itself plays here. */
interface FakeSpeech {
  /** The texts that were read aloud. */
  said: string[];
  /** How many recognisers listen, and how many recordings nobody has ended. */
  open(): number;
  say(transcript: string): void;
  /** Answers the browser's question whether the page may use the microphone. */
  allow(): void;
  show(state: DocumentVisibilityState): void;
}

function fakeSpeech({ asks }: { asks: boolean }): void {
  class Recognizer {
    isOpen = false;
    onstart?: () => void;
    onend?: () => void;
    onresult?: (event: unknown) => void;
    constructor() {
      recognizers.push(this);
    }
    start() {
      this.isOpen = true;
      setTimeout(() => this.onstart?.());
    }
    stop() {
      if (this.isOpen) setTimeout(() => this.onend?.());
      this.isOpen = false;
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
  const recognizers: Recognizer[] = [];
  const tracks: MediaStreamTrack[] = [];
  const said: string[] = [];
  let visibility: DocumentVisibilityState = 'visible';
  let allow = () => undefined as void;
  const capture = () => {
    const { stream } = new AudioContext().createMediaStreamDestination();
    tracks.push(...stream.getTracks());
    return stream;
  };
  navigator.mediaDevices.getUserMedia = async () => {
    if (asks) await new Promise<void>((resolve) => (allow = resolve));
    return capture();
  };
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
  const fake: FakeSpeech = {
    said,
    open: () =>
      recognizers.filter(({ isOpen }) => isOpen).length +
      tracks.filter(({ readyState }) => readyState === 'live').length,
    say: (transcript) =>
      recognizers
        .find(({ isOpen }) => isOpen)
        ?.onresult?.({ results: [Object.assign([{ transcript, confidence: 0.9 }], { isFinal: true })] }),
    allow: () => {
      asks = false;
      allow();
    },
    show: (state) => {
      visibility = state;
      document.dispatchEvent(new Event('visibilitychange'));
    },
  };
  Object.defineProperty(document, 'visibilityState', { get: () => visibility });
  Object.defineProperty(window, 'speechSynthesis', { value: synthesis });
  Object.assign(window, { webkitSpeechRecognition: Recognizer, SpeechSynthesisUtterance: Utterance, fake });
}

const tell = <Name extends 'say' | 'allow' | 'show'>(page: Page, name: Name, ...values: Parameters<FakeSpeech[Name]>) =>
  page.evaluate(
    ({ name, values }) =>
      (window as unknown as { fake: Record<string, (...all: unknown[]) => void> }).fake[name](...values),
    { name: name as string, values: values as unknown[] },
  );
const said = (page: Page) => page.evaluate(() => (window as unknown as { fake: FakeSpeech }).fake.said);
const microphones = (page: Page) => page.evaluate(() => (window as unknown as { fake: FakeSpeech }).fake.open());
const expectMicrophones = (page: Page, count: number) => expect.poll(() => microphones(page)).toBe(count);

test('a pupil has questions read aloud and speaks the answers; the microphone closes with the game', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['microphone']);
  await page.addInitScript(fakeSpeech, { asks: false });
  await signInPupil(page);

  await page.goto('/school/student/game/play/studio');
  const microphone = page.getByRole('button', { name: /^Voice input is/ });
  const unit = page.locator('qlv-game-footpedal');
  const nextQuestion = async () => /next: (.*)/i.exec(await unit.innerText())?.[1];
  await microphone.click({ timeout: 30_000 });
  await expect(microphone).toHaveAccessibleName(/is listening/);

  const [, left, operator, right] = /(\d+) ([×÷]) (\d+)\s+Type your answer/.exec(await unit.innerText()) ?? [];
  const next = await nextQuestion();
  await expectMicrophones(page, 1);
  await tell(page, 'say', String(operator === '×' ? Number(left) * Number(right) : Number(left) / Number(right)));
  // After a wrong answer, the next question would take longer to come.
  await expect.poll(nextQuestion, { timeout: 2000 }).not.toBe(next);
  await expect(microphone).toHaveAccessibleName(/is listening/);

  await page.getByRole('button', { name: /read/i }).click();
  await expect.poll(() => said(page)).toContainEqual(expect.stringMatching(/times|divided by/));
  await expect(microphone).toHaveAccessibleName(/is listening/);
  await expectMicrophones(page, 1);

  await page.getByRole('button', { name: 'Go Back' }).click();
  await expect(page).toHaveURL(/game\/home/);
  expect(await microphones(page)).toBe(0);
});

test('the browser asks for the microphone; it is open only while a question on the screen waits for its answer', async ({
  page,
}) => {
  await page.clock.install();
  await page.addInitScript(fakeSpeech, { asks: true });
  await signInPupil(page);
  await page.goto('/school/student/game/play/studio');
  const microphone = page.getByRole('button', { name: /^Voice input/ });
  await microphone.click({ timeout: 30_000 });
  await tell(page, 'allow');
  await expect(microphone).toHaveAccessibleName(/is disabled/);
  expect(await microphones(page)).toBe(0);
  await microphone.click();
  await expectMicrophones(page, 1);

  // From now on the game asks for the microphone before it begins. Some browsers don't show that question.
  await page.reload();
  await page.getByRole('button', { name: 'Play without the microphone' }).click();
  await expect(microphone).toHaveAccessibleName(/permission required/);
  await tell(page, 'allow');
  await expect(microphone).toHaveAccessibleName(/is listening/);
  await expectMicrophones(page, 1);

  await tell(page, 'show', 'hidden');
  await expectMicrophones(page, 0);
  await tell(page, 'show', 'visible');
  await expectMicrophones(page, 1);

  await results(page);
  expect(await microphones(page)).toBe(0);
  await page.getByRole('button', { name: 'Report a microphone problem' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Thank you for telling us!')).toBeVisible();
});
