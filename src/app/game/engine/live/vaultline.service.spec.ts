/*
 * Plays live games through VaultlineService against a started service: each player signs in over
 * HTTP, gets a client with a token of its own, and what one of them sends has to reach the list
 * that the other has subscribed to. The repeated request for results is tried with a mocked call
 * instead. The second test is one long story about a single game, so each step builds on the ones
 * before it.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';
import { type Service, startService } from '#local/service';
import type { LivePlayer } from './live-player';
import { VaultlineService } from './vaultline.service';

describe('a live game', () => {
  let service: Service;
  beforeAll(async () => (service = await startService({ quiet: true, companions: false })));
  afterAll(() => service.close());

  /** Each player runs a client of their own. */
  async function player(username: string): Promise<VaultlineService> {
    const reply = await fetch(`${service.url}/user/auth3/un/pin/school/101?includeSummary=true`, {
      method: 'POST',
      // Any device will do.
      headers: { 'dv-client-id': btoa('1-2') },
      body: JSON.stringify({ username, password: '1234' }),
    });
    const { jwt, user } = await reply.json();
    // The test module holds one client at a time. A player made earlier lives on through the
    // reference that the test keeps, with the dependencies it was given.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        { provide: JwtService, useValue: { getJwt: async () => jwt } },
      ],
    });
    const appInfo = TestBed.inject(AppInfoService);
    appInfo.config = { ...appInfo.config, vaultlineAPI: `${service.url}/vaultline` };
    TestBed.inject(AppStore).user = { id: user.id, gameName: username };
    return TestBed.inject(VaultlineService);
  }

  it('asks for the results a second time, and no third', async () => {
    const mila = await player('mila.tarn');
    const asked = vi.spyOn(TestBed.inject(NestService), 'vaultlineGet').mockRejectedValue(new Error('lost'));
    await expect(mila.results('f', '60')).rejects.toThrow('lost');
    expect(asked.mock.calls.map(([path]) => path)).toEqual(['games/results/f/60', 'games/results/f/60']);
  });

  it('shows every player the scores of all', async () => {
    // A Festival goes by its start in seconds; this one begins half a minute from now.
    const id = String(Math.floor(Date.now() / 1000) + 30);
    const mila = await player('mila.tarn');
    let seen: LivePlayer[] = [];
    mila.list('f', id).subscribe((players) => (seen = players));
    mila.join('f', id);
    const otto = await player('otto.finch');
    otto.join('f', id);
    await vi.waitFor(() => expect(seen.map(({ n }) => n).toSorted()).toEqual(['mila.tarn', 'otto.finch']), 5000);
    // Counts only because this client has joined: `update` drops the score of a game it has no
    // open join for.
    otto.update('f', id, 3, 1);
    await vi.waitFor(() => expect(seen.find(({ n }) => n === 'otto.finch')).toMatchObject({ c: 3, w: 1 }), 5000);
    otto.leave('f', id);
    await vi.waitFor(() => expect(seen).toHaveLength(1), 5000);

    // Who leaves while nobody is listening is gone from the next list.
    otto.join('f', id);
    await vi.waitFor(() => expect(seen).toHaveLength(2), 5000);
    mila.disconnect();
    otto.leave('f', id);
    // The subscription made at the start still fills `seen`, since the subject outlives the
    // socket. The old roster names both players until the server's answer replaces it whole.
    mila.list('f', id);
    await vi.waitFor(() => expect(seen.map(({ n }) => n)).not.toContain('otto.finch'), 5000);
    mila.disconnect();
    otto.disconnect();
    // An answer that counts only after the player has left opens no new connection.
    otto.update('f', id, 3, 2);
    // `say` sets the socket before it returns, so a new connection would show here without any
    // waiting.
    expect(otto['socket']).toBeNull();
  });
});
