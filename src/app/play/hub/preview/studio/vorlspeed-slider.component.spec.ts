/*
 * Feeds the ladder pairs of speeds and checks the number of rungs, the active status and the place
 * on the bar, with no template rendered.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { VorlspeedSliderComponent } from './vorlspeed-slider.component';

/** Members of the component that its template reads. */
interface Ladder {
  statuses(): readonly { speed: unknown }[];
  activeStatus(): { speed: unknown };
  current(): number;
  place(seconds: number): number;
}

describe('the ladder of statuses', () => {
  // The middle of a rung stands for its whole number of seconds: 3.4 seconds lie 2.9 rungs below the top.
  it.each([
    ['one rung below the slower speed', 3.4, 5.2, 7, 4, 2.9],
    ['a whole number of seconds in the better level', 3, 3, 4, 3, 2.5],
    ['the last rung for whoever is slower', 12, 9.3, 11, '10s+', 10.5],
    ['the first speed while there is no other', null, 5.2, 7, 6, 4.7],
  ])('shows %s', (_what, speed, baseline, rungs, level, rungsBelowTop) => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    // With an empty template only the component's own signals run, so the pipes and directives
    // that it imports need no set-up here.
    TestBed.overrideComponent(VorlspeedSliderComponent, { set: { template: '', imports: [] } });
    const fixture = TestBed.createComponent(VorlspeedSliderComponent);
    fixture.componentRef.setInput('speed', speed);
    fixture.componentRef.setInput('baseline', baseline);
    const ladder = fixture.componentInstance as unknown as Ladder;
    // For 12 and 9.3 seconds the slice would reach 13 rungs, but the list of statuses ends at 11.
    expect([ladder.statuses().length, ladder.activeStatus().speed]).toEqual([rungs, level]);
    // `place` answers in per cent of the whole bar. This turns it back into rungs: (3.4 - 0.5) / 7
    // * 100 becomes 2.9.
    expect((ladder.place(ladder.current()) / 100) * rungs).toBeCloseTo(rungsBelowTop);
  });
});
