/*
 * Checks which part of a score row names a pupil's side: the class, the custom group or the year.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { CompetitionUserScore } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { GroupFormatter } from './group-formatter';

/**
 * Every row keeps this role and year, so the first two cases also prove that a class and a custom
 * group win over them.
 */
const pupil = { userId: 1, roleId: RoleId.Student, yeargroup: 'Year 4', total: 5 };

it.each<[string, Partial<CompetitionUserScore>]>([
  ['Robins (competition.girls)', { bandId: 1, groupName: 'Robins', gender: 'f' }],
  ['Chess Club', { bandId: null, customGroupId: 7, customGroupName: 'Chess Club' }],
  ['Year 4', { bandId: null }],
])("names a pupil's side: %s", (side, row) => {
  // No translations are loaded, so the translate service gives back the key itself. That is why
  // the first case expects competition.girls in its text.
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  expect(TestBed.inject(GroupFormatter).getUserScoreGroupName({ ...pupil, ...row })).toBe(side);
});
