/*
 * Works out the table of figures that sets the groups side by side. Each row pairs a label with a
 * function that reads one figure from a group, and that function is then run over the groups in
 * their order. Some figures come ready from the aggregates, others are worked out from the list of
 * pupils.
 */
import type { ClassPupilUsage, ClassWellbeingBlock } from '#app/core/net/endpoints/staff/wellbeing-records';

/** Turns the minutes of the whole period into minutes for each week. */
export const perWeek = (minutes: number, windowDays: number): number => Math.round((minutes * 7) / windowDays);

type Minutes = 'totalMins' | 'inSchoolMins' | 'outSchoolMins';

/** Rows of figures that compare the groups, with one value for each group. */
export function summaryRows(
  blocks: readonly ClassWellbeingBlock[],
  windowDays: number,
): { label: string; values: (string | number)[] }[] {
  // Without groups there is no table, rather than labels with nothing beside them.
  if (!blocks.length) return [];
  const average = (pupils: readonly ClassPupilUsage[], key: Minutes) =>
    pupils.length ? pupils.reduce((sum, pupil) => sum + pupil[key], 0) / pupils.length : 0;
  // Averages first and rounds last: pupils with 90 and 180 minutes in 90 days average 135, which
  // is 10.5 a week and shows as 11.
  const minutes =
    (key: Minutes) =>
    ({ perPupil }: ClassWellbeingBlock) =>
      perWeek(average(perPupil, key), windowDays);
  // A missing median or share counts as 0, but a missing ratio shows a dash, since 0 would look
  // like a measured ratio.
  const rows: [string, (block: ClassWellbeingBlock) => string | number][] = [
    ['Pupils', ({ group }) => group.pupilCount],
    ['Avg mins/week — total', minutes('totalMins')],
    ['Avg mins/week — in school', minutes('inSchoolMins')],
    ['Avg mins/week — out of school', minutes('outSchoolMins')],
    [
      'Median mins/active day (school days)',
      ({ aggregates }) => aggregates.perDayStats.find(({ dayType }) => dayType === 'school_day')?.median ?? 0,
    ],
    [
      '% of play time in school',
      ({ aggregates }) => aggregates.timeOfDay.find(({ period }) => period === 'during_school')?.pctTime ?? 0,
    ],
    ['Dwell span:play ratio', ({ aggregates }) => aggregates.dwell.spanToPlayRatio ?? '–'],
    ['% of class who bought in shop', ({ aggregates }) => aggregates.shop.pctBought],
    [
      'Pupils with heavy out-of-school days',
      ({ perPupil }) => perPupil.filter(({ heavyOutOfSchoolDays }) => heavyOutOfSchoolDays > 0).length,
    ],
  ];
  return rows.map(([label, valueOf]) => ({ label, values: blocks.map(valueOf) }));
}
