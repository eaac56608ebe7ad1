/*
 * Renders a score bar in the test bed and reads its texts and styles back from the DOM. Both tests
 * go through `draw`, which prepares the store, creates the component, sets its inputs and waits
 * until it is stable.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { PropCatalogueService } from '#app/kit/avatar/prop-catalogue.service';
import { ResultScoresComponent, type ScoreBarRow } from './result-scores.component';

const ada: ScoreBarRow = { type: 'user', id: 8, name: 'Ada L', vorlname: 'Neon Fox', total: 12, width: '45%' };

async function draw(result: ScoreBarRow, inputs: object, isStudent = true) {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: PropCatalogueService, useValue: { allProps: async () => [] } }],
  });
  // Must come before the component is created, because its theme class is worked out once, in a
  // field initialiser that reads `isStudent`. The viewer is user 7, so a row counts as the
  // viewer's own only with `id` 7.
  Object.assign(TestBed.inject(AppStore), { isStudent, user: { id: 7 } });
  const fixture = TestBed.createComponent(ResultScoresComponent);
  for (const [name, value] of Object.entries({ result, ...inputs })) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const all = (selector: string) => [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];
  return { fixture, all, texts: (selector: string) => all(selector).map(({ textContent }) => textContent.trim()) };
}

describe('a score bar', () => {
  const forms = { nameFormat: 'initial', statsName: 'both' };

  // Pupils get the form in `statsName`, staff the one in `nameFormat`. With `team` set to 'away'
  // pupils get `nameFormat` too, hence 'Ada L' without the other name.
  it.each([
    ['a pupil', {}, forms, true, ['Neon Fox - Ada L']],
    ['a pupil of another school', { awayTeam: true }, forms, true, ['Neon Fox']],
    ['a pupil, when hidden', { anonymise: true }, forms, true, ['PLAY.pupilIsHidden']],
    ['the hidden pupil', { anonymise: true, id: 7 }, forms, true, ['PLAY.pupilIsHiddenMe']],
    ['staff, also when hidden', { anonymise: true }, forms, false, ['Ada L']],
    ['a pupil without a form', {}, { nameFormat: 'initial' }, true, ['']],
    ['a pupil, in the away team', { team: 'away' }, forms, true, ['Ada L', 'Ada L']],
    ['anybody while names are hidden', { team: 'away' }, { ...forms, hideNames: true }, false, []],
  ])('names its pupil for %s', async (_, row, inputs, isStudent, names) => {
    expect((await draw({ ...ada, ...row }, inputs, isStudent)).texts('.name .text')).toEqual(names);
  });

  it('follows a row that was changed in place', async () => {
    const row = { type: 'band', band_name: 'Robins', org_name: 'Larkhill', width: '0 0 0%', total: 0 };
    const { fixture, all, texts } = await draw(row, { display: 'total' });
    expect([texts('.text'), texts('.score'), all('.bar.empty').length]).toEqual([['Robins - Larkhill'], ['0'], 1]);
    Object.assign(row, { total: 1200, width: '45%' });
    // `result` still holds the same object, so its signal reports no change. A new `changeDetect`
    // value makes `row` take a fresh copy, from which score and width follow.
    fixture.componentRef.setInput('changeDetect', 1);
    await fixture.whenStable();
    expect([texts('.score'), all('.bar')[0].style.inlineSize]).toEqual([['1,200'], '45%']);
  });
});
