/*
 * Renders the whole heatmap component in a test bed and checks it through the DOM: which day,
 * tables and pupils it shows, how it plays, and how it loads and prints a class. The helper `show`
 * creates the component and returns functions that read squares or press buttons. No translations
 * are loaded, so buttons and messages are found by their translation keys.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import { factIndex } from '#app/game/stats/facts/question-cache';
import { HeatmapComponent } from './heatmap.component';
import { frameTime } from './playback';

/** A heatmap with nothing but the times of 7 × 8. */
const sevenEights = (times: number | number[]) => ({ [factIndex(7, 8)]: times });
/**
 * The moments lie 100,000 seconds apart, more than a day, so each is a day of its own. The list in
 * the middle averages to 5000 ms.
 */
const threeDays = [
  { ts: 1_700_000_000, qch: sevenEights(9000) },
  { ts: 1_700_100_000, qch: sevenEights([4000, 6000]) },
  { ts: 1_700_200_000, qch: sevenEights(2000) },
];

async function show(inputs: Record<string, unknown>, bandApi: object = {}) {
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideTranslateService(), { provide: BandApi, useValue: bandApi }],
  });
  const fixture = TestBed.createComponent(HeatmapComponent);
  const set = async (values: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(values)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  };
  // The graph is left out unless a test asks for it, as later inputs win.
  await set({ showBreakdownGraph: false, ...inputs });
  const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
  const texts = (selector: string) => all(selector).map(({ textContent }) => textContent.trim());
  const square = (question: string) => all('.square').find(({ textContent }) => textContent.startsWith(question))!;
  const timeOf = (question: string) => square(question).querySelector('.time')?.textContent;
  // Clicks the first button whose label or text contains these words. If none does, nothing
  // happens, and only the expectations that follow can show it.
  const press = async (label: string) => {
    all('button')
      .find((button) => `${button.getAttribute('aria-label')} ${button.textContent}`.includes(label))
      ?.click();
    await fixture.whenStable();
  };
  return { fixture, set, all, texts, timeOf, press };
}

describe('the heatmap', () => {
  afterEach(() => vi.useRealTimers());

  it('shows the last day, or the last one at or before a given moment, from maps with gaps and lists', async () => {
    const { set, timeOf } = await show({ fluencyData: threeDays });
    expect([timeOf('7 × 8'), timeOf('8 × 7')]).toEqual(['2.00s', '-']);
    // One second before the third day, so the second is the last that counts.
    await set({ ts: 1_700_199_999 });
    expect(timeOf('7 × 8')).toBe('5.00s');
  });

  const grouped = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];
  // The counts are 11 × 11 = 121 and 19 × 19 = 361. Without any days the tables stop at 12, even
  // if twenty are asked for. The last case has 3 × 3 places less 25 × 25, which has no square, so
  // 8.
  it.each([
    [{}, grouped, 121],
    [{ fluencyData: [], showTwentyTables: true }, grouped, 121],
    [{ showTwentyTables: true }, [...grouped, 13, 14, 15, 16, 17, 18, 19, 20], 361],
    [{ showAboveTwentyTables: true, tablesToShow: [25, 2, 5] }, [2, 5, 25], 8],
  ])('with %j has the tables %j', async (inputs, tables, squares) => {
    const { all, texts } = await show({ fluencyData: threeDays, ...inputs });
    expect(texts('thead th').map(Number)).toEqual(tables);
    expect(all('.square')).toHaveLength(squares);
  });

  it('keeps its choice of tables in the basic view, and a pinned table in focus', async () => {
    const { all, texts, press } = await show({ fluencyData: threeDays, tablesToShow: [10, 7, 8] });
    await press('basicButton');
    expect(texts('thead th')).toEqual(['7', '8', '10']);
    await press('7 ×');
    all('qlv-tables-breakdown')[0].dispatchEvent(new Event('mouseleave'));
    await press('groupedButton');
    // With 7 in focus among 7, 8 and 10, the pale squares are those of 8 and 10 with each other: 2
    // × 2 = 4.
    expect(all('.faded')).toHaveLength(4);
    expect(texts('.text')).toContain('2.00s');
    await press('7 ×');
    expect(all('.faded')).toHaveLength(0);
  });

  it('plays from the oldest day and stops on the newest', async () => {
    const { fixture, all, timeOf, press } = await show({ fluencyData: threeDays });
    // Only intervals are faked, so that the other timers still run and `whenStable` can settle.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    await press('COMMON.play');
    const seen = [timeOf('7 × 8')];
    // Three days get the longest frame, 1000 ms, so each turn moves on by one day. The third turn
    // shows that playing has ended.
    for (let step = 0; step < 3; step++) {
      vi.advanceTimersByTime(1000);
      await fixture.whenStable();
      seen.push(timeOf('7 × 8'));
    }
    expect(seen).toEqual(['9.00s', '5.00s', '2.00s', '2.00s']);
    expect(all('[aria-label="COMMON.play"]')).toHaveLength(1);
    // The days share five seconds, with 50 ms to a second for each.
    expect([3, 7, 30, 120].map((days) => frameTime(days, 50))).toEqual([1000, 714, 167, 50]);
  });

  it("lists a class's pupils for the question that the square names, fastest first", async () => {
    const pupil = (first_name: string, time: number) => ({ details: { first_name }, qch: sevenEights(time) });
    const { texts, timeOf, press } = await show({
      bandHeatmapData: { qchFull: [pupil('Ada', 4000), pupil('Bo', 2000)] },
    });
    // The class's square has the mean of 4000 and 2000 ms.
    expect(timeOf('7 × 8')).toBe('3.00s');
    await press('7 × 8');
    expect(texts('.pupil span')).toEqual(['Bo', 'Ada']);
    // The other order is a fact of its own, which neither pupil has answered.
    await press('8 × 7');
    expect(texts('.log li')).toEqual(['heatmap.noStudentDataForThisTable']);
  });

  it('takes an answer without heatmaps for a failure, and has the heatmaps of its class printed', async () => {
    // The first answer lacks `heatmaps`, which makes loading fail; the retry gets a proper one.
    const heatmap = vi
      .fn()
      .mockResolvedValueOnce({})
      .mockResolvedValue({ heatmaps: { 1_700_000_000: sevenEights(1500) } });
    const bulkHeatmaps = vi.fn(() => of('saved'));
    const { fixture, all, texts, timeOf, press } = await show(
      { band: { id: 5, name: 'Robins' } },
      { heatmap, bulkHeatmaps },
    );
    await press('tryAgain');
    expect(timeOf('7 × 8')).toBe('1.50s');

    await fixture.componentInstance.downloadHeatmaps();
    // The dialog's code is imported on demand, so its radio buttons may appear later. The grid
    // starts in the group view, which preselects "grouped".
    await vi.waitFor(() => expect(texts('.mat-mdc-radio-checked')[0]).toContain('grouped'));
    all('input[value=multiple]')[0].click();
    // The download button is the last one in the dialog, after cancel.
    all('qlv-dialog button').at(-1)?.click();
    expect(bulkHeatmaps).toHaveBeenCalledWith(5, 'multiple', expect.anything(), 'Robins');
  });
});
