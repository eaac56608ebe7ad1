/*
 * Tests how the pupil's statistics in the store change. The first test holds an answer back until
 * another user is signed in, then looks at what the store has kept. The second passes sessions
 * straight to updateSessions and reads the result, without any request.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import type { SessionRecord } from '#app/core/domain/session-record';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from './game.api';
import { UserStatsService } from './user-stats.service';

it('what comes after the pupil has left is not kept for the next one', async () => {
  const answer = new Subject<unknown>();
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: OfflineModeService, useValue: {} },
      { provide: QlvoApi, useValue: { post: () => answer } },
    ],
  });
  const store = TestBed.inject(AppStore);
  store.user = { id: 1 };
  // firstValueFrom subscribes at once, so both requests start for user 1. A Subject doesn't
  // replay, so a later subscription would miss the answer.
  const asked = [
    firstValueFrom(TestBed.inject(UserStatsService).getHeatmap(1)),
    firstValueFrom(TestBed.inject(GameApi).soundCheckGames(1)),
  ];
  store.user = { id: 2 };
  answer.next([{ answers: '[]', total_score: 25, timestamp: '2026-12-01 10:00:00' }]);
  await Promise.all(asked);
  // getHeatmap compares the user ids again when the answer comes, and 1 is no longer 2, so it
  // returns the heat map without storing it.
  expect([store.userHeatmap, store.soundCheckGames]).toEqual([null, []]);
});

it('a game counts in every session for its mode that may be played now, also beyond the end', () => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: OfflineModeService, useValue: {} }],
  });
  const session = (id: number, games: number, further: Partial<SessionRecord> = {}) =>
    ({ id, number_of_games: games, game_type: 'garage', outside_school_hours: '0', ...further }) as SessionRecord;
  const before = {
    active: [
      session(1, 1),
      session(2, 5),
      session(3, 5, { end: '2020-01-01 09:00' }),
      session(4, 5, { game_type: 'studio' }),
    ],
    completed: [session(5, 0)],
  };
  // The 120 seconds count as 2 games. Session 1 goes from 1 to -1 and moves to the completed ones
  // as 1, ahead of session 5, which rises from 0 to 2. Session 3 has ended and session 4 is for
  // another mode, so both keep their 5.
  const { active, completed } = TestBed.inject(UserStatsService).updateSessions('garage', 120, before);
  const left = (sessions: SessionRecord[]) => sessions.map(({ id, number_of_games }) => [id, number_of_games]);
  expect([left(active), left(completed)]).toEqual([
    [
      [2, 3],
      [3, 5],
      [4, 5],
    ],
    [
      [1, 1],
      [5, 2],
    ],
  ]);
});
