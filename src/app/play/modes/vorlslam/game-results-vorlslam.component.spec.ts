/*
 * Renders the panel for user 7, the challenger, who has beaten user 8 by 5 to 3, and reads the
 * sentence that names the opponent. The three rows differ in what the stubbed `GameApi` answers
 * about names: the public name, first names, or an error. The expected names carry no-break
 * spaces, as the component puts them in.
 */
import { CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { GameResultsVorlslamComponent } from './game-results-vorlslam.component';

describe('the panel of a challenge', () => {
  const challenge = {
    id: 1,
    status: 'completed',
    date_created: '',
    challenger_id: '7',
    challengee_id: '8',
    challenger: { score: 5 },
    challengee: {
      score: 3,
      first_name: 'Ann-Lee',
      last_name: 'Smith-Jones',
      vorlname_override: '<a href="x">DJ</a> Ann',
    },
  };

  it.each([
    ['the public name as text, whatever it holds', of({ name: 'vorl' }), '<a\u00a0href="x">DJ</a>\u00a0Ann'],
    ['first names where the school wants them', of({ name: 'initial' }), 'Ann-Lee\u00a0S-J'],
    [
      'the public name when the rule is unknown',
      throwError(() => new Error('offline')),
      '<a\u00a0href="x">DJ</a>\u00a0Ann',
    ],
  ])('shows %s', async (_what, restriction, name) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // The avatar's import is taken out of the component, and the schema lets its unknown tag stand
    // in the template.
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: GameApi, useValue: { vorlslamOrgRestriction: () => restriction } },
      ],
    }).overrideComponent(GameResultsVorlslamComponent, {
      remove: { imports: [AvatarComponent] },
      add: { schemas: [CUSTOM_ELEMENTS_SCHEMA] },
    });
    TestBed.inject(TranslateService).setTranslation('en', {
      'PLAY.gameResults.vorlslamWinDesc': 'You won against <b>{{name}}</b>!',
    });
    TestBed.inject(TranslateService).use('en');
    // The id is a number, while `challenger_id` is the string "7". It has to be set before the
    // component is created, which reads the user for its request at once.
    TestBed.inject(AppStore).user = { id: 7 };
    const fixture = TestBed.createComponent(GameResultsVorlslamComponent);
    fixture.componentRef.setInput('vorlslam', challenge);
    await fixture.whenStable();
    const message = (fixture.nativeElement as HTMLElement).querySelector('.message p')!;
    // `textContent` leaves out real tags, so the `<b>` of the translation is gone, while the
    // name's own tags show up only if they were escaped.
    expect(message.textContent).toBe(`You won against ${name}!`);
    expect(message.querySelector('a')).toBeNull();
  });
});
