/*
 * Checks the settings that the game maker builds, from the list of modes to the live path of a
 * joined stage. The service under test is real and reads a store that is filled in before each
 * test, so a test steers it by changing the store or by passing overrides and a stage. Settings
 * are built at each call, so a change to the store shows in the next game.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from './game-maker.service';
import type { GameModeOverrides } from './game-mode-settings';

describe('the catalogue', () => {
  let store: AppStore;
  let maker: GameMakerService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    store = TestBed.inject(AppStore);
    // Both ids come back in the expectations: 42 ends the live paths, and 9 makes the family's
    // room "s-9".
    store.user = { id: 42 };
    store.org = { id: 9 };
    maker = TestBed.inject(GameMakerService);
  });

  it('builds a game of each mode', () => {
    const games = maker
      .newGames()
      .map(({ slug, id, length, coins, mode, title }) => [slug, id, length, coins, mode, title]);
    // The rows follow the order of the keys in the catalogue. A Gig lasts five standard games, 5 ×
    // 60 = 300 seconds, and three modes share the letter c.
    expect(games).toEqual([
      ['garage', 'g', 60, 10, 'classic', 'garage'],
      ['gig', 'b', 300, 10, 'classic', 'baseline'],
      ['jamming', 'j', 99_999, 4, 'soundcheck', 'jammin'],
      ['studio', 's', 60, 1, 'classic', 'studio'],
      ['soundcheck', 'c', 6, 5, 'soundcheck', 'soundcheck'],
      ['mtc', 'c', 6, 5, 'soundcheck', 'soundcheck'],
      ['mtcPractice', 'c', 6, 5, 'soundcheck', 'soundcheck'],
      ['festival', 'f', 60, 1, 'classic', 'festival'],
      ['arena', 'a', 60, 1, 'classic', 'arena'],
      ['vorlslam', 'd', 60, 1, 'classic', 'vorlslams'],
    ]);
    // Garage time multiplies the standard game: 3 × 60 = 180 seconds.
    store.settings = { ...store.settings, garageTime: 3 };
    expect(maker.createSoloGame('garage')?.length).toBe(180);
    expect(maker.createSoloGame('baseline')?.slug).toBe('gig');
    expect(maker.createSoloGame('nothing')).toBeUndefined();
    // Jamming has a letter of its own for multiplications alone, and one for divisions.
    expect(['k', 'l', 'c'].map((code) => maker.matchGameId(code)?.slug)).toEqual(['jamming', 'jamming', 'soundcheck']);
  });

  it.each<[string, GameModeOverrides, object, string[]]>([
    ['both ratios when one is given', { multiplicationRatio: 1 }, { multiplicationRatio: 1 }, ['divisionRatio']],
    [
      'weak tables by their amount alone',
      { weakAmount: 10, weakestLeftTables: [7] },
      { weakestLeftTables: [7] },
      ['weakRatio'],
    ],
  ])('carries %s', (_what, overrides, values, present) => {
    const game = maker.createSoloGame('garage', overrides);
    expect(game).toMatchObject(values);
    // The key must exist even though its value is undefined, because its presence alone carries
    // meaning.
    for (const field of present) expect(game).toHaveProperty(field, undefined);
  });

  it('carries no ratio that nobody gave', () => {
    // Zeros count as not given, so the weak tables are skipped as a whole, and the tables alone
    // bring in no ratio.
    const game = maker.createSoloGame('garage', { weakRatio: 0, weakAmount: 0, tables: [3] });
    for (const field of ['multiplicationRatio', 'divisionRatio', 'weakestLeftTables'])
      expect(game).not.toHaveProperty(field);
  });

  it('enters the room of a live stage', () => {
    const stage = { timestamp: 1000, band$: { value: { id: 7 } }, spectate: false };
    // The override asks to spectate but the stage says false. The stage is applied last, so false
    // wins.
    const enter = (slug: string) => maker.createMultiplayerGame(slug, stage, { spectate: true });
    expect(enter('arena')).toMatchObject({ roomId: 7, liveScorePath: 'g/a/7/1000/42', spectate: false });
    expect(enter('festival')).toMatchObject({ roomId: 0, liveScorePath: 'g/f/1000/42' });
    store.isFamily = true;
    expect(enter('arena')).toMatchObject({ roomId: 's-9', liveScorePath: 'g/a/s-9/1000/42' });
    // Without a stage no room is entered, so the override's spectate stays and the room remains 0.
    expect(maker.createMultiplayerGame('arena', null, { spectate: true })).toMatchObject({ spectate: true, roomId: 0 });
  });

  it('draws the first arena by the country', () => {
    const picture = (country: string) => {
      // The picture is changed in place on a shared entry, so France after Qatar also proves that
      // it changes back.
      store.org = { id: 9, country };
      return maker.getArenaStages()[0].img;
    };
    expect(['Qatar', 'France'].map(picture)).toEqual(['alto_arena2.svg', 'alto_arena.svg']);
  });
});
