/*
 * Checks which class ArenaChoice picks by itself, and what it publishes when tables come late or
 * not at all. Each test goes through `open`, which fills the store, injects the service and waits
 * for the default choice. The source of tables is one shared mock, so a test sets its answer
 * before the press that needs it.
 */
import { TestBed } from '@angular/core/testing';
import { of, Subject, throwError } from 'rxjs';
import { BandService } from '#app/core/domain/band.service';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { defaultArenaTables } from '#app/play/modes/arena/arena-tables';
import { ArenaChoice } from './arena-choice';

describe('ArenaChoice', () => {
  const [maths, form] = [Object.freeze({ id: 1, name: 'Robins' }), Object.freeze({ id: 2, name: '4R' })];
  const pastoralTables = vi.fn();

  async function open(state: object): Promise<ArenaChoice> {
    TestBed.configureTestingModule({
      providers: [
        ArenaChoice,
        { provide: GameApi, useValue: { pastoralTables } },
        { provide: BandService, useValue: { loadStoreUserBands: async () => undefined } },
      ],
    });
    // `state` is assigned last, so a case can also override the organisation or the scheduled
    // tables.
    Object.assign(
      TestBed.inject(AppStore),
      { org: { id: 9, name: 'Home' }, userStats: { scheduledTables: [5] } },
      state,
    );
    const choice = TestBed.inject(ArenaChoice);
    await choice.selectDefaultBand();
    return choice;
  }

  // Vitest would call a function returned from this hook as a cleanup, and the mock is a function;
  // `void` prevents that.
  beforeEach(() => void pastoralTables.mockReset().mockReturnValue(of([])));

  it.each([
    ['a pupil', { isStudent: true, studentMaths: maths }, 'maths', { ...maths, tables: [5] }],
    ['a pupil without a class', { isStudent: true }, 'wholeSchool', null],
    ['a child', { isStudent: true, isFamily: true }, 'pastoral', { id: 9, name: 'Home', tables: defaultArenaTables }],
    [
      'a teacher',
      {
        bands: [
          { ...form, band_type: 'maths' },
          { ...maths, band_type: 'maths', favourite: true },
        ],
      },
      'maths',
      { ...maths, tables: [5] },
    ],
    [
      'a form teacher',
      { bands: [{ ...form, band_type: 'pastoral', tables: [3] }] },
      'pastoral',
      { ...form, tables: [3] },
    ],
  ])('begins with what %s most likely wants', async (_who, state, arena, band) => {
    // The teacher's favourite stands second in the list, which shows that it beats the first
    // class. The form teacher's class brings its own tables, so the mock isn't asked.
    const choice = await open(state);
    expect([choice.userArena(), choice.selectedBand$.value]).toEqual([arena, band]);
  });

  it('joins the class that was pressed last, whether its tables come late or never', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const choice = await open({ isStudent: true, studentMaths: maths, studentPastoral: form });
    pastoralTables.mockReturnValue(throwError(() => new Error('down')));
    await choice.arenaBand('pastoral');
    expect(choice.selectedBand$.value).toEqual({ ...form, tables: defaultArenaTables });

    const late = new Subject<number[]>();
    pastoralTables.mockReturnValue(late);
    const first = choice.arenaBand('pastoral');
    await choice.arenaBand('maths');
    // By now maths is selected, so the pastoral choice resumes, finds itself outdated and
    // publishes nothing.
    late.next([7]);
    await first;
    expect(choice.selectedBand$.value?.id).toBe(maths.id);
  });
});
