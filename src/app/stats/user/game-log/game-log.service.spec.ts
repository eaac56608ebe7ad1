/*
 * Checks how the game log's service moves its filter and what it writes to its file, with a fake
 * endpoint and a fake file saver in place of the real ones. `setUp` leaves the log on its third
 * page in March 2026. The tests then change the filter or download, and read `filter()` or the
 * saved file.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { GameLogService } from './game-log.service';

/** A game of Jamming with × alone, which has a letter of its own. */
const game = { id: 1, createdAt: 1_773_500_000, gameType: 'k', length: 1, time: 5, correct: 18, incorrect: 2 };

function setUp() {
  const games = Array.from({ length: 23 }, () => game);
  // Cuts pages as the service counts them, from 0: with ten on a page, page 2 holds games 21 to
  // 23.
  const gameLog = async ({ page, pageSize }: { page: number; pageSize: number }) => ({
    total: games.length,
    data: games.slice(page * pageSize, (page + 1) * pageSize),
  });
  const save = vi.fn<FileSaverService['save']>();
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: UserApi, useValue: { gameLog } },
      { provide: FileSaverService, useValue: { save } },
    ],
  });
  const log = TestBed.inject(GameLogService);
  log.resetUser({ id: 7, first_name: 'Mila', last_name: 'Tarn' });
  log.filterByMonth(new Date(2026, 2, 14));
  // Has to come after the month is set, since that goes back to page 0.
  log.emilFilterChange({ page: 2 });
  return { log, save };
}

describe('the game log', () => {
  it.each<[string, (log: GameLogService) => void]>([
    ['day', (log) => log.filterByDay({ startTs: 0, endTs: 86_400 })],
    ['type', (log) => log.emilFilterChange({ gameType: 'g' })],
    ['range', (log) => log.startDateChanged(new Date())],
  ])('goes to its first page with another %s', (_, change) => {
    const { log } = setUp();
    change(log);
    expect(log.filter().page).toBe(0);
  });

  it("takes in a range's last day, and returns to the calendar's whole month", () => {
    const { log } = setUp();
    log.startDateChanged(new Date(2026, 0, 5));
    log.endDateChanged(new Date(2026, 0, 9));
    expect(log.filter().endTs).toEqual(new Date(2026, 0, 10));
    // Choosing dates leaves the service's month alone, so March comes back here and not January.
    log.clearFilter();
    expect(log.filter()).toMatchObject({ startTs: new Date(2026, 2, 1), endTs: new Date(2026, 3, 1) });
  });

  it('writes the games of all pages into its file', async () => {
    const { log, save } = setUp();
    await log.downloadCsv();
    const [file, name] = save.mock.calls[0];
    const lines = (await file.text()).split('\r\n');
    // One line of headings and 23 games make 24, though the log stood on page 2.
    expect([name, lines.length]).toEqual(['Mila Tarn.csv', 24]);
    // The hour and the day may differ with the time zone, so the pattern leaves them open. 1
    // minute and 5 seconds give "1m 5s", and 18 right and 2 wrong answers give 20.
    expect(lines[23]).toMatch(/^="1\d-03-2026 [\d:]{8}",Jamming,1m 5s,18,20$/);
  });
});
