/*
 * Checks how buildPlayConfig turns a user's sessions into open games and progress, and that each
 * game of the hub has its texts. The table covers which games stay open, the next test follows the
 * sums through addSession, and the last one compares playGameIds with the translation files.
 */
import { namesOfMode } from '#app/core/config/game-mode-names';
import type { SessionRecord } from '#app/core/domain/session-record';
import { buildPlayConfig, type PlayConfig, playGameIds, type PlayRules } from './play-config';
import gameList from '#texts/gameList.json';
import PLAY from '#texts/PLAY.json';
import userGameLog from '#texts/userGameLog.json';

/**
 * In an active session number_of_games is what is left, in a completed one what was played beyond
 * the total: 5 and 2 mean 3 played when active, 7 when completed.
 */
const session = (game_type: string, total_games: number, number_of_games: number, outside = '0') =>
  ({
    game_type,
    total_games,
    number_of_games,
    outside_school_hours: outside,
    end: '2026-09-10 15:30:00',
  }) as SessionRecord;

const rules: PlayRules = {
  isFamily: false,
  isMtc: false,
  countsNow: ({ outside_school_hours }) => outside_school_hours === '0',
};

const openIds = ({ games }: PlayConfig) => games.filter(({ open }) => open).map(({ id }) => id);

describe('buildPlayConfig', () => {
  // Each row holds the active sessions, the completed ones and the ids expected to be open, in the
  // order of hubGames.
  it.each<[string, SessionRecord[], SessionRecord[], readonly string[]]>([
    ['no session', [], [], playGameIds],
    ['one open session', [session('garage', 5, 2)], [], ['garage']],
    [
      'a finished session beside an open one',
      [session('studio', 3, 3)],
      [session('garage', 5, 1)],
      ['garage', 'studio'],
    ],
    ['only finished sessions', [], [session('garage', 5, 1)], playGameIds],
    ['a session for outside school hours, in class', [session('garage', 5, 2, '1')], [], playGameIds],
    [
      'a session for a game that is not there, beside a finished one',
      [session('wrangles', 5, 2)],
      [session('garage', 5, 1)],
      playGameIds,
    ],
  ])('%s', (_name, active, completed, open) => {
    expect(openIds(buildPlayConfig({ active, completed }, rules))).toEqual(open);
  });

  it('shows the first session of a game, and adds all of them up for its type', () => {
    const active = [session('studio', 3, 1), session('studio', 4, 4)];
    const { games, filters } = buildPlayConfig({ active, completed: [session('garage', 5, 1)] }, rules);
    // The first session gives 3 - 1 = 2 played; the second finds a total already set and leaves
    // the game's own entry alone.
    expect(games.find(({ id }) => id === 'studio')?.session).toEqual({
      active: true,
      total: 3,
      complete: 2,
      endDate: '2026-09-10 15:30:00',
    });
    expect(games.find(({ id }) => id === 'garage')?.session.complete).toBe(6);
    // Totals are 3 + 4 + 5 = 12, and played games 2 + 0 + 6 = 8.
    expect(filters[0]).toMatchObject({ sessions: { active: true, total: 12, complete: 8 }, openGames: true });
    expect(filters[1]).toMatchObject({ sessions: { active: false }, openGames: false });
  });

  // A game added to hubGames is tested here at once, and fails until all four places have its
  // texts.
  it.each(playGameIds)('names, describes and explains %s', (id) => {
    const { text, letter } = namesOfMode(id);
    expect(PLAY.gameModeTitle).toHaveProperty(text);
    expect(PLAY.gameModeDesc).toHaveProperty(text);
    expect(Object.keys(gameList).filter((key) => key.startsWith(text))).not.toEqual([]);
    expect(userGameLog).toHaveProperty(`gameType${letter}`);
  });
});
