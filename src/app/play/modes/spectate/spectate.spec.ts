/*
 * Checks the board's ranking as a plain function, and the final table through its rendered cells,
 * starting from the dialog body so that handing the players on is covered too.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { LanguageService } from '#app/shell/i18n/language.service';
import { boardRows } from './spectate-board';
import { SpectateResultsComponent } from './spectate-results.component';

describe('a watched game', () => {
  // Cleo and Dev tie on both counts, Bo differs from them in wrong answers alone, and Eli has no
  // counts, which are read as 0.
  const players = [
    { id: 1, n: 'Ada', c: 6 },
    { id: 2, n: 'Bo', c: 12, w: 3 },
    { id: 3, n: 'Cleo', c: 12, w: 1 },
    { id: 4, n: 'Dev', c: 12, w: 1 },
    { id: 5, n: 'Eli' },
  ];

  it('ranks equal scores alike, and measures the bars by the best', () => {
    expect(boardRows(players).map(({ position, vorlname, width }) => `${position} ${vorlname} ${width}`)).toEqual([
      '1 Cleo 100%',
      '1 Dev 100%',
      '2 Bo 100%',
      '3 Ada 50%',
      '4 Eli 0 0 0%',
    ]);
  });

  it('has a final table with speeds', async () => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: LanguageService, useValue: { currentLocale: () => 'de-DE' } }],
    });
    const fixture = TestBed.createComponent(SpectateResultsComponent);
    fixture.componentRef.setInput('gameUsers$', of([players[4], { id: 6, n: 'Fay', c: 24, w: 2 }]));
    const cells = () => [...fixture.nativeElement.querySelectorAll('td')].map((cell) => cell.textContent.trim());
    // 60 / 24 gives 2.50 seconds, which German format writes as 2,5; no correct answers give a
    // dash. Eli goes in first, so the sorting is tested as well.
    await vi.waitFor(() => expect(cells().join(' ')).toBe('1 Fay 24 2 2,5 2 Eli 0 0 -'), 5000);
  });
});
