/*
 * Runs the real music service against a fake audio player that writes its calls into one list, so
 * that the order of stops, tracks and sounds can be compared. Tests drive it by pushing stages and
 * switches through subjects. The fakes are shared by all tests, while the list, the service and
 * the stage subject are renewed before each one.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';
import { A11yService } from '#app/core/display/a11y.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { StageName, StageRecord } from '#app/game/engine/running/running-game';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { AudioService } from './audio.service';
import { GameMusicService } from './game-music.service';

describe('music of a game', () => {
  let heard: string[];
  let track: number | null;
  const settings = { enableSoundEffects: true, enableMusic: true };
  const enableMusic$ = new Subject<boolean>();
  const speech = { speakerClicked$: new Subject<boolean>(), micClicked$: new Subject<boolean>() };
  const audio = {
    audioEnded$: new Subject<void>(),
    musicFile: null,
    stop: () => heard.push('stop'),
    loadMusic: async (seconds: number) => {
      // Refusing the 300 s game makes the service ask again with its longest track, 180, which is
      // the one then heard.
      if (seconds > 180) return false;
      track = seconds;
      return true;
    },
    playMusic: async () => void heard.push(`music ${track}`),
    playSound: (name: string) => heard.push(name),
    setGameLength: () => undefined,
    microphoneReadyAudioFile: {},
    loadResultsAudioFile: () => undefined,
    loadCorrectAnswerFile: async () => undefined,
    loadWrongAnswerFile: async () => undefined,
    loadMicrophoneReadyAudioFile: () => undefined,
  };
  let music: GameMusicService;
  let stage$: BehaviorSubject<StageRecord>;

  const go = async (stage: StageName) => {
    heard = [];
    stage$.next({ stage });
    // The stop is heard at once, but the track follows only after promises settle, so a game with
    // music must wait for two entries.
    await vi.waitFor(() => expect(heard.length).toBeGreaterThan(stage === 'game' && settings.enableMusic ? 1 : 0));
    return heard;
  };

  beforeEach(() => {
    heard = [];
    track = null;
    settings.enableMusic = true;
    TestBed.configureTestingModule({
      providers: [
        { provide: AppStore, useValue: { settings } },
        { provide: AudioService, useValue: audio },
        { provide: A11yService, useValue: { enableMusic$ } },
        { provide: VoiceListenerService, useValue: speech },
      ],
    });
    music = TestBed.inject(GameMusicService);
    // Subscribing delivers the countdown immediately, and the track is looked for then.
    stage$ = new BehaviorSubject<StageRecord>({ stage: 'countdown' });
  });

  it.each([
    [60, 60],
    [120, 120],
    [300, 180],
  ])('of %i s begins with a track of %i s and ends before the score is counted', async (length, expected) => {
    const playing = music.classic(stage$, { length } as GameModeSettings).subscribe();
    expect(await go('game')).toEqual(['stop', `music ${expected}`]);
    expect(await go('preEnd')).toEqual(['stop']);
    // Music is stopped both before and after this sound, so the list holds more than the score.
    expect(await go('end')).toContain('countScore');
    playing.unsubscribe();
  });

  it('begins when it is switched on in the middle, and rests while questions are read aloud', async () => {
    settings.enableMusic = false;
    const playing = music.classic(stage$, { length: 180 } as GameModeSettings).subscribe();
    expect(await go('game')).toEqual(['stop']);
    // With music off, the countdown looked for no track. Switching it on picks one for the time
    // left: 100 s rounds up to 120.
    music.remainingTime = 100;
    enableMusic$.next(true);
    await vi.waitFor(() => expect(heard.at(-1)).toBe('music 120'));
    speech.speakerClicked$.next(true);
    expect(heard.at(-1)).toBe('stop');
    playing.unsubscribe();
  });
});
