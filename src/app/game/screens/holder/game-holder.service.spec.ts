/*
 * Checks the service's three duties around a game: deciding on a replay, going home with or
 * without a version update, and making room in the shell. The service works on the real
 * `AppStore`, which the tests fill directly and read back, while the session check, the update and
 * the navigation are mocked.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { UpdateService } from '#app/core/platform/phone/update.service';
import { AppStore } from '#app/core/state/app.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { PlayService } from '#app/game/engine/play.service';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { GameHolderService } from './game-holder.service';

/**
 * `restartGame` reads nothing but `players` from the settings, so the cast is enough.
 */
const solo = { players: 'solo' } as GameModeSettings;
const multi = { players: 'multi' } as GameModeSettings;

describe('GameHolderService', () => {
  const checkExpiredLoginTime = vi.fn();
  const storeEnqueuedVersion = vi.fn();
  let service: GameHolderService;
  let store: AppStore;

  beforeEach(() => {
    checkExpiredLoginTime.mockReset().mockResolvedValue(false);
    storeEnqueuedVersion.mockReset().mockResolvedValue(undefined);
    // Makes the running version count as old, so that only the app type and a pending result
    // decide about the update.
    const updates = { newVersionDetected: '2', appVersionIsOld: () => true, storeEnqueuedVersion };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AuthUiService, useValue: { checkExpiredLoginTime } },
        { provide: UpdateService, useValue: updates },
        { provide: AudioService, useValue: {} },
        { provide: PlayService, useValue: {} },
        { provide: VoiceListenerService, useValue: {} },
      ],
    });
    service = TestBed.inject(GameHolderService);
    store = TestBed.inject(AppStore);
    // Navigation resolves without any routes, so `navigateHome` runs to its end.
    vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  });

  it('a solo game starts again while the session lasts; a game without an account always', async () => {
    expect(await service.restartGame(false, solo)).toBe(true);
    expect(await service.restartGame(false, multi)).toBe(false);
    // True means that the session has run out. The mock keeps this answer for the last expectation
    // too, where a game without an account returns before the session is asked about.
    checkExpiredLoginTime.mockResolvedValue(true);
    expect(await service.restartGame(false, solo)).toBe(false);
    expect(await service.restartGame(true, solo)).toBe(true);
  });

  it('on the way home a new version waits for a result that is still being sent', async () => {
    // Both conditions matter: the update is stored only on the web, and only once
    // `savingPendingGames` is false again.
    Object.assign(store, { appType: 'web', savingPendingGames: true });
    await service.navigateHome('/game/home/garage');
    expect(storeEnqueuedVersion).not.toHaveBeenCalled();
    store.savingPendingGames = false;
    await service.navigateHome('/game/home/garage');
    expect(storeEnqueuedVersion).toHaveBeenCalledWith('endGame');
  });

  it('gives the side bars back as they were', () => {
    // `cleanup` brings back the two side bars from what `initialize` remembered, but sets
    // `fullHeight` to false without remembering it.
    Object.assign(store, { sidebar: true, familySidebar: true, fullHeight: false });
    service.initialize();
    expect([store.sidebar, store.familySidebar, store.fullHeight]).toEqual([false, false, true]);
    service.cleanup();
    expect([store.sidebar, store.familySidebar, store.fullHeight]).toEqual([true, true, false]);
  });
});
