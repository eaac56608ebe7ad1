/*
 * Runs the match maker in the page against a fake DloApi, with Ann already given as the first
 * player. The fakes build their codes from what they are called with, so the text of the link
 * alone tells which two games a match was made of. The steps build on each other: a game of Ann's,
 * then the opponent, then a game of his.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { elements, press, textsOf, typeInto, until } from '#testing/signed-in-screen';
import { AdminDloMatchMakerDialogComponent } from './admin-dlo-match-maker-dialog.component';
import type { DloUser } from './dlo-records';
import { DloApi } from './dlo.api';

describe('the match maker', () => {
  const player = (name: string): DloUser => ({
    id: name,
    user_code: `${name}-code`,
    type: 'celeb',
    name,
    vorlname: `DJ ${name}`,
    image: '',
    image2: '',
  });
  const [ann, bob] = ['Ann', 'Bob'].map(player);
  const api = {
    searchUsers: vi.fn(async () => [bob]),
    // The code "Ann-code" yields the games "Ann-code-1" and "Ann-code-2".
    userGames: async (code: string) =>
      [1, 2].map((game) => ({ code: `${code}-${game}`, game_created_at: game, correct_count: 9, wrong_count: 0 })),
    userMatches: vi.fn(async () => []),
    createMatch: vi.fn(async (one: string, two: string) => ({ code: `${one}+${two}` })),
  };
  // Counts the radio buttons of both players together: 0 and 1 are Ann's, 2 and 3 are Bob's. The
  // fake userMatches returns no matches, so the match list adds no buttons that would shift these
  // numbers.
  const game = (index: number) => until(() => elements('input[type=radio]')[index].click());
  const link = () => textsOf('qlv-dialog a');

  beforeEach(() => {
    // Empties the recorded calls but keeps the fakes' behaviour; chooseOpponent compares the whole
    // list of searches.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      imports: [MatIconTestingModule],
      providers: [
        provideTranslateService(),
        { provide: DloApi, useValue: api },
        { provide: IconService, useValue: {} },
        { provide: MAT_DIALOG_DATA, useValue: ann },
      ],
    });
    TestBed.createComponent(AdminDloMatchMakerDialogComponent);
  });

  async function chooseOpponent(): Promise<void> {
    // Ann is already chosen, so the one search field left is the opponent's.
    await until(() => expect(elements('input[matInput]')).toHaveLength(1));
    // Two letters are below the least length of three, so only "Bob" may reach searchUsers.
    typeInto('input[matInput]', 'Bo');
    typeInto('input[matInput]', 'Bob');
    // The autocomplete opens its panel on this event.
    elements('input[matInput]')[0].dispatchEvent(new Event('focusin'));
    await press('mat-option');
    expect(api.searchUsers.mock.calls).toEqual([['Bob']]);
    await until(() => expect(elements('input[type=radio]')).toHaveLength(4));
  }

  it('makes a match of two games, and shows none that belongs to another game', async () => {
    await game(0);
    await chooseOpponent();
    await game(3);
    await until(() => expect(link()[0]).toMatch(/\/mv\/Ann-code-1\+Bob-code-2$/));
    await game(2);
    await until(() => expect(link()[0]).toMatch(/Bob-code-1$/));

    // Another first game has to drop the match. Waiting for the call with "Ann-code-2" makes sure
    // that the new choice has arrived before the link is expected to be gone.
    await game(1);
    await until(() => expect(api.userMatches).toHaveBeenLastCalledWith('Ann-code', 'Ann-code-2'));
    expect(link()).toEqual([]);
    await game(2);
    await until(() => expect(link()[0]).toMatch(/\/mv\/Ann-code-2\+Bob-code-1$/));
    await press('button', 'Clear User');
    await until(() => expect(textsOf('h2')).toContain('Begin by selecting a game played by the first user'));
  });
});
