/*
 * Plays a whole game against a locally started service and compares the coins on both sides. The
 * game is played without a screen and its result is uploaded by the app's own code; the test then
 * posts the recorded upload again, first unchanged and then in altered copies. The steps build on
 * each other: sign-in, game, repeat, alterations.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { VirtualTimeScheduler } from 'rxjs';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { AudioService } from '#app/game/engine/audio/audio.service';
import { ClientWorldService } from '#app/game/engine/client-world.service';
import { GAME_SCHEDULER } from '#app/game/engine/time-and-chance';
import { type Service, startService } from '#local/service';
import { play, settingsOf } from '#testing/headless-game';
import { provideCallsTo } from '#testing/local-service-client';
import { silentAudio } from '#testing/silent-audio';
import { CustomApi } from './custom.api';
import type { GameResult, SavedAnswer } from './game-result';

describe('a result at the service', () => {
  let service: Service;
  beforeAll(async () => (service = await startService({ quiet: true })));
  afterAll(() => service.close());

  it('is worth there what the client has counted, once, and is refused when it was changed', async () => {
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: AudioService, useValue: silentAudio() },
        { provide: GAME_SCHEDULER, useValue: new VirtualTimeScheduler() },
      ],
    });
    await TestBed.inject(StorageService).clear();
    const auth = TestBed.inject(Auth3Api);
    const store = TestBed.inject(AppStore);
    const summary = await auth.loginOrg(101, 'mila.tarn', '1234', 'pin', 'school');
    await TestBed.inject(JwtService).saveJwt(summary.jwt!);
    const { coins = 0 } = summary.user.qlvo!;
    store.user = { id: summary.user.id };
    store.org = { id: 101 };
    // The client must start from the account's coins, or its total couldn't be compared with the
    // service's.
    store.userStats = { ...store.userStats, coins };
    // Asks the service afresh, so that the client's own count can't stand in for it.
    const coinsThere = async () => (await auth.reAuthenticate()).user.qlvo!.coins;

    // The spy lets calls through and only records them. It has to be set before the game, whose
    // upload is reused below.
    const sent = vi.spyOn(TestBed.inject(CustomApi), 'post');
    const timestamp = Math.floor(Date.now() / 1000);
    play(settingsOf('garage', { timestamp }), Array(12).fill({ after: 3000 }), TestBed.inject(ClientWorldService));
    expect(store.userStats.coins).toBe(coins + 120);
    // The upload runs on after play returns, so the service's total is polled for up to five
    // seconds.
    await vi.waitFor(async () => expect(await coinsThere()).toBe(coins + 120), 5000);

    const [url, result] = sent.mock.calls[0] as [string, GameResult];
    // The same result is accepted again without an error, but adds no second 120 coins.
    await TestBed.inject(CustomApi).post(url, result);
    expect(await coinsThere()).toBe(coins + 120);

    const answers = JSON.parse(result.answers!) as SavedAnswer[];
    const later = `g-${timestamp + 1}-0`;
    // Each copy changes one thing and keeps the other fields, k among them: a name one second
    // later, the first answer repeated at the end, or every value set to 1 with the ok marks
    // unchanged.
    for (const changed of [
      { ...result, gameName: later },
      { ...result, answers: JSON.stringify([...answers, answers[0]]) },
      { ...result, answers: JSON.stringify(answers.map((answer) => ({ ...answer, eq: 1 }))) },
    ]) {
      await expect(TestBed.inject(CustomApi).post(url, changed)).rejects.toMatchObject({ status: 422 });
    }
  });
});
