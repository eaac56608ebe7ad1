/*
 * Renders the Studio scores for a member of staff with stubbed services. One test looks at a pupil
 * without a maths class, the other at what remains after a game is deleted. `show` builds a fresh
 * component for each, with the same two games as the first and as the latest ones.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { studioGames } from '#app/core/session/account/build-records';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { CertificateDialogService } from '#app/stats/certificates/certificate-dialog.service';
import { StudioRecordApi } from './studio-record.api';
import { StudioScoresComponent } from './studio-scores.component';

describe('the Studio scores', () => {
  // The keys are the timestamps of the games. The deletion below is therefore expected to name
  // 1000.
  const games = (history: Record<string, number>) => studioGames(history, String);
  const studioUserSingle = vi.fn();
  // The answer holds what is left after the deletion: the game of 2000, in both lists.
  const deleteGame = vi.fn(() => of({ first10_studio: { 2000: 9 }, last10_studio: { 2000: 9 } }));

  /** Of a pupil without a maths class, for a member of staff. */
  async function show(deleteOption: boolean) {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: StudioRecordApi, useValue: { studioUserSingle } },
        { provide: GameApi, useValue: { deleteGame } },
        { provide: UserApi, useValue: { studentDetail: async () => ({ id: 5 }) } },
        { provide: UserStatsService, useValue: { convertGameHistoryObjToArr: games } },
        { provide: ConfirmationService, useValue: { ask: async () => true } },
        { provide: CertificateDialogService, useValue: {} },
        { provide: QlvoApi, useValue: { progressChanged: of(), indeterminateProgressChanged: of() } },
      ],
    });
    // Deleting needs both this and `deleteOption`. As it is set in both tests, the option alone
    // decides whether the buttons appear.
    TestBed.inject(AppStore).isManager = true;
    const fixture = TestBed.createComponent(StudioScoresComponent);
    const played = games({ 1000: 8, 2000: 9 });
    // Without a `maths_band`, the resource for the record has no params and stays idle. It
    // therefore never calls `studioUserSingle`.
    const user = { id: 5, highest_vorlspeed: { speed: 3, timestamp: 1000 } };
    for (const [name, value] of Object.entries({ user, firstGames: played, lastGames: played, deleteOption })) {
      fixture.componentRef.setInput(name, value);
    }
    await fixture.whenStable();
    return fixture.nativeElement as HTMLElement;
  }

  it('show both lists without a maths class, ask for no record and offer no certificate', async () => {
    const panel = await show(false);
    // Two lists with two games each make four rows.
    expect(panel.querySelectorAll('tr')).toHaveLength(4);
    expect(panel.querySelector('tr button')).toBeNull();
    expect(studioUserSingle).not.toHaveBeenCalled();
    expect(panel.querySelector('.highest')).not.toBeNull();
    expect(panel.querySelector('.highest button')).toBeNull();
  });

  it('let staff delete a game, and show what is left', async () => {
    const panel = await show(true);
    // The latest game stands first in the list, so the second button belongs to the game of 1000.
    panel.querySelectorAll<HTMLElement>('tr button')[1].click();
    await vi.waitFor(() => expect(panel.querySelectorAll('tr')).toHaveLength(2));
    expect(deleteGame).toHaveBeenCalledWith(5, 1000);
    // This needs a wait of its own, because the lists are replaced before the pupil is loaded
    // anew. The stubbed `studentDetail` gives a pupil without `highest_vorlspeed`, so the best
    // speed disappears once that record is set.
    await vi.waitFor(() => expect(panel.querySelector('.highest')).toBeNull());
  });
});
