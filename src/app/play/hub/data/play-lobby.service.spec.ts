/*
 * Checks how minutes practised today become one session for the Garage, either active with the
 * minutes left or completed with the minutes beyond the goal.
 */
import { TestBed } from '@angular/core/testing';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { PlayLobbyService } from './play-lobby.service';

describe('practice of the day', () => {
  // The Garage has no game of less than a minute, so 19.5 minutes are enough.
  it.each([
    [0, 'active', 20],
    [12.5, 'active', 7.5],
    [19.5, 'completed', 0],
    [26, 'completed', 6],
  ] as const)('after %f of 20 minutes is %s with %f', (played, state, games) => {
    TestBed.configureTestingModule({ providers: [{ provide: UserStatsService, useValue: {} }] });
    const goal = { enabled: true, mins_per_day: 20 };
    // The 99 minutes lie on the same day of another month and must not be counted.
    const results = { 202609: { '03': played }, 202608: { '03': 99 } };
    const sessions = TestBed.inject(PlayLobbyService).practiceSettingsToSessions(goal, results, '202609', '03');
    // After 19.5 minutes, 0.5 are left, so the session is completed and -0.5 is raised to 0.
    expect(sessions[state]).toEqual([{ game_type: 'garage', number_of_games: games, total_games: 20 }]);
    expect([...sessions.active, ...sessions.completed]).toHaveLength(1);
  });
});
