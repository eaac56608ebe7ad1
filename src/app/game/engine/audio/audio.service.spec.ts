/*
 * Tests the audio service on a fake clock, with fake players in place of the browser's audio
 * elements. The service is built anew for each test, after the globals are stubbed, so the players
 * it makes are recorded in a list where tests can look them up by source. Storage supplies three
 * tracks, and a download yields just the file name, which ends up as the player's source. Promises
 * that wait for a timer settle only when a test advances the clock, which is why several calls are
 * started without being awaited.
 */
import { TestBed } from '@angular/core/testing';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { AudioService } from './audio.service';
import { DownloadService } from './download.service';

/** A player whose plays begin when the test says so. */
class Player extends EventTarget {
  static made: Player[] = [];
  /**
   * Replace it with a promise that stays open to hold a player between the call to play and the
   * actual start.
   */
  static begin: () => Promise<void> = () => Promise.resolve();
  volume = 1;
  currentTime = 0;
  duration = 60;
  paused = true;
  onended: (() => void) | null = null;
  src: string;
  constructor(src = '') {
    super();
    this.src = src;
    Player.made.push(this);
  }
  load = vi.fn();
  pause = vi.fn(() => (this.paused = true));
  play = vi.fn(async () => {
    // As in a browser, the player no longer counts as paused while its start is still pending.
    this.paused = false;
    await Player.begin();
  });
}

describe('sound', () => {
  // Two tracks share a length, so that music of 60 s has a second track to go on to.
  const tracks = [60, 60, 120].map((lengthSecs, i) => ({ lengthSecs, filename: `${i}.mp3` }));
  let audio: AudioService;
  const player = () => new Player() as unknown as HTMLAudioElement & Player;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('Audio', Player);
    vi.stubGlobal(
      'URL',
      Object.assign(URL, { createObjectURL: (file: string) => file, revokeObjectURL: () => undefined }),
    );
    Player.begin = () => Promise.resolve();
    // The list has to be emptied before the service is injected, since the service makes its sound
    // effect players right then.
    Player.made = [];
    TestBed.configureTestingModule({
      providers: [
        { provide: AppStore, useValue: { settings: { enableSoundEffects: true }, globalVolume: 1 } },
        { provide: StorageService, useValue: { getItem: async () => tracks } },
        {
          provide: DownloadService,
          useValue: { downloadAudioFile: async (track?: { filename: string }) => track?.filename },
        },
      ],
    });
    audio = TestBed.inject(AudioService);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('that was asked for before its file had come is heard, unless that takes too long', async () => {
    const [greeting, door] = ['vorlIntro', 'doorBell'].map((name) =>
      Player.made.find(({ src }) => src.includes(name))!,
    );
    // A duration of NaN is what an audio element reports until its metadata has loaded.
    greeting.duration = door.duration = NaN;
    void audio.playSoundOnceLoaded('vorlIntro');
    void audio.playSoundOnceLoaded('doorBell');
    await vi.advanceTimersByTimeAsync(500);
    expect(greeting.play).not.toHaveBeenCalled();
    greeting.duration = 2;
    greeting.dispatchEvent(new Event('loadedmetadata'));
    // The door bell's metadata comes 1500 ms after the request and the greeting's after 500 ms, so
    // the longest wait accepted must lie between the two.
    await vi.advanceTimersByTimeAsync(1000);
    door.duration = 2;
    door.dispatchEvent(new Event('loadedmetadata'));
    await vi.advanceTimersByTimeAsync(1000);
    expect([greeting, door].map(({ play }) => play.mock.calls.length)).toEqual([1, 0]);
  });

  it('fades out without coming back', async () => {
    const music = player();
    const fade = audio.adjustVolume(music, 0, { duration: 1000 });
    await vi.advanceTimersByTimeAsync(500);
    expect(music.volume).toBeCloseTo(0.5, 1);
    await vi.advanceTimersByTimeAsync(500);
    await fade;
    // At the end of the fade the player is paused and its volume is back at 1, ready for another
    // use, without having been played again.
    expect([music.paused, music.volume, music.play.mock.calls.length]).toEqual([true, 1, 0]);
    // The clock stands still here, so a fade this short has to finish without waiting for a timer.
    await audio.adjustVolume(music, 0.3, { duration: 20 });
    expect(music.volume).toBe(0.3);
  });

  it('that fades out after a game stays silent once it was stopped', async () => {
    await audio.loopMusic(60, 0);
    const music = audio.musicFile as unknown as Player;
    void audio.fadeOutMusic();
    await vi.advanceTimersByTimeAsync(3000);
    // This makes sure that the stop below comes while the fade is under way.
    expect(music.volume).toBeLessThan(1);
    audio.stop(audio.musicFile);
    const plays = music.play.mock.calls.length;
    await vi.advanceTimersByTimeAsync(20_000);
    expect([music.paused, music.play.mock.calls.length]).toEqual([true, plays]);
  });

  it('comes back from a fade when the next game begins', async () => {
    await audio.loopMusic(60, 0);
    const music = audio.musicFile as unknown as Player;
    void audio.fadeOutMusic();
    await vi.advanceTimersByTimeAsync(6000);
    void audio.loopMusic(60);
    await vi.advanceTimersByTimeAsync(20_000);
    // The same player has to go on at full volume: what is left of the fade must neither pause it
    // nor turn it down again.
    expect([audio.musicFile === (music as unknown), music.paused, music.volume]).toEqual([true, false, 1]);
  });

  it('is stopped only once it has begun', async () => {
    let begun = () => undefined as void;
    Player.begin = () => new Promise((resolve) => (begun = resolve));
    const effect = player();
    void audio.safePlayAudio(effect);
    // Lets the service get as far as calling play, which puts the real resolver into `begun`.
    await vi.advanceTimersByTimeAsync(0);
    audio.stop(effect);
    // In browsers, a pause during a pending start makes the promise of play reject, so the stop
    // has to wait.
    expect(effect.pause).not.toHaveBeenCalled();
    begun();
    await vi.advanceTimersByTimeAsync(0);
    expect(effect.pause).toHaveBeenCalled();
  });

  it('goes from track to track of the asked length, until it is stopped', async () => {
    await audio.loopMusic(60, 0);
    const heard = [audio.musicFile?.src];
    audio.audioEnded$.subscribe(() => heard.push('ended'));
    audio.musicFile?.onended?.(new Event('ended'));
    await vi.advanceTimersByTimeAsync(0);
    heard.push(audio.musicFile?.src);
    expect(heard).toEqual(['0.mp3', 'ended', '1.mp3']);
    audio.stop(audio.musicFile);
    // Without its handler, a stopped track can't start the next one.
    expect(audio.musicFile?.onended).toBeNull();
    const late = audio.loopMusic(60, 0);
    // This stop comes while the new loop is still being prepared, and has to keep it from
    // starting: the old track stays in place, paused.
    audio.stop(audio.musicFile);
    await late;
    expect([audio.musicFile?.src, audio.musicFile?.paused]).toEqual(['1.mp3', true]);
    await expect(audio.loopMusic(180)).rejects.toThrow('No music of 180 s');
  });
});
