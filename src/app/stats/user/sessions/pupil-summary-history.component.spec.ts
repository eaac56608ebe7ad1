/*
 * Runs the history component on two made-up sessions and checks what it emits for a download. The
 * stub answers with the earlier session first, so the expected order can only come from the
 * component's own sorting. The test subscribes before the first rendering, because the rows are
 * emitted as soon as they are loaded and a later listener would miss them.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { SessionService } from '#app/core/domain/session.service';
import { SessionApi } from '#app/core/net/endpoints/session.api';
import { CsvExport } from '#app/core/platform/csv-export';
import { PupilSummaryHistoryComponent } from './pupil-summary-history.component';

it("a pupil's sessions are handed on for a spreadsheet, the latest first, on the 24-hour clock", async () => {
  const session = { id: 1, start: '2024-03-01 09:00', numberOfGames: 4, avgTimeCorrect: 3456 };
  // The first session has 0 of 4 games, which gives 0% and the outcome 'error'. Its 3456 ms become
  // '3.5' seconds. The second has 3 of 4 games, hence 75%.
  const sessions = [
    { ...session, end: '2024-03-02 09:00', gameType: 'studio', gamesPlayed: 0, accuracy: 0.876 },
    { ...session, end: '2024-03-07 14:30', gameType: 'baseline', gamesPlayed: 3, accuracy: 0.58 },
  ];
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService({ lang: 'en' }),
      { provide: SessionApi, useValue: { userSessionsHistory: () => of(sessions) } },
      { provide: SessionService, useValue: { toLocalTime: (list: unknown) => list } },
    ],
  });
  // No title is given for 'studio', so that row must fall back to the capitalised mode, 'Studio'.
  TestBed.inject(TranslateService).setTranslation('en', { PLAY: { gameModeTitle: { baseline: 'Skills Check' } } });
  const fixture = TestBed.createComponent(PupilSummaryHistoryComponent);
  const told = vi.fn();
  fixture.componentInstance.csvSettingsChanged.subscribe(told);
  fixture.componentRef.setInput('user', { id: 1, firstName: 'Mila', lastName: 'Tarn' });
  await fixture.whenStable();

  // Accuracy is cut to whole per cent, not rounded.
  expect(told).toHaveBeenCalledOnce();
  expect(told.mock.calls[0][0]).toMatchObject({
    title: expect.stringMatching(/^Mila Tarn - /),
    data: [
      {
        endCsv: CsvExport.excelText('14:30 07/03/24'),
        gameType: 'Skills Check',
        completionCsv: '75%',
        accuracyCsv: '58%',
      },
      { gameType: 'Studio', outcome: 'error', avgSpeed: '3.5', accuracy: 87 },
    ],
  });
});
