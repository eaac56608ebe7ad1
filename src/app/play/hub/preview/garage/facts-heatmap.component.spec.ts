/*
 * Checks which tables head the columns of the heatmap, and in which order, for different facts and
 * set tables. The component is rendered with a matrix built from no answers, so the outcome rests
 * on `facts` and `peekedTables` alone.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { createBaseMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { extraTables } from '#app/game/stats/facts/question-cache';
import { FactsHeatmapComponent } from './facts-heatmap.component';

describe('FactsHeatmapComponent', () => {
  // The order matters, since the headings are compared as a sequence.
  const small = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];

  it.each([
    ['small tables', [2, 30], [[2, 3]], small],
    ['all set tables from 20 up, when a fact is that large', [2, 20, 30, 120], [[30, 3]], [...small, 20, 30, 120]],
    ['the grid up to 20', [2, 14], [[14, 3]], [...small, 13, 14, 15, 16, 17, 18, 19, 20]],
  ])('shows %s', async (_, peekedTables, facts, shown) => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(FactsHeatmapComponent);
    fixture.componentRef.setInput('matrix', createBaseMatrix([], extraTables));
    fixture.componentRef.setInput('peekedTables', peekedTables);
    fixture.componentRef.setInput(
      'facts',
      facts.map(([left, right]) => ({ left, right, operator: '*', heat: 0 })),
    );
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    expect([...element.querySelectorAll('thead th')].map(({ textContent }) => Number(textContent))).toEqual(shown);
    // The order of the factors counts: 2 × 3 marks its own cell and not that of 3 × 2.
    expect(element.querySelectorAll('.chosen')).toHaveLength(1);
  });
});
