/*
 * Checks the words that a poster and a presentation use for a battle. Both suites of cases start
 * from one minimal battle and override only the settings they are about. No translations are
 * loaded, so translated words appear as their keys, while names, dates and the deck's English
 * lines appear as they are.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import {
  BattleType,
  type Competition,
  type CompetitionGroup,
} from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { CompetitionPosterService } from './competition-poster.service';
import { SlideDeckService } from './slide-deck.service';

/**
 * Months count from 0, so 2 is March and the slide shows 03/03/25. The moment is built in the
 * local time zone of the machine that runs the test.
 */
const battle: Competition = {
  id: 1,
  name: 'Encore',
  settings: {},
  startTs: new Date(2025, 2, 3, 14, 5).getTime(),
  endTs: 0,
};

describe('what announces a battle', () => {
  // The two empty objects only satisfy injection; a test that reached a method of theirs would
  // throw.
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: QlvoApi, useValue: {} },
        { provide: NameDisplayService, useValue: {} },
      ],
    });
  });

  // Each row holds the battle's type, its groups and the expected line. In the third row the year
  // group is printed in capitals and the group's name `x` doesn't appear.
  it.each<[BattleType, CompetitionGroup[], string]>([
    [BattleType.MATHS, [{ bandId: 1, name: 'Kites' }, { yeargroup: 'Year 3' }], 'Kites, Year 3'],
    [
      BattleType.GENDERMATHS,
      [{ bandId: 1, name: 'Kites', gender: 'm' }],
      'ruzaPoster.boysVsGirlsIn Kites (competition.boys)',
    ],
    [
      BattleType.TEACHERYEARGROUP,
      [{ roleId: RoleId.Teacher }, { yeargroup: 'Year 3', name: 'x' }],
      'ruzaPoster.teachersVs YEAR 3',
    ],
    [BattleType.TEACHERMATHS, [{ roleId: RoleId.Teacher }], 'competition.allTeachers'],
  ])('names the sides of a battle of type %i on the poster', (battleType, groups, line) => {
    expect(
      TestBed.inject(CompetitionPosterService).getBandsToPrintText({ ...battle, settings: { battleType } }, groups),
    ).toBe(line);
  });

  // Lines start at 40% and go down by 5% each. After STARTS and ENDS the limit is third, at 40 + 2
  // × 5 = 50%; with the restricted times before it, it is fourth, at 55%.
  it.each([
    [false, '50%'],
    [true, '55%'],
  ])('puts the daily limit below the rules before it', (restrictedTimes, y) => {
    const deck = TestBed.inject(SlideDeckService).createBattlePresentation({
      ...battle,
      restrictedTimes,
      dailyLimitEnabled: true,
      dailyLimitMinutes: 30,
    });
    // The rules are on the second slide. The filter drops elements without `parts`, such as the
    // icon.
    const lines = deck.slides[1].elements.filter((element) => element.type === 'styledText');
    const told = lines.map((line) => [line.y, line.parts.map(({ text }) => text).join('')]);
    expect([told[0], told.at(-1)]).toEqual([
      ['40%', 'STARTS: 03/03/25 at 14:05'],
      [y, 'DAILY MINUTE LIMIT: 30'],
    ]);
  });
});
