/*
 * Plays real runs of games in the answer unit and checks what the box shows and what the game is
 * sent. `start` builds a run on a clock that moves only by `pass`, listens to its streams and
 * draws the component. `tap` and `press` then send pointer and key events, while small readers
 * pick texts out of the drawing. The game takes an event at once, but the drawn text follows
 * later, so tests wait for the fixture before they read it. The shared variables are filled by
 * `start`, and nothing may use them before it.
 */
import { provideHttpClient } from '@angular/common/http';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, of, Subject } from 'rxjs';
import { UserService } from '#app/core/domain/users/user.service';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { GameSlug } from '#app/core/config/game-mode-names';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { PlayService } from '#app/game/engine/play.service';
import type { Question } from '#app/game/engine/questions/question';
import { ClassicRun } from '#app/game/engine/running/classic-run';
import { JammingRun } from '#app/game/engine/running/jamming-run';
import type { AnswerDetails, RunningGame } from '#app/game/engine/running/running-game';
import { SoundcheckRun } from '#app/game/engine/running/soundcheck-run';
import { SpeechService, type VoiceResult } from '#app/game/voice/speech.service';
import { HeadlessWorld, settingsOf } from '#testing/headless-game';
import { silentAudio } from '#testing/silent-audio';
import { GameFootpedalComponent } from './game-footpedal.component';
import { TypedAnswer } from './typed-answer';

/** Time of the game that passes between two steps of a test, in milliseconds. */
const shortly = 20;

describe('the answer unit', () => {
  let fixture: ComponentFixture<GameFootpedalComponent>;
  let element: HTMLElement;
  let world: HeadlessWorld;
  let game: RunningGame;
  // The question shown last. A tap on Enter can already replace it, so a test that needs the old
  // answer must keep it first.
  let question: Question;
  // Takes the entries of two streams in the order they come: for one answer first its details,
  // then the bare number. Many tests filter for the numbers to count answers.
  let sent: (AnswerDetails | number)[];
  const inverted$ = new Subject<boolean>();
  const heard$ = new Subject<VoiceResult>();
  // One object serves all tests, so the flags that a test turns on are put back in `beforeEach`.
  const speech = {
    enableQuestionReader: vi.fn(),
    enableVoiceInput: vi.fn(),
    setAutoSubmitDelays: vi.fn(),
    startVoiceLogging: vi.fn(),
    logQuestionResult: vi.fn(),
    forceStopAll: vi.fn(),
    stopListening: vi.fn(),
    microphoneState$: NEVER,
    destroy: vi.fn(),
    readQuestion: vi.fn(() => of({ status: 'completed' })),
    // Hands out the one shared subject, so a test can speak to the unit through it.
    startListening: () => heard$,
    questionReaderEnabled: false,
    voiceInputEnabled: false,
    isCurrentlyListening: false,
  };

  beforeEach(() => {
    // A pointer event made by a script has no active pointer, and the real method throws for such
    // a one.
    HTMLElement.prototype.setPointerCapture = SVGElement.prototype.setPointerCapture = () => undefined;
    Object.assign(speech, { questionReaderEnabled: false, voiceInputEnabled: false });
    TestBed.configureTestingModule({
      providers: [
        TypedAnswer,
        provideHttpClient(),
        provideTranslateService(),
        { provide: AudioService, useValue: silentAudio() },
        { provide: PlayService, useValue: { startMusicIfNeeded: () => undefined } },
        { provide: SpeechService, useValue: speech },
        { provide: UserService, useValue: { numpadInverted$: inverted$, saveNumpadSetting: () => NEVER } },
      ],
    });
  });

  async function start(slug: GameSlug, changes: Partial<GameModeSettings> = {}): Promise<void> {
    world = new HeadlessWorld();
    // Every slug but these two is played as a classic run, such as 'studio'.
    const Run = slug === 'jamming' ? JammingRun : slug === 'soundcheck' ? SoundcheckRun : ClassicRun;
    const gamemode = settingsOf(slug, changes);
    game = new Run(gamemode, world);
    sent = [];
    game.countdown$.subscribe();
    game.currentQuestion$.subscribe((shown) => (question = shown));
    game.answerDetails$.subscribe((details) => details && sent.push(details));
    // Compared with null rather than tested for truth, because 0 is a number that can be sent.
    game.submittedAnswer$.subscribe((answer) => answer !== null && sent.push(answer));
    // The unit is drawn before the stage changes, so it is there when the game begins. The short
    // pass afterwards brings the first question.
    await show(gamemode);
    game.stage$.next({ stage: 'game', length: 60 });
    await pass(shortly);
  }

  // Apart from `start`, so that a test can draw a game that is already running once more.
  async function show(gamemode: GameModeSettings): Promise<void> {
    fixture = TestBed.createComponent(GameFootpedalComponent);
    for (const [name, value] of Object.entries({ game, gamemode, height: 800, width: 600 })) {
      fixture.componentRef.setInput(name, value);
    }
    element = fixture.nativeElement;
    await fixture.whenStable();
  }

  /** Lets the clock of the game run, and the screen follow. */
  async function pass(milliseconds: number): Promise<void> {
    // Only what is due up to this limit runs. The frame is then moved to the limit by hand, since
    // flushing leaves it at the last action that ran. From frame 20, a pass of 1000 thus ends at
    // 1020 even if nothing was due.
    world.scheduler.maxFrames = world.scheduler.frame + milliseconds;
    world.scheduler.flush();
    world.scheduler.frame = world.scheduler.maxFrames;
    await fixture.whenStable();
  }

  const key = (name: string | number) => element.querySelector<SVGGElement>(`[data-key="${name}"]`)!;
  const answerBox = () => element.querySelector('.answer text')!.textContent.trim();
  const told = () => element.querySelector('qlv-told-outcome')!.textContent.trim();
  // Takes what follows the last equals sign: '3 × 4 = 12' gives '12'. A box without the sign gives
  // its whole text.
  const typed = () => answerBox().split('=').at(-1)!.trim();
  // The event starts at the drawing inside the key and bubbles up, as with a real finger. No
  // release follows, so a tapped key stays held.
  const tap = (...names: (string | number)[]) => {
    for (const name of names) {
      key(name).firstElementChild!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    }
  };
  // `init` is spread last and so wins over the key and code made from the name: '6' alone gives
  // Digit6, but the table can send '7' as Numpad7. The event is returned to let a test see whether
  // its default was prevented.
  const press = (name: string, init: KeyboardEventInit = {}, target: EventTarget = document.body) => {
    const code = /^\d$/.test(name) ? `Digit${name}` : name;
    const event = new KeyboardEvent('keydown', { key: name, code, bubbles: true, cancelable: true, ...init });
    target.dispatchEvent(event);
    return event;
  };

  // Each row has a title, the presses and the digits expected in the box, where an empty text
  // means that nothing was typed. In the last row 456 becomes 45 by Backspace and 4 by Delete.
  it.each<[string, KeyboardEventInit[], string]>([
    [
      'the row of digits where it needs Shift',
      [
        { key: '&', code: 'Digit1' },
        { key: 'é', code: 'Digit2' },
      ],
      '12',
    ],
    [
      'the number pad',
      [
        { key: '7', code: 'Numpad7' },
        { key: '0', code: 'Numpad0' },
      ],
      '70',
    ],
    ['the number pad without Num Lock', [{ key: 'Home', code: 'Numpad7' }], ''],
    ['neither space, sign nor letter', [' ', '+', '-', '.', 'e'].map((name) => ({ key: name, code: name })), ''],
    ['no shortcut of the browser', [{ key: '1', code: 'Digit1', ctrlKey: true }], ''],
    ['a held key once', [{ key: '6' }, { key: '6', repeat: true }, { key: '6', repeat: true }], '6'],
    ['four digits at most', ['1', '2', '3', '4', '5'].map((name) => ({ key: name })), '1234'],
    ['Backspace and Delete', [{ key: '4' }, { key: '5' }, { key: '6' }, { key: 'Backspace' }, { key: 'Delete' }], '4'],
  ])('takes from the keyboard: %s', async (_, events, answer) => {
    await start('studio');
    for (const event of events) press(event.key!, event);
    await fixture.whenStable();
    // Until something is typed the box tells what to do.
    expect(typed()).toBe(answer || 'PLAY.game.typeAnswer');
  });

  it('loses no digit of a fast typist', async () => {
    await start('studio');
    // Kept as text, so that spreading it taps digit by digit: '42' becomes 4 and 2.
    const first = String(question.answer);
    tap(...first, 'enter');
    // The next answer begins before the screen has followed.
    const second = String(question.answer);
    tap(...second);
    await fixture.whenStable();
    expect(typed()).toBe(second);
    tap('enter');
    expect(sent.filter((entry) => typeof entry === 'number')).toEqual([Number(first), Number(second)]);
    expect(sent[0]).toEqual({ type: 'keypress', answer: Number(first), questionDelayMs: 0 });
  });

  it('answers to each finger, and to the main button only', async () => {
    await start('studio');
    tap(4, 2);
    // Button 2 is the secondary one. If it counted, the box would show 427.
    key(7).dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, button: 2 }));
    await fixture.whenStable();
    expect(typed()).toBe('42');
    // The list follows the order of the drawing, not of the taps: 4 came first, yet 2 leads.
    expect([...element.querySelectorAll('.active')].map((held) => held.getAttribute('data-key'))).toEqual(['2', '4']);
    tap('enter', 'enter');
    expect(sent.filter((entry) => typeof entry === 'number')).toEqual([42]);
  });

  it('sends one answer for a held Enter, whatever has the focus', async () => {
    await start('studio');
    // A focused button would be pressed by Enter, unless the unit prevents the default.
    const focused = document.body.appendChild(document.createElement('button'));
    focused.focus();
    press('5', {}, focused);
    expect(press('Enter', {}, focused).defaultPrevented).toBe(true);
    expect(document.activeElement).toBe(element);
    await pass(1000);
    tap(1);
    // A repeat is kept from the browser too, but it must send nothing: the list below still holds
    // the 5 alone.
    expect(press('Enter', { repeat: true }).defaultPrevented).toBe(true);
    expect(sent.filter((entry) => typeof entry === 'number')).toEqual([5]);
    // In a dialog over the game Enter is the dialog's.
    focused.setAttribute('role', 'dialog');
    expect(press('Enter', {}, focused).defaultPrevented).toBe(false);
    focused.remove();
  });

  it('holds all keys while a wrong answer is shown with the right one', async () => {
    await start('studio');
    // Kept now, because the question moves on once the right answer has been shown.
    const { answer } = question;
    tap(1, 'enter');
    await fixture.whenStable();
    expect(answerBox()).toBe(String(answer));
    tap(2);
    // The key is held back from the browser although it types nothing.
    expect(press('3').defaultPrevented).toBe(true);
    await pass(2000);
    expect(answerBox()).toBe('');
    const counts = () => [...element.querySelectorAll('.counts text')].map((count) => count.textContent.trim());
    // The second number counts the wrong answers. Both are polled, as they may follow later than
    // the box.
    await vi.waitFor(() => expect(counts()).toEqual(['0', '1']));
  });

  it('moves the focus over the keys', async () => {
    await start('studio');
    const order = () => [...element.querySelectorAll('[data-key]')].map((drawn) => drawn.getAttribute('data-key'));
    // Each move starts at the key reached by the one before. Tab follows the order of the drawing
    // and the arrows go by place, in rows of three: Down leads from 1 to 4 and from 8 to 0. At the
    // rim an arrow leaves the focus where it is.
    const moves: [string, KeyboardEventInit, string][] = [
      ['Tab', {}, '2'],
      ['Tab', { shiftKey: true }, '1'],
      ['ArrowLeft', {}, '1'],
      ['ArrowUp', {}, '1'],
      ['ArrowDown', {}, '4'],
      ['ArrowRight', {}, '5'],
      ['ArrowDown', {}, '8'],
      ['ArrowDown', {}, '0'],
      ['ArrowDown', {}, '0'],
      ['ArrowRight', {}, 'enter'],
      ['ArrowRight', {}, 'enter'],
    ];
    key(1).focus();
    for (const [name, init, target] of moves) {
      press(name, init, document.activeElement!);
      expect(document.activeElement?.getAttribute('data-key')).toBe(target);
    }
    // On the last key Tab is left to the browser, so that the focus can get out of the pad.
    expect(press('Tab', {}, key('enter')).defaultPrevented).toBe(false);
    // A digit that has the focus is typed by Enter, and nothing is sent.
    press('Enter', {}, key(5));
    press('Enter', {}, key(5));
    await fixture.whenStable();
    expect([typed(), sent]).toEqual(['55', []]);
    // From now on Enter sends what is typed.
    tap('enter');
    expect(document.activeElement).toBe(element);

    inverted$.next(true);
    await fixture.whenStable();
    // The rows of 1 and 7 change places, while the middle and the bottom row stay.
    expect(order().join(' ')).toBe('7 8 9 4 5 6 1 2 3 delete 0 enter');
    expect(element.querySelector('[tabindex="0"][data-key]')).toBe(key(7));
    // The setting was saved once more with the same value.
    inverted$.next(true);
    await fixture.whenStable();
    // The value states the wish itself and is no order to swap, so a second true must not bring 1
    // back to the front.
    expect(order()[0]).toBe('7');
  });

  it('begins a check in the usual order of keys, whatever the pupil prefers elsewhere, and tells nothing', async () => {
    const store = TestBed.inject(AppStore);
    // This and the setting of the check must be in place before `start`, which creates the unit.
    store.settings = { ...store.settings, invertedNumpad: true };
    TestBed.inject(Play2Store).mtcModeSettings = { mtcMode: true, accessControl: false };
    await start('soundcheck');
    expect(element.querySelector('[data-key]')).toBe(key(1));
    expect(element.querySelector('.invert')!.getAttribute('aria-checked')).toBe('false');
    inverted$.next(false);
    await fixture.whenStable();
    expect(element.querySelector('[data-key]')).toBe(key(1));
    // Nor does a check tell that an answer was wrong.
    tap(1, 'enter');
    await fixture.whenStable();
    expect([answerBox(), element.querySelector('.wrong-answer')]).toEqual(['COMMON.loading', null]);

    // Other games tell it as ever.
    await start('studio');
    // The store still holds the setting of the check, so it is the mode of the game that makes the
    // difference.
    tap(...String(question.answer), 'enter');
    await expect.poll(told).toContain('PLAY.game.toldRight');
  });

  it('shows in a Soundcheck what belongs to the moment', async () => {
    await start('soundcheck');
    // A function, since the question changes during the test and the text must follow it.
    const fact = () => `${question.left} × ${question.right} =`;
    expect(answerBox()).toBe(fact());
    const solved = `${fact()} ${question.answer}`;
    tap(1, 'enter');
    await fixture.whenStable();
    expect(answerBox()).toBe(solved);
    await pass(1000);
    expect(answerBox()).toBe('COMMON.loading');
    expect(element.querySelectorAll('.progress rect.wrong')).toHaveLength(1);
    // Nobody hears the next question before others see it.
    await expect.poll(told).toBe('');
    // Tapped between two questions, this 7 must be lost: the next question appears without it.
    tap(7);
    await pass(2000);
    expect(answerBox()).toBe(fact());
    expect(told()).toBe(`${question.left} × ${question.right}`);
    tap(7);
    // Time runs out: what was typed counts.
    await pass(6000);
    // The second 7 was never confirmed by Enter, yet it is sent like any other answer, details
    // first.
    expect(sent.slice(-2)).toEqual([{ type: 'keypress', answer: 7, questionDelayMs: 0 }, 7]);
    await pass(10_000);
    // Nothing was typed before the time ran out here, and the game is then sent -1.
    expect(sent.at(-1)).toBe(-1);
  });

  it('waits by the wish of the mode until the pupil asks for the next question', async () => {
    await start('soundcheck', { manualNextQuestion: true });
    const next = element.querySelector<HTMLButtonElement>('button.next')!;
    /** @param detail is 0 for a press by key, 1 for one by hand */
    const click = (detail: number) => next.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
    // The first round waits for the first question and the second for the one after it, and the
    // button's label tells them apart. Ten seconds of waiting bring no question by themselves.
    for (const label of ['startFirstQuestion', 'nextQuestion']) {
      await pass(10_000);
      expect([answerBox(), next.textContent.trim()]).toEqual(['PLAY.game.waiting', `userPage.footPedal.${label}`]);
      expect([next.disabled, document.activeElement]).toEqual([false, next]);
      press('7');
      // The unit leaves Enter to the browser here, so that it can press the focused button. The 7
      // before it is not typed, as the box shows the bare question afterwards.
      expect(press('Enter').defaultPrevented).toBe(false);
      click(1);
      await pass(shortly);
      expect([answerBox(), next.disabled]).toEqual([`${question.left} × ${question.right} =`, true]);
      tap(...String(question.answer), 'enter');
      await fixture.whenStable();
    }
    expect(sent.filter((entry) => typeof entry === 'number')).toHaveLength(2);

    // Enter that comes just after the time has run out was meant for the answer.
    click(1);
    await pass(shortly);
    tap(...String(question.answer));
    await pass(6000);
    // Browsers report a button pressed by key as a click with detail 0. So soon after the end of
    // the time it must start nothing, while the click by hand below does.
    click(0);
    await pass(shortly);
    expect(answerBox()).toBe('PLAY.game.waiting');
    click(1);
    await pass(shortly);

    // The device is turned in the middle of a question.
    tap(4);
    const settings = fixture.componentInstance.gamemode();
    // Only the component goes. The game runs on, and TypedAnswer belongs to the test bed, so the
    // new unit can show the 4 again.
    fixture.destroy();
    await show(settings);
    expect(answerBox()).toBe(`${question.left} × ${question.right} = 4`);
  });

  it('hides clock and counts at a press, and lets Enter send the answer all the same', async () => {
    await start('studio');
    const store = TestBed.inject(AppStore);
    for (const [part, setting] of [
      ['.clock', 'hideClock'],
      ['.counts .wrong', 'hideScoring'],
    ] as const) {
      const drawn = element.querySelector(part)!;
      // False means that the default was prevented. A mouse press would otherwise move the focus,
      // and Enter might no longer reach the game.
      expect(drawn.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }))).toBe(false);
      drawn.dispatchEvent(new MouseEvent('click', { bubbles: true }));
      expect(store.settings[setting]).toBe(true);
    }
    await fixture.whenStable();
    expect(element.querySelectorAll('.hidden')).toHaveLength(2);
    // Nor is the score read aloud.
    expect(element.querySelector('.counts')!.getAttribute('aria-label')).toBe('COMMON.score');
  });

  it('sends a heard number a moment later, unless the pupil types', async () => {
    const hear = (value: number) =>
      heard$.next({
        type: 'number',
        value,
        confidence: 1,
        shouldAutoSubmit: true,
        autoSubmitDelayMs: 350,
        rawTranscript: '',
      });
    // Set before `start`, which creates the unit.
    speech.voiceInputEnabled = true;
    await start('studio');
    // Turned on only after `start`, which waits for the screen in real time. The delay of a heard
    // number runs on these timers, not on the clock of the game.
    vi.useFakeTimers();
    const { answer } = question;
    hear(3);
    // 200 is less than the delay of 350, so the 3 is still waiting when the next number replaces
    // it. The delay then starts anew: nothing is sent after 349, and the answer goes at 350.
    vi.advanceTimersByTime(200);
    hear(answer);
    vi.advanceTimersByTime(349);
    // Turning the question reader off in the meantime must neither send the waiting number nor
    // drop it.
    fixture.componentInstance.handleQuestionReaderToggle(false);
    expect(sent).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(sent).toEqual([{ type: 'voice', answer, questionDelayMs: 0 }, answer]);
    expect(speech.logQuestionResult).toHaveBeenCalledWith(answer, answer);
    hear(4);
    // The typed digit cancels the heard 4, so the list keeps its two entries even after the delay
    // is long over.
    tap(2);
    vi.advanceTimersByTime(1000);
    expect(sent).toHaveLength(2);
    vi.useRealTimers();
  });
});
