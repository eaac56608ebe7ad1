/*
 * Checks the numbers that the breakdown graph hands to its chart as the focus moves between
 * tables, read from the chart component's data and not from drawn pixels.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import { factIndex } from '#app/game/stats/facts/question-cache';
import { ChartComponent } from '#app/kit/charts/chart.component';
import { TablesBreakdownGraphComponent } from './tables-breakdown-graph.component';

it('draws all tables or the one in focus, with a gap for a day without a speed', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(TablesBreakdownGraphComponent);
  const raws = [{ [factIndex(2, 2)]: 4000 }, { [factIndex(2, 2)]: [2000, 4000], [factIndex(7, 7)]: 2346 }];
  fixture.componentRef.setInput(
    'heatmapDays',
    raws.map((raw, ts) => ({ ts, date: `day ${ts}`, raw, maxTable: 20 })),
  );
  // Waits for the new focus to reach the chart before reading its first dataset, the speed line.
  const lineOf = async (peekedTables: number[] | null) => {
    fixture.componentRef.setInput('peekedTables', peekedTables);
    await fixture.whenStable();
    const chart = fixture.debugElement.query(By.directive(ChartComponent)).injector.get(ChartComponent);
    return chart.data()?.datasets[0].data;
  };
  // On the second day 2 × 2 averages 3 s; with 2.346 s for 7 × 7 that makes 2.673, rounded to
  // 2.67.
  expect(await lineOf(null)).toEqual([4, 2.67]);
  expect(await lineOf([7])).toEqual([null, 2.35]);
  // A table without an entry gives gaps, not zeros.
  expect(await lineOf([25])).toEqual([null, null]);
});
