import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { Question } from '#app/game/engine/questions/question';
import { LanguageService } from '#app/shell/i18n/language.service';
import { PrerecordedVoiceService } from '#app/game/voice/speaking/prerecorded-voice.service';
import type { SpeechRecognizer } from '#app/game/voice/listening/speech-recognition';
import { SpeechService, type SpeechStatus, type VoiceResult } from './speech.service';

const question: Question = {
  left: 7,
  right: 8,
  operator: '*',
  answer: 56,
  timestamp: 0,
  status: 'pending',
  internal: 0,
};

/** A recognizer of the browser whose events the test raises. */
class FakeRecognizer implements SpeechRecognizer {
  /**
   * Static, so it outlives a test and is emptied before each one. Its length tells how often
   * listening was started.
   */
  static all: FakeRecognizer[] = [];
  /**
   * Undefined until a recognizer has been constructed, so listening has to begin first.
   */
  static get last(): FakeRecognizer {
    return FakeRecognizer.all[FakeRecognizer.all.length - 1];
  }
  continuous = false;
  interimResults = false;
  lang = '';
  onstart: SpeechRecognizer['onstart'] = null;
  onresult: SpeechRecognizer['onresult'] = null;
  onerror: SpeechRecognizer['onerror'] = null;
  onend: SpeechRecognizer['onend'] = null;
  isOpen = false;

  constructor() {
    FakeRecognizer.all.push(this);
  }

  start(): void {
    this.isOpen = true;
    this.onstart?.();
  }

  /**
   * Neither this nor `abort` raises `onend`. A test can thus send late events from a stopped
   * recognizer itself, through `hear` and `end`.
   */
  stop(): void {
    this.isOpen = false;
  }

  abort(): void {
    this.isOpen = false;
  }

  /**
   * With the defaults a result is neither final nor above the confidence of 0.6, so a number heard
   * this way leaves the microphone open.
   */
  hear(transcript: string, confidence = 0, isFinal = false): void {
    const results = [Object.assign([{ transcript, confidence }], { isFinal })];
    this.onresult?.({ results } as unknown as SpeechRecognitionEvent);
  }

  /** The browser closes the microphone by itself. */
  end(error?: SpeechRecognitionErrorCode): void {
    this.isOpen = false;
    // The error comes before the end, in the order in which browsers raise them.
    if (error) this.onerror?.({ error });
    this.onend?.();
  }
}

class FakeUtterance {
  onend?: () => void;
  onerror?: () => void;
  constructor(readonly text: string) {}
}

describe('SpeechService', () => {
  const track = { stop: vi.fn() };
  const reports = { addBreadcrumb: vi.fn(), captureException: vi.fn(), reportingEnabled: () => false };
  // By default there is no clip for a question, so readings go to the browser's voice.
  const clips = {
    canPlay: vi.fn(() => false),
    play: vi.fn(async () => true),
    stop: vi.fn(),
    isAvailable: () => false,
    prefetch: vi.fn(),
  };
  // Both functions are replaced by each request for the microphone and settle only the latest one.
  // Calling one again after that has no effect.
  let allowMicrophone: () => void;
  let refuseMicrophone: (failure: unknown) => void;
  let spoken: FakeUtterance[];
  let speech: SpeechService;
  let heard: VoiceResult[];
  let statuses: string[];
  const subscriptions: Subscription[] = [];

  // Earlier streams also push into the newest `heard`, because the variable is read when a result
  // arrives. An empty list therefore proves that the old streams are silent as well.
  const listen = () => {
    heard = [];
    const events = { ended: false, failure: undefined as unknown };
    subscriptions.push(
      speech.startListening().subscribe({
        next: (result) => heard.push(result),
        error: (failure) => (events.failure = failure),
        complete: () => (events.ended = true),
      }),
    );
    return events;
  };
  const read = (delayMs?: number) => {
    statuses = [];
    const subscription = speech.readQuestion(question, delayMs).subscribe(({ status }: SpeechStatus) => {
      statuses.push(status);
    });
    subscriptions.push(subscription);
    return subscription;
  };
  // Runs the timers that fall due and lets promises settle in between. Without an argument it
  // serves mainly for the promises.
  const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

  beforeEach(async () => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    // Clearing the mocks forgets their calls but not a return value set by an earlier test, so
    // this one is set back by hand.
    clips.canPlay.mockReturnValue(false);
    FakeRecognizer.all = [];
    spoken = [];
    const capture = { getTracks: () => [track] };
    vi.stubGlobal('webkitSpeechRecognition', FakeRecognizer);
    vi.stubGlobal('SpeechSynthesisUtterance', FakeUtterance);
    // Both flags stay false, so a text is spoken at once, without the 100 ms wait that follows a
    // cancelled one.
    vi.stubGlobal('speechSynthesis', {
      speaking: false,
      pending: false,
      getVoices: () => [],
      speak: (utterance: FakeUtterance) => spoken.push(utterance),
      cancel: vi.fn(),
    });
    vi.stubGlobal('navigator', {
      userAgent: 'Mozilla/5.0 Chrome/140.0 Safari/537.36',
      permissions: { query: async () => ({ state: 'granted' }) },
      mediaDevices: {
        getUserMedia: () =>
          new Promise((resolve, reject) => {
            allowMicrophone = () => resolve(capture);
            refuseMicrophone = reject;
          }),
      },
    });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: LanguageService, useValue: { currentLocale: () => 'en-GB' } },
        { provide: AudioService, useValue: { playMicrophoneReadySound: vi.fn() } },
        { provide: ErrorReportService, useValue: reports },
        { provide: FeatureService, useValue: { isFeatureDisabled: () => false } },
        { provide: MobileService, useValue: { isIOS: () => false } },
        { provide: PrerecordedVoiceService, useValue: clips },
      ],
    });
    speech = TestBed.inject(SpeechService);
    // Lets promises begun during creation settle first, since switching voice input on is ignored
    // while it counts as unsupported.
    await pass();
    speech.enableVoiceInput(true);
  });

  afterEach(() => {
    // Runs while the stubs are still there, because ending a reading calls
    // `speechSynthesis.cancel`. Emptying the list also makes index 0 the first subscription of the
    // next test.
    for (const subscription of subscriptions.splice(0)) subscription.unsubscribe();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('turns what it hears into answers, and closes the microphone once it is sure', async () => {
    listen();
    allowMicrophone();
    await pass();
    expect(track.stop).toHaveBeenCalledOnce();

    // The blank text yields no result: only the two numbers are expected below.
    FakeRecognizer.last.hear(' ');
    FakeRecognizer.last.hear('Fifty', 0.5);
    await pass(100);
    expect(FakeRecognizer.last.isOpen).toBe(true);
    // 0.61 is just above the limit of 0.6, so listening ends 50 ms later; 0.5 was not enough. The
    // result still carries the fixed confidence of 0.7.
    FakeRecognizer.last.hear('fifty six', 0.61);
    await pass(50);
    expect(FakeRecognizer.last.isOpen).toBe(false);
    expect(speech.isCurrentlyListening).toBe(false);
    expect(heard).toMatchObject([
      { type: 'number', value: 50, shouldAutoSubmit: true, autoSubmitDelayMs: 550 },
      { type: 'number', value: 56, confidence: 0.7 },
    ]);
    // Far longer than the 100 ms restart delay: a deliberate stop must not lead to a new
    // recognizer.
    await pass(1000);
    expect(FakeRecognizer.all).toHaveLength(1);
  });

  it.each([
    ['seven', { type: 'number', value: 7, autoSubmitDelayMs: 350 }],
    ['ten', { type: 'number', value: 10, autoSubmitDelayMs: 550 }],
    ['3.5', { type: 'unrecognized', value: '3.5', confidence: 0, shouldAutoSubmit: false }],
    ['Banana', { type: 'unrecognized', value: 'banana' }],
  ])('takes "%s" for what it is', (text, result) => expect(speech.processTranscript(text)).toMatchObject(result));

  // The late grant still hands over a capture, and its track must be stopped or the microphone
  // would stay on.
  it('opens no microphone when it is allowed after listening was given up', async () => {
    listen();
    speech.forceStopAll();
    allowMicrophone();
    await pass(1000);
    expect(FakeRecognizer.last.isOpen).toBe(false);
    expect(track.stop).toHaveBeenCalledOnce();
  });

  it('ignores what a stopped recognizer still reports, and leaves its successor alone', async () => {
    listen();
    const [first] = subscriptions;
    allowMicrophone();
    await pass();
    const stale = FakeRecognizer.last;
    speech.stopListening();
    const events = listen();
    allowMicrophone();
    await pass();
    stale.hear('four', 1, true);
    stale.end('network');
    // Dropping the old stream runs its cleanup, which must see that another recognition has taken
    // over and leave that one open.
    first.unsubscribe();
    await pass(200);
    expect(heard).toEqual([]);
    expect(events).toEqual({ ended: false, failure: undefined });
    expect(FakeRecognizer.last.isOpen).toBe(true);
    expect(speech.isCurrentlyListening).toBe(true);
  });

  it('goes on listening after a silence, without a report, until voice input is switched off', async () => {
    const events = listen();
    allowMicrophone();
    await pass();
    FakeRecognizer.last.end('no-speech');
    expect(speech.isCurrentlyListening).toBe(false);
    await pass(100);
    // A restart asks for the microphone anew, so it has to be granted again.
    allowMicrophone();
    await pass();
    expect(FakeRecognizer.all).toHaveLength(2);
    FakeRecognizer.last.hear('nine');
    expect(heard).toMatchObject([{ value: 9 }]);
    expect(reports.captureException).not.toHaveBeenCalled();

    FakeRecognizer.last.end();
    // Falls within the 100 ms before the restart. The condition is checked again when the timer
    // fires, so the stream completes instead of listening again.
    speech.enableVoiceInput(false);
    await pass(100);
    expect(events.ended).toBe(true);
    expect(FakeRecognizer.all).toHaveLength(2);
  });

  it('closes the microphone while the page is out of view', async () => {
    const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('visible');
    // Waits well beyond the restart delay, so a recognizer wrongly opened while hidden would show
    // up. The grant does nothing if no new request was made.
    const turn = async (state: DocumentVisibilityState) => {
      visibility.mockReturnValue(state);
      document.dispatchEvent(new Event('visibilitychange'));
      await pass(1000);
      allowMicrophone();
      await pass();
    };
    listen();
    await turn('visible');
    expect(FakeRecognizer.last.isOpen).toBe(true);
    await turn('hidden');
    expect(FakeRecognizer.all.map(({ isOpen }) => isOpen)).toEqual([false]);
    await turn('visible');
    expect(FakeRecognizer.all.map(({ isOpen }) => isOpen)).toEqual([false, true]);
    FakeRecognizer.last.hear('nine', 1);
    await pass(50);
    // The answer is there: nothing is left to hear.
    await turn('hidden');
    await turn('visible');
    expect(FakeRecognizer.all).toHaveLength(2);
    visibility.mockRestore();
  });

  it('fails with the refusal of the microphone, and stays off from then on', async () => {
    const events = listen();
    const refusal = Object.assign(new Error('no'), { name: 'NotAllowedError' });
    refuseMicrophone(refusal);
    await pass();
    expect(events.failure).toBe(refusal);
    expect(speech.voiceInputSupported).toBe(false);
    // Switched off first, so that the next call would really have to turn it on; it returns early
    // because support is gone.
    speech.enableVoiceInput(false);
    speech.enableVoiceInput(true);
    expect(speech.voiceInputEnabled).toBe(false);
  });

  it('reads first and listens afterwards', async () => {
    speech.enableQuestionReader(true);
    listen();
    read(200);
    expect(speech).toMatchObject({ isCurrentlyReading: true, isCurrentlyListening: false });
    // This second stream waits for the reading to end. The first was stopped by the reading and
    // stays open without emitting.
    const events = listen();
    await pass(199);
    expect(spoken).toEqual([]);
    await pass(1);
    expect(spoken).toHaveLength(1);
    expect(FakeRecognizer.all).toHaveLength(1);
    spoken[0].onend?.();
    expect(statuses).toEqual(['completed']);
    expect(speech).toMatchObject({ isCurrentlyReading: false, isCurrentlyListening: true });
    expect(events.ended).toBe(false);
  });

  it.each(['stopSpeaking', 'dropped'])(
    'says nothing after a reading was ended before its voice began: %s',
    async (how) => {
      speech.enableQuestionReader(true);
      const reading = read(200);
      if (how === 'dropped') reading.unsubscribe();
      else speech.stopSpeaking();
      await pass(1000);
      expect(spoken).toEqual([]);
      expect(statuses).toEqual([]);
      expect(speech.isCurrentlyReading).toBe(false);
    },
  );

  it('ends with its game, and cuts off nobody else', async () => {
    speech.enableQuestionReader(true);
    read();
    speech.destroy();
    expect(speechSynthesis.cancel).toHaveBeenCalled();
    // Forgets the first cancel. The second `destroy` finds no reading under way and must not
    // cancel a text that somebody else has started.
    vi.mocked(speechSynthesis.cancel).mockClear();
    speech.destroy();
    expect(speechSynthesis.cancel).not.toHaveBeenCalled();
  });

  it('falls back on the voice of the browser when a clip cannot be played', async () => {
    speech.enableQuestionReader(true);
    clips.canPlay.mockReturnValue(true);
    clips.play.mockResolvedValueOnce(false);
    read();
    await pass();
    expect(spoken).toHaveLength(1);
    clips.play.mockResolvedValueOnce(true);
    // The first reading is still under way and is stopped without a final status, so the single
    // "completed" belongs to the clip.
    read();
    await pass();
    expect(statuses).toEqual(['completed']);
    expect(spoken).toHaveLength(1);
  });

  it('ends a reading of which the browser never tells the end', async () => {
    speech.enableQuestionReader(true);
    read();
    // The shortest limit for a text. At rate 1, three words give 3 / 150 × 60,000 × 2 = 2,400 ms,
    // which is raised to 3,000.
    await pass(3000);
    expect(statuses).toEqual(['completed']);
    expect(speechSynthesis.cancel).toHaveBeenCalled();
  });

  it('keeps what was heard for a question once, and shortened', async () => {
    speech.startVoiceLogging();
    listen();
    FakeRecognizer.last.hear('a very long sentence without numbers');
    FakeRecognizer.last.hear('a very long sentence without numbers');
    speech.logQuestionResult(56, 54);
    // The first call took the words with it, so this one finds none and adds no entry.
    speech.logQuestionResult(56, 54);
    // The text is cut to 24 characters, and its repetition is left out because the same cut text
    // is already there.
    expect(speech.getVoiceAnswers()).toMatchObject([
      { words: ['a very long sentence wit'], correctAnswer: 56, submittedAnswer: 54 },
    ]);
  });
});
