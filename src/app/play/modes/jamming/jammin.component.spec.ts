/*
 * Creates the Jamming page with stubbed storage, statistics and play service, and looks at the
 * settings that it hands to setupJammin. JammingTablesService is the real one, so its rule for
 * closing tables is tested together with the page's handling of an empty or failed result.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, of } from 'rxjs';
import { SessionService } from '#app/core/domain/session.service';
import { AppStore } from '#app/core/state/app.store';
import type { JammingChoice } from '#app/core/state/user-settings';
import { Play2Store } from '#app/core/storage/play2.store';
import { PlayService } from '#app/game/engine/play.service';
import { StatsService } from '#app/game/stats/stats.service';
import { JamminComponent } from './jammin.component';

const all = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];
/**
 * With the rule on, table 10 is closed, as 2100 ms is below the limit of 2600, and 7 is left. The
 * rows override single fields of this choice.
 */
const choice = { multiplication: true, division: false, tables: [10, 7], amount: 30 };

describe('a Jamming game', () => {
  // The id tells the operators: "j" for both, "k" for multiplication, "l" for division.
  it.each<[string, JammingChoice | undefined, boolean | 'unreadable', object]>([
    ['leaves out a table that is too easy', choice, true, { leftTables: [7], id: 'k', coins: 4, questionCount: 30 }],
    ['keeps it where the school does not mind', choice, false, { leftTables: [10, 7], id: 'k' }],
    ['keeps it when the rule cannot be read', choice, 'unreadable', { leftTables: [10, 7] }],
    ['closes no table to divisions', { ...choice, multiplication: false, division: true }, true, { id: 'l', coins: 4 }],
    ['has all tables when every chosen one is closed', { ...choice, tables: [10] }, true, { leftTables: all }],
    ['brings more with both operators', { ...choice, division: true }, true, { leftTables: [7], id: 'j', coins: 8 }],
    ['needs no choice', undefined, false, { leftTables: [10], id: 'j', questionCount: 10 }],
  ])('%s', async (_what, jammin, closes, expected) => {
    // Milliseconds for an answer: so fast that the table may be closed.
    const tenTimes = { table: 10, speed: 2100 };
    // A getter makes the promise only when it is read, so the rejected one is awaited at once and
    // ends in the component's own catch.
    const play2Store = {
      get settings() {
        return closes === 'unreadable'
          ? Promise.reject(new Error('too slow'))
          : Promise.resolve({ disabledJammingTablesAllowed: closes });
      },
    };
    // The streams neither emit nor end, so no game proceeds; only the argument of the call is of
    // interest.
    const setupJammin = vi.fn(() => ({ music$: NEVER, stage$: NEVER, results$: NEVER }));
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([]),
        provideTranslateService(),
        { provide: SessionService, useValue: { getUserSessions$: () => of(null) } },
        { provide: Play2Store, useValue: play2Store },
        { provide: PlayService, useValue: { setupJammin } },
        { provide: StatsService, useValue: { getSpecificUserTableHeats: async () => [tenTimes] } },
      ],
    }).overrideComponent(JamminComponent, { set: { template: '', imports: [] } });
    // The store must be filled before the component is created, because its constructor already
    // starts the game and reads the choice.
    const store = TestBed.inject(AppStore);
    store.user = { id: 7 };
    store.settings = { ...store.settings, jammin };
    await TestBed.createComponent(JamminComponent).whenStable();
    // The constructor does not wait for startGame, which calls setupJammin only after the closed
    // tables are known.
    await vi.waitFor(() => expect(setupJammin).toHaveBeenCalled());
    expect(setupJammin.mock.lastCall).toMatchObject([expected]);
  });
});
