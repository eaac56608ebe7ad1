/*
 * Checks that the service saves the right table, records a download only after the file is saved,
 * and rejects with a distinct message for each problem. Session, CSV and log services are mocks,
 * so the cases steer what the server and the file system answer. No translations are loaded: a key
 * comes back as its own text, which is why the expected messages are keys.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { SessionService } from '#app/core/domain/session.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { CsvExport } from '#app/core/platform/csv-export';
import { SessionDownloadError, SessionDownloadService, sessionRow } from './session-download.service';

describe('SessionDownloadService', () => {
  const noteDownload = vi.fn();
  const getSessionResults$ = vi.fn();
  const save = vi.fn(() => Promise.resolve());
  let downloads: SessionDownloadService;

  beforeEach(() => {
    // The mocks are shared by all cases. Without this, calls of an earlier case would break the
    // checks that nothing was saved or recorded.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SessionService, useValue: { getSessionResults$ } },
        { provide: CsvExport, useValue: { downloadCsv: save } },
        { provide: LogApi, useValue: { noteDownload } },
      ],
    });
    downloads = TestBed.inject(SessionDownloadService);
  });

  const data = [{ name: 'Aria', speed: 2 }];
  const errors = 'SESSION_DOWNLOAD.errors';

  it('saves the rows and records whose they are', async () => {
    const logTeacherAction = { category: 'Heatmap', userIds: [7, 8] };
    expect(await downloads.download({ data, cols: ['name', 'speed'], title: 'Speeds', logTeacherAction })).toBe(true);
    // Without display names the column names also serve as headings.
    expect(save).toHaveBeenCalledWith(data, 'Speeds', ['name', 'speed'], ['name', 'speed']);
    expect(noteDownload).toHaveBeenCalledExactlyOnceWith('Heatmap', [7, 8]);
    // The third argument says that the table is still loading: that gives false, not an error.
    expect(await downloads.download({ data, cols: ['name'] }, false, true)).toBe(false);
  });

  it('fails, and records nothing, when the file was not saved', async () => {
    // Holds for one call only, so later cases save again.
    save.mockRejectedValueOnce(new Error('full'));
    const logTeacherAction = { category: 'Heatmap', userIds: [7] };
    await expect(downloads.download({ data, cols: ['name'], logTeacherAction })).rejects.toThrow('csvGenerationFailed');
    expect(noteDownload).not.toHaveBeenCalled();
  });

  it.each([
    [{ cols: ['name'] }, 'noData'],
    [{ data }, 'missingColumnConfig'],
    [{ data, cols: ['name', 'speed', 'id'], colsDisplayNames: ['Name', 'Speed'] }, 'columnMismatch'],
  ])('refuses %j before anything is saved', async (settings, name) => {
    await expect(downloads.download(settings)).rejects.toThrow(new SessionDownloadError(`${errors}.${name}`));
    expect(save).not.toHaveBeenCalled();
  });

  // The id 0 is refused before the server is asked, so its reply plays no part. The others fail in
  // turn on a missing session, a session without pupils and a failed request.
  it.each([
    [0, of(null), 'invalidSessionId'],
    [5, of(null), 'sessionNotFound'],
    [5, of({ users: [] }), 'noUserData'],
    [5, throwError(() => new Error('gone')), 'fetchFailed'],
  ])('session %i: %s', async (id, reply, name) => {
    getSessionResults$.mockReturnValue(reply);
    await expect(downloads.downloadBySessionId(id)).rejects.toThrow(`${errors}.${name}`);
  });

  it('works out the figures of a pupil', () => {
    const pupil = { games_played: 3, avg_time_correct: 1500, total_correct_answers: 7, total_answers: 9 };
    // 3 of 4 games are 75 %, 1500 ms are 1.50 seconds, and 7 of 9 answers are 77.8, rounded to 78.
    expect(sessionRow(pupil, 4)).toMatchObject({
      gamesPlayed: '3 / 4',
      completed: '75 %',
      avgTimeCorrect: '1.50',
      accuracy: '78',
    });
    // Without games there is no share to work out, so "completed" stays empty instead of showing
    // NaN.
    expect(sessionRow({}, 0)).toMatchObject({
      gamesPlayed: '0 / 0',
      completed: '',
      avgTimeCorrect: '0',
      accuracy: '0',
    });
  });
});
