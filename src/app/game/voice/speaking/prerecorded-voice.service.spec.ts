/*
 * Tests which recorded clip belongs to a question, which questions have one, and what happens when
 * clips arrive late, twice or not at all. The fake `fetch` leaves each request open until a test
 * answers it, so the tests choose the order in which clips arrive. The clip settings live in the
 * shared `environment` object, so they are set before each test and cleared after it.
 */
import { TestBed } from '@angular/core/testing';
import { environment } from '#env';
import { FeatureService } from '#app/core/platform/feature.service';
import { AppStore } from '#app/core/state/app.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { Operator, Question } from '#app/game/engine/questions/question';
import { LanguageService } from '#app/shell/i18n/language.service';
import { PrerecordedVoiceService } from './prerecorded-voice.service';

/**
 * The answer stays 0 whatever the operands are, so these tests can't depend on it.
 */
const ask = (left: number, operator: Operator, right: number, internal: Question['internal'] = 0): Question => ({
  left,
  right,
  operator,
  internal,
  answer: 0,
  timestamp: 0,
  status: 'pending',
});

describe('PrerecordedVoiceService', () => {
  const settings = environment as { voiceClips: typeof environment.voiceClips };
  let locale: string;
  let isDisabled: boolean;
  let sources: { stop(): void; onended: (() => void) | null; start: () => void }[];
  // Answers the open request for a URL, with status 200 unless told another. Only the latest
  // request for a URL can be answered, while `asked` also keeps repeated ones.
  let fetched: Map<string, (status?: number) => void>;
  let asked: string[];
  let store: AppStore;
  let voice: PrerecordedVoiceService;
  // A timer fires only after the promise callbacks that are already due, and those they lead to,
  // have run.
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    locale = 'en-GB';
    isDisabled = false;
    sources = [];
    fetched = new Map();
    asked = [];
    settings.voiceClips = {
      url: 'https://clips',
      voices: { 'en-GB': 'ada', 'en-US': 'joe' },
      countryVoices: { Australia: 'kim' },
    };
    const context = {
      state: 'running',
      decodeAudioData: async () => ({}),
      createBufferSource: () => {
        // Nothing here calls `onended`, so a clip never ends by itself. The length of `sources`
        // tells how many clips got as far as playing.
        const source = { onended: null, start: vi.fn(), stop: vi.fn(), connect: vi.fn(), disconnect: vi.fn() };
        sources.push(source);
        return source;
      },
    };
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.stubGlobal('fetch', (url: string) => {
      asked.push(url);
      return new Promise((resolve) =>
        fetched.set(url, (status = 200) =>
          resolve({ ok: status === 200, status, arrayBuffer: async () => new ArrayBuffer(1) }),
        ),
      );
    });
    TestBed.configureTestingModule({
      providers: [
        { provide: LanguageService, useValue: { currentLocale: () => locale } },
        { provide: AudioService, useValue: { getAudioContext: () => context } },
        { provide: FeatureService, useValue: { isFeatureDisabled: () => isDisabled } },
      ],
    });
    store = TestBed.inject(AppStore);
    voice = TestBed.inject(PrerecordedVoiceService);
  });

  afterEach(() => {
    settings.voiceClips = null;
    vi.unstubAllGlobals();
  });

  it('takes the user’s voice, else that of the country, else that of the language', () => {
    const times = ask(7, '*', 8);
    expect(voice.buildKey(times)).toBe('v1/ada/en-GB/7-times-8.mp3');
    store.org = { ...store.org, country: 'Australia' } as typeof store.org;
    expect(voice.buildKey(ask(56, '/', 8))).toBe('v1/kim/en-GB/56-div-8.mp3');
    // The country is still Australia, yet its voice is used only with en-GB here: en-US gives joe.
    locale = 'en-US';
    expect(voice.buildKey(times)).toBe('v1/joe/en-US/7-times-8.mp3');
    // There is no voice for fr-FR, so the key falls back to en-GB, where the user's own voice goes
    // before the country's kim.
    locale = 'fr-FR';
    store.settings = { ...store.settings, preferredVoices: { 'en-GB': 'own' } };
    expect(voice.buildKey(times)).toBe('v1/own/en-GB/7-times-8.mp3');
  });

  it('knows which questions were recorded', () => {
    const playable = [ask(7, '*', 8), ask(400, '/', 20), ask(2, 'm', 20)];
    // 400 / 20 can be played but 401 / 20 can't, and 3 / 2 gives no whole number. `some` must find
    // none, so a single playable question here fails the test.
    const others = [ask(401, '/', 20), ask(3, '/', 2), ask(21, '*', 2), ask(1, '*', 5), ask(2.5, '*', 4)];
    expect(playable.every((one) => voice.canPlay(one))).toBe(true);
    expect([...others, ask(7, 'm', 56, 1)].some((one) => voice.canPlay(one))).toBe(false);
    isDisabled = true;
    expect(voice.canPlay(playable[0])).toBe(false);
  });

  it('never plays a clip that arrives after its question', async () => {
    const first = voice.playKey('first');
    const second = voice.playKey('second');
    fetched.get('https://clips/second')?.();
    await settle();
    fetched.get('https://clips/first')?.();
    // A clip that was overtaken gives true although it made no sound; false is what a failed load
    // gives.
    expect(await first).toBe(true);
    expect(sources).toHaveLength(1);

    const stopped = voice.playKey('third');
    expect(await second).toBe(true);
    voice.stop();
    fetched.get('https://clips/third')?.();
    expect(await stopped).toBe(true);
    expect(sources).toHaveLength(1);
  });

  it('loads a clip once, and again after a failure', async () => {
    voice.prefetch([ask(7, '*', 8), ask(7, '*', 8), ask(1, '*', 1)]);
    // Joins the request that `prefetch` opened. The repeated question and 1 × 1 caused no request
    // of their own, so one URL was asked for.
    const playing = voice.play(ask(7, '*', 8));
    expect(asked).toHaveLength(1);
    fetched.get(asked[0])?.(404);
    expect(await playing).toBe(false);
    void voice.play(ask(7, '*', 8));
    expect(asked).toHaveLength(2);
  });
});
