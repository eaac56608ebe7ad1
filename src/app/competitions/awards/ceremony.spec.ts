/*
 * Tests how scores become podium places, how places become slides and boxes, and how the service
 * names the players. The first tests call the plain functions; the last one runs
 * CompetitionAwardsService on a stubbed API and name format.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { ceremonySlides, getPodiumElements, getPodiumResults } from './ceremony';
import { CompetitionAwardsService } from './competition-awards.service';

/**
 * The order of the arguments gives the position, so the first name takes position 0, the first
 * place.
 */
const places = (...names: string[]) => names.map((name, position) => ({ name, position }));

describe('the award ceremony', () => {
  it('lets equal scores share a place', () => {
    // The letters follow the rows: B and D share 12, C has 10 and A has 9. E, with 8, is the
    // fourth different value and gets no place.
    const rows = [9, 12, 10, 12, 8].map((userAvg, index) => ({ userAvg, displayName: 'ABCDE'[index] }));
    expect(getPodiumResults(rows, 'userAvg')).toEqual(places('B & D', 'C', 'A'));
  });

  it('reveals the places that there are, the last first', () => {
    const slides = ceremonySlides({ podiumGroups: places('A', 'B'), podiumUsers: [] });
    // Shortens each slide to the number in its picture's file name, followed by the names it
    // reveals.
    const told = slides.map(({ background, revealed = [] }) => [
      /awards(.+)\./.exec(background)?.[1],
      ...revealed.map(({ name }) => name),
    ]);
    // Two groups call for picture 3-1 and three slides: empty, second place, both places. Without
    // players their podium still gets its one empty slide.
    expect(told).toEqual([['1'], ['2'], ['3-1'], ['3-1', 'B'], ['3-1', 'B', 'A'], ['4'], ['5']]);
  });

  it('sets a name of more than 20 characters smaller and higher', () => {
    // 21 letters are over the limit, so y moves from 41 to 37; 20 letters are not, and y stays at
    // 51.
    expect(getPodiumElements(places('a'.repeat(21), 'b'.repeat(20)), 2)).toMatchObject([
      { fontSize: 50, x: '52%', y: '37%', h: '24%' },
      { fontSize: 60, x: '25%', y: '51%', h: '20%' },
    ]);
  });

  it.each([
    ['both', 'Mila Tarn'],
    ['initial', 'Mila T'],
    ['vorl', 'Riff'],
  ])('ranks players by their totals, and names them as the format "%s" allows', async (format, name) => {
    const mila = { firstName: 'Mila', lastName: 'Tarn', vorlname: 'Riff' };
    // The totals are out of order on purpose. 7 comes first under the formatted name, 3 comes
    // second but is anonymised, and 0 earns no place at all.
    const results = [
      { ...mila, total: 3, anonymise: true },
      { ...mila, total: 7 },
      { ...mila, total: 0 },
    ];
    const api = {
      getRecurringUserScores: async () => ({ results }),
      getRecurringGroupScores: async () => ({ results: [] }),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: CompetitionApi, useValue: api },
        { provide: NameDisplayService, useValue: { current: () => format } },
      ],
    });
    const { podiumUsers } = await TestBed.inject(CompetitionAwardsService).loadPodiumData({} as Competition);
    // No translations are loaded, so the hidden player appears under the bare translation key.
    expect(podiumUsers).toEqual(places(name, 'competition.pupilIsHidden'));
  });
});
