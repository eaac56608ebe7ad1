/*
 * Tests which tables an Arena game asks, and that a game rebuilt with fresh statistics replaces
 * the first one only during the countdown.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, NEVER, Subject } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { PlayService } from '#app/game/engine/play.service';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { ArenaComponent } from './arena.component';
import { arenaTables, defaultArenaTables } from './arena-tables';

describe('the Arena', () => {
  // The teacher with an empty list falls through to the scheduled [5], while the one without a
  // list gets the class's [4]: only a missing list lets an adult use the band.
  it.each([
    ['a pupil in a class', true, [3], [4], [4]],
    ['a pupil in a class without tables', true, [3], [], defaultArenaTables],
    ['a pupil in the whole school', true, [3], null, [3]],
    ['a teacher with an empty list', false, [], [4], [5]],
    ['a teacher without a list', false, undefined, [4], [4]],
  ])('asks the right tables of %s', (_who, isStudent, activeTables, tables, asked) => {
    const store = { isStudent, user: { activeTables }, userStats: { scheduledTables: [5] } } as unknown as AppStore;
    // A null list means no band at all, but an empty array is truthy and gives a band without
    // tables.
    expect(arenaTables(store, tables && { id: 1, name: 'Robins', tables })).toEqual(asked);
  });

  it.each([
    ['countdown', 2],
    ['game', 1],
  ])('takes a build that comes late only before play: in the %s', async (stage, games) => {
    // The heatmap holds back the second build until the test lets it answer.
    const [heatmap$, stage$] = [new Subject<object>(), new BehaviorSubject({ stage: 'countdown' })];
    const setupGame = vi.fn(() => ({ stage$, music$: NEVER, results$: NEVER, updateAnswerDetails$: NEVER }));
    const userStats = {
      updateScheduledTables: async () => undefined,
      getHeatmap: () => heatmap$,
      getLiveQuestionCache: async () => ({}),
      lowestHeatmapTableFacts: () => [],
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: PlayService, useValue: { setupGame, getGameKey: () => 's-1_990' } },
        { provide: UserStatsService, useValue: userStats },
      ],
    }).overrideTemplate(ArenaComponent, '');
    const activeStage = { timestamp: 990, users$: NEVER, band$: new BehaviorSubject(null) };
    // Must come before the component is created, since that takes its stage at once and leaves the
    // page without one. Without a user there would be no second build.
    Object.assign(TestBed.inject(AppStore), { user: { id: 1 }, userSessions: { active: [] }, activeStage });
    TestBed.createComponent(ArenaComponent);
    // The first build has to be shown before the stage moves on, or there would be no running game
    // to protect.
    await vi.waitFor(() => expect(setupGame).toHaveBeenCalledOnce());

    stage$.next({ stage });
    heatmap$.next({});
    // Lets the pending promises of the second build settle. Otherwise the count of 1 would pass
    // merely for being read too early.
    await new Promise((resolve) => setTimeout(resolve));
    expect(setupGame).toHaveBeenCalledTimes(games);
  });
});
