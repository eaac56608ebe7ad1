/*
 * Checks what a repeating battle turns into: the dates it gets, where it ends after a move, what
 * its form value becomes and what the teacher is told after a save. The date functions run
 * directly on local times, while the services come from TestBed with fakes for the snackbar, the
 * storage and the server calls. The second group deals with drafts and the creation of battles,
 * and settles promises by hand where something has to change midway.
 */
import { TestBed } from '@angular/core/testing';
import { RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { CompetitionDraftService } from './competition-draft.service';
import { type Recurrence, transformFormValue } from './competition-payload';
import { CompetitionService } from './competition.service';
import { calculateRecurringDates, lastDayAfterMove } from './recurrence';
import { RecurringChangesService } from './recurring-changes.service';
import { SnackbarService } from './snackbar.service';

const { Day, Week, Month } = RecurringPeriod;
/**
 * A time without an offset is read in the device's zone, as the date functions do, so the expected
 * values hold in whatever zone the tests run.
 */
const at = (time: string) => new Date(time).getTime();
const hour = 3_600_000;

describe('a series of battles', () => {
  // Each step starts from the date before it: 31 January plus a month overflows to 3 March, and
  // the next battle is then on 3 April, not back on the 31st. The limit is inclusive to the
  // minute, so 08:59 drops the battle of 09:00. Without a period the next date is Infinity and the
  // loop ends at once.
  it.each([
    [Week, '2024-01-01T09:00', '2024-01-15T09:00', ['2024-01-08T09:00', '2024-01-15T09:00']],
    [Week, '2024-01-01T09:00', '2024-01-15T08:59', ['2024-01-08T09:00']],
    [Month, '2025-01-31T09:00', '2025-04-30T00:00', ['2025-03-03T09:00', '2025-04-03T09:00']],
    [Day, '2025-03-29T09:00', '2025-03-31T09:00', ['2025-03-30T09:00', '2025-03-31T09:00']],
    [null, '2024-01-01T09:00', '2025-01-01T09:00', []],
  ])('of period %s from %s until %s', (period, start, until, starts) => {
    expect(calculateRecurringDates(at(start), at(start) + hour, period, at(until))).toEqual(
      starts.map((time) => ({ start: at(time), end: at(time) + hour })),
    );
  });

  // The number of later battles is what stays. From 1 January until 15 January there are two
  // weekly ones, so a start on 3 January at 14:00 ends two weeks on, on the 17th at 14:00. The
  // monthly row has three, which takes 20 February to 20 May.
  it.each([
    [Week, '2024-01-15T23:59', '2024-01-03T14:00', '2024-01-17T14:00'],
    [Week, '2024-01-15T23:59', '2023-12-31T09:00', '2024-01-14T09:00'],
    [Month, '2024-04-01T23:59', '2024-02-20T09:00', '2024-05-20T09:00'],
  ])('of period %s until %s that moves to %s ends on %s', (period, until, start, end) => {
    expect(lastDayAfterMove(at('2024-01-01T09:00'), at(start), period, at(until))).toEqual(new Date(end));
  });

  it('lasts to the end of its last day, and is none once it is switched off', () => {
    const value = { recurringPeriod: Week, recurringUntilTs: new Date('2025-03-10T07:00'), openResults: true };
    expect(transformFormValue({ ...value, recurring: true }).recurringUntilTs).toBe(at('2025-03-10T23:59:59.999'));
    expect(transformFormValue(value)).toMatchObject({ recurringPeriod: null, recurringUntilTs: null, startTs: null });
    // Needs its own check, since toMatchObject ignores properties that it doesn't list.
    expect(transformFormValue(value)).not.toHaveProperty('openResults');
  });

  const daily = (from: string, until: string): Recurrence => ({
    recurring: true,
    recurringPeriod: Day,
    recurringUntilTs: at(until),
    startTs: at(from),
    endTs: at(from) + hour,
  });
  // Five battles and three, so four and two later ones. The year 2999 keeps their starts ahead of
  // the clock, so stopping such a series counts them all as deleted.
  const [five, three] = ['05', '03'].map((day) => daily('2999-01-01T09:00', `2999-01-${day}T23:00`));
  // The last row stops a series whose battles have all begun: none counts as deleted, and since
  // the series was switched off, no "changes saved" appears either.
  it.each<[Recurrence, Recurrence, unknown[][]]>([
    [{}, five, [['competition.battlesCreated', { count: 4 }]]],
    [five, three, [['competition.battlesDeleted', { count: 2 }]]],
    [five, five, [['competition.changesSaved']]],
    [three, { ...three, recurring: false }, [['competition.battlesDeleted', { count: 2 }]]],
    [daily('2020-01-01T09:00', '2020-01-05T23:00'), {}, []],
  ])('tells what change %# has done', (previous, current, told) => {
    const showMessage = vi.fn();
    TestBed.configureTestingModule({ providers: [{ provide: SnackbarService, useValue: { showMessage } }] });
    TestBed.inject(RecurringChangesService).handleRecurringChanges(previous, current);
    expect(showMessage.mock.calls).toEqual(told);
  });
});

describe('the draft of a battle', () => {
  const storage = { getItem: vi.fn(), removeItem: vi.fn(), storeJson: vi.fn() };
  const createCompetition = vi.fn();
  beforeEach(() => {
    // The reset also drops a rejection set by an earlier test, and starts the count of removals at
    // zero.
    storage.removeItem.mockReset().mockResolvedValue(undefined);
    createCompetition.mockReset().mockResolvedValue({ id: 7 });
    TestBed.configureTestingModule({
      providers: [
        { provide: StorageService, useValue: storage },
        { provide: CompetitionApi, useValue: { createCompetition } },
      ],
    });
    Object.assign(TestBed.inject(AppStore), { org: { id: 101 }, user: { id: 1 } });
  });

  // A draft of another organisation is hidden but kept; only text that can't be parsed is removed.
  it.each([
    ['{"organisation_id":101}', true, 0],
    ['{"organisation_id":102}', false, 0],
    ['{"organis', false, 1],
  ])('stored as %s', async (text, isOffered, removals) => {
    storage.getItem.mockResolvedValue(text);
    expect(await TestBed.inject(CompetitionDraftService).hasDraft()).toBe(isOffered);
    expect(storage.removeItem).toHaveBeenCalledTimes(removals);
  });

  it('that is begun while a battle is being made of another outlives that one', async () => {
    storage.getItem.mockResolvedValue('{"organisation_id":101}');
    const drafts = TestBed.inject(CompetitionDraftService);
    // Gets the promise's resolve once turnInto runs the callback. Until then it does nothing, so
    // calling it too early would leave that promise open.
    let answer = () => {};
    const making = drafts.turnInto(() => new Promise<void>((resolve) => (answer = resolve)));
    expect(await drafts.hasDraft()).toBe(false);
    drafts.saveChanges(true);
    await drafts.saveDraft({ name: 'Another' });
    answer();
    await making;
    expect(await drafts.hasDraft()).toBe(true);
    expect(storage.removeItem).not.toHaveBeenCalled();
  });

  // The battle exists by the time the draft is cleared, so its result has to come through although
  // the removal rejects.
  it("that can't be cleared doesn't make a created battle a failure", async () => {
    storage.removeItem.mockRejectedValue(new Error('timed out'));
    expect(await TestBed.inject(CompetitionService).createCompetition({})).toEqual({ id: 7 });
  });

  it("that failed isn't made again by the next user of the device", async () => {
    // Fails only once: a second call would give a battle, and the expected rejection would not
    // come.
    createCompetition.mockRejectedValueOnce({ status: 503 });
    const triesAgain = vi.fn().mockResolvedValue(true);
    const making = TestBed.inject(CompetitionService).createCompetition({}, triesAgain);
    // Runs before the rejection can be handled, as nothing has been awaited yet; the failure thus
    // meets another user than the one who began.
    TestBed.inject(AppStore).user = { id: 2 };
    await expect(making).rejects.toEqual({ status: 503 });
    expect(triesAgain).not.toHaveBeenCalled();
  });
});
