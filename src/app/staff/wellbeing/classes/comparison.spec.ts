/*
 * Checks the figures and charts of a comparison on small groups built by hand, without a component
 * or a canvas. The builders fill in just what the tested functions read and cast the rest away.
 * The cases lean on the edges: a group without pupils, no groups, and groups that have different
 * days, games and hours.
 */
import type { ClassPupilUsage, ClassWellbeingBlock } from '#app/core/net/endpoints/staff/wellbeing-records';
import { dailyPlayChartConfig, gameMixChartConfig, hourProfileChartConfig } from './comparison-charts';
import { perWeek, summaryRows } from './comparison-summary';

const pupil = (totalMins: number, heavyOutOfSchoolDays = 0) =>
  ({ totalMins, inSchoolMins: totalMins, outSchoolMins: 0, heavyOutOfSchoolDays }) as ClassPupilUsage;

/**
 * Starts with empty lists; what is passed in "more" replaces a whole list. The pupils stay empty
 * whatever pupilCount says, so a test that needs them adds them itself.
 */
function block(name: string, pupilCount: number, more: Partial<ClassWellbeingBlock['aggregates']> = {}) {
  const aggregates = {
    dailyPlay: [],
    timeOfDay: [],
    hourProfile: [],
    gameMix: [],
    shop: { monthly: [], pctBought: 0 },
    dwell: { spanToPlayRatio: null },
    perDayStats: [],
    ...more,
  };
  return { group: { ref: name, name, pupilCount }, aggregates, perPupil: [] } as ClassWellbeingBlock;
}

/**
 * Leaves out colours and other styling, so these can change without breaking the tests.
 */
const seriesOf = ({ data }: ReturnType<typeof gameMixChartConfig>) => ({
  labels: data.labels,
  values: data.datasets.map((set) => set.data),
});

it('turns minutes of the window into whole minutes a week', () => {
  // 450 × 7 / 90 is exactly 35, while 45 × 7 / 30 is 10.5 and rounds up to 11.
  expect([perWeek(450, 90), perWeek(45, 30), perWeek(0, 60)]).toEqual([35, 11, 0]);
});

it('sums up each group, also one without pupils', () => {
  // The minutes average 135, or 10.5 a week, hence 11 below. One of the two pupils has heavy days;
  // the number of such days, 3, must not be added up.
  const full = { ...block('A', 2), perPupil: [pupil(90), pupil(180, 3)] };
  const rows = Object.fromEntries(summaryRows([full, block('B', 0)], 90).map(({ label, values }) => [label, values]));
  expect(rows).toMatchObject({
    Pupils: [2, 0],
    'Avg mins/week — total': [11, 0],
    'Dwell span:play ratio': ['–', '–'],
    '% of play time in school': [0, 0],
    'Pupils with heavy out-of-school days': [1, 0],
  });
  expect(summaryRows([], 90)).toEqual([]);
});

it('draws every group over the same categories', () => {
  const day = (date: string, outSchoolMins: number) => ({ date, inSchoolMins: 1, outSchoolMins });
  const one = block('A', 3, {
    dailyPlay: [day('2026-03-02', 9)],
    gameMix: [
      { label: 'Studio', pctTime: 60 },
      { label: 'Garage', pctTime: 40 },
    ],
    hourProfile: [
      { hour: 9, minutes: 1 },
      { hour: 10, minutes: 2 },
    ],
  });
  // This group has minutes on 1 March but no pupils, so its line must still be 0 on both days.
  const other = block('B', 0, {
    dailyPlay: [day('2026-03-01', 4)],
    gameMix: [
      { label: 'Arena', pctTime: 70 },
      { label: 'Studio', pctTime: 30 },
    ],
    hourProfile: [{ hour: 9, minutes: 0 }],
  });
  expect(seriesOf(dailyPlayChartConfig([one, other]))).toEqual({
    labels: ['2026-03-01', '2026-03-02'],
    values: [
      [0, 3.3],
      [0, 0],
    ],
  });
  // Studio is second in the other group, but its 30 must stand under the same label as the 60.
  expect(seriesOf(gameMixChartConfig([one, other]))).toEqual({
    labels: ['Studio', 'Garage', 'Arena'],
    values: [
      [60, 40, 0],
      [30, 0, 70],
    ],
  });
  // Picks the hours 8 to 11, so that the empty hours on both sides of 9 and 10 are checked too.
  const [first, second] = seriesOf(hourProfileChartConfig([one, other])).values;
  expect([first?.slice(8, 12), second?.some(Boolean)]).toEqual([[0, 33.3, 66.7, 0], false]);
});
