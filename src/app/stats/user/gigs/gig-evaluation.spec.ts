/*
 * Checks the judging of a gig's levels by score and speed, and the choice of the levels that a gig
 * is judged by. The first part calls the plain functions with made-up answers; the second asks
 * `GigResultsService` with two fake endpoints that return different levels.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import type { GigLevel } from '#app/core/domain/play/gig-level';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { evaluateGig, type GigAnswer, tableToPractise } from './gig-evaluation';
import { GigResultsService } from './gig-results.service';

/**
 * With a threshold of 1, the single right answer to a table is just enough for the score.
 */
const levels = Array<GigLevel>(11).fill({ leftTables: [], rightTables: [], questionCount: 1, pass_threshold: 1 });

/** One quick, right answer to each table from 1 to 12, but for what is said of the table 2. */
const gig = (two: Partial<GigAnswer>): GigAnswer[] =>
  Array.from({ length: 12 }, (_, place) => ({
    var1: 3,
    var2: String(place + 1),
    response: 0,
    is_correct: 'y',
    time: '2000',
    ...(place === 1 && two),
  }));

describe('a gig', () => {
  // Less than 5 seconds pass. What is shown is cut and not rounded, so that 4.96 doesn't read as 5.
  it.each([
    [{}, 2, null],
    [{ time: 4960 }, 4.9, null],
    [{ time: 5000 }, 5, 2],
    [{ is_correct: 'n' }, null, 2],
  ])('with %o at the table 2 shows %s and leaves %s to practise', (two, speed, table) => {
    // If the only answer is wrong, the average is 0 / 0, which is NaN: no speed is shown, and the
    // level isn't passed.
    const results = evaluateGig(gig(two), levels);
    expect(results[1].avgSpeed).toBe(speed);
    expect(tableToPractise(results)).toBe(table);
  });

  it("of somebody else is judged by the organisation's levels, not by the viewer's", async () => {
    // A list of its own, so that `toBe` can tell by identity which endpoint the levels came from.
    const own = levels.slice(0, 1);
    TestBed.configureTestingModule({
      providers: [
        { provide: OrgApi, useValue: { gigConfig: () => of({ settings: { levels } }) } },
        { provide: GameApi, useValue: { userAutoscheduleData: () => of({ gig: { settings: { levels: own } } }) } },
      ],
    });
    // This user has no `autoSchedule` yet, so the first call has to fetch it and keep it in the
    // store.
    TestBed.inject(AppStore).user = { id: 1 };
    const results = TestBed.inject(GigResultsService);
    expect(await results.levelsOf(1)).toBe(own);
    expect(await results.levelsOf(2)).toBe(levels);
  });
});
