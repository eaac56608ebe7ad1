/*
 * Runs the countdown under fake timers, with an audio object that only counts its sounds, and
 * checks when it completes. `show` builds the component, listens and renders, in that order. The
 * last test asks the service directly for the order of encodings.
 */
import { TestBed } from '@angular/core/testing';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { GameAssets } from '#app/game/engine/catalogue/game-mode-settings';
import { CountdownVideosService } from './countdown-videos.service';
import { GameCountdownComponent } from './game-countdown.component';

const clips = { introVideos: ['a.h264.mp4'], outroVideos: ['b.h264.mp4'] } as unknown as GameAssets;

describe('GameCountdownComponent', () => {
  // One mock serves the whole suite, so it is cleared before each test; otherwise the calls would
  // add up.
  const signal = vi.fn(() => Promise.resolve());

  beforeEach(() => {
    vi.useFakeTimers();
    signal.mockClear();
    const audio = { loadCountdownAudio: () => Promise.resolve(), playCountdownSound: signal };
    TestBed.configureTestingModule({ providers: [{ provide: AudioService, useValue: audio }] });
  });
  afterEach(() => vi.useRealTimers());

  function show(inputs: { stage: 'intro' | 'outro'; assets?: GameAssets; muted?: boolean }) {
    const fixture = TestBed.createComponent(GameCountdownComponent);
    const complete = vi.fn();
    // Has to come before the first render: a mode without a clip emits during it, and an output
    // doesn't repeat itself for late listeners.
    fixture.componentInstance.countdownComplete.subscribe(complete);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    return complete;
  }

  it('a mode without a clip for the stage has no wait', () => {
    expect(show({ stage: 'intro' })).toHaveBeenCalledTimes(1);
    expect(show({ stage: 'outro', assets: { ...clips, outroVideos: false } })).toHaveBeenCalledTimes(1);
  });

  it.each([
    ['intro', false, 5],
    ['intro', true, 0],
    ['outro', false, 0],
  ] as const)('counts five seconds: %s, muted %s, %i signals', async (stage, muted, signals) => {
    // `animatedGameCountdown` stays false, so the count runs although the mode has clips.
    const complete = show({ stage, assets: clips, muted });
    await vi.advanceTimersByTimeAsync(4900);
    expect(complete).not.toHaveBeenCalled();
    // Now at 5100 ms, so completion must fall between 4.9 and 5.1 seconds.
    await vi.advanceTimersByTimeAsync(200);
    expect(complete).toHaveBeenCalledTimes(1);
    expect(signal).toHaveBeenCalledTimes(signals);
  });

  it('prefers the newer encoding only where the browser plays it', () => {
    const canPlay = vi.spyOn(HTMLMediaElement.prototype, 'canPlayType');
    const videos = TestBed.inject(CountdownVideosService);
    // Each call filters anew, so the changed answer of `canPlayType` takes effect.
    const first = () => videos.sourcesOf(['x.h264.mp4', 'x.h265.mp4'])[0].src;
    canPlay.mockReturnValue('');
    expect(first()).toBe('x.h264.mp4');
    canPlay.mockReturnValue('probably');
    expect(first()).toBe('x.h265.mp4');
    canPlay.mockRestore();
  });
});
