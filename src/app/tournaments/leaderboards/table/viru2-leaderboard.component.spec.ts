/*
 * Renders the whole leaderboard with a single pupil's row and compares the two lines of its name
 * with what the viewer may see. Each case sets the viewer, the school's name format and some
 * changes to the row. The format and the store are prepared before the component is created, since
 * it asks for the format by itself.
 */
import { provideHttpClient } from '@angular/common/http';
import { DeferBlockBehavior, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import type { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import type { RankedRow } from '#app/tournaments/data/leaderboard-records';
import { viru2LeaderboardKinds } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { Viru2LeaderboardComponent } from './viru2-leaderboard.component';

describe('Viru2LeaderboardComponent', () => {
  // The row belongs to user 2 of school 7, while the viewer is user 1 of the same school. It is
  // therefore a schoolmate's row and not the viewer's own.
  const row = {
    id: 'p2',
    userId: 2,
    orgId: 7,
    position: 1,
    score: 9,
    highlight: true,
    award: false,
    name: 'Ada Quill',
    name2: 'Zed',
    name3: 'Owls',
    firstName: 'Ada',
    lastName: 'Quill',
    vorlname: 'Zed',
    className: 'Owls',
  };

  // The teacher's case expects the tags of a name as plain text, so names must not be rendered as
  // HTML. The case with `orgId` 8 comes from another school and loses its initials even under
  // 'both'. No translations are loaded, so translated words appear as their keys.
  it.each<[viewer: string, format: NameDisplayFormat, Partial<RankedRow>, lines: string[]]>([
    ['teacher', 'vorl', { name: '<b>Ada</b>' }, ['<b>Ada</b>', 'Zed · Owls']],
    ['pupil', 'vorl', {}, ['Zed', 'Owls']],
    ['pupil', 'initial', {}, ['Ada Q', 'Owls']],
    ['pupil', 'both', {}, ['Zed', 'Ada Q · Owls']],
    ['pupil', 'vorl', { lastName: '' }, ['Zed', 'Owls']],
    ['pupil', 'vorl', { vorlname: '' }, ['COMMON.student', 'Owls']],
    ['pupil', 'initial', { firstName: '' }, ['Zed', 'Owls']],
    ['pupil', 'both', { orgId: 8 }, ['Zed', 'Owls']],
    ['pupil', 'initial', { anonymise: true }, ['competition.pupilIsHidden', '']],
  ])('names a pupil to a %s under "%s" with %j', async (viewer, format, differences, lines) => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideTranslateService()],
      deferBlockBehavior: DeferBlockBehavior.Manual,
    });
    vi.spyOn(TestBed.inject(NameDisplayService), 'refresh').mockResolvedValue(format);
    Object.assign(TestBed.inject(AppStore), { isStudent: viewer === 'pupil', user: { id: 1 }, org: { id: 7 } });
    const fixture = TestBed.createComponent(Viru2LeaderboardComponent);
    // The last kind is the one for pupils. With another kind, `isPupilView` would be false and no
    // name would be reduced for a pupil.
    fixture.componentRef.setInput('activeLeaderboard', viru2LeaderboardKinds.at(-1));
    fixture.componentRef.setInput('leaderboardSettings', { rankBy: 'total' });
    fixture.componentRef.setInput('results', [{ ...row, ...differences }]);
    // Waits until the mocked format has arrived. Before that, names are shown as under 'vorl'.
    await fixture.whenStable();
    // Finds the `strong` and `small` elements in the order of the page. The lower line is there
    // even when empty, which is why the hidden pupil's case expects an empty second text.
    const shown = (fixture.nativeElement as HTMLElement).querySelectorAll('qlv-viru2-leaderboard-col-name > *');
    expect([...shown].map(({ textContent }) => textContent)).toEqual(lines);
  });
});
