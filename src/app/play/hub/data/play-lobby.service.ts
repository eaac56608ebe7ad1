import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { GameSlug } from '#app/core/config/game-mode-names';
import type { SessionRecord, UserSessions } from '#app/core/domain/session-record';
import type { PracticeGoal, PracticeGoalResults } from '#app/core/net/endpoints/family-records';
import type { StudioGameEntry } from '#app/core/session/account/session-records';
import { UserStatsService } from '#app/game/stats/user-stats.service';

@Service()
export class PlayLobbyService {
  private readonly userStats = inject(UserStatsService);

  /** Turns a learner's practice of the day into a session for the Garage that counts minutes. */
  practiceSettingsToSessions(
    { enabled, mins_per_day: goal }: PracticeGoal,
    results: PracticeGoalResults | null | undefined,
    month: string,
    day: string,
  ): UserSessions {
    const sessions: UserSessions = { active: [], completed: [] };
    if (!enabled) return sessions;
    const played = results?.[month]?.[day] ?? 0;
    // Games last whole minutes, so the last one counts as played once less than a minute is left.
    const isDone = goal - played < 1;
    const number_of_games = isDone ? Math.max(0, played - goal) : goal - played;
    const session = { game_type: 'garage' satisfies GameSlug, number_of_games, total_games: goal } as SessionRecord;
    sessions[isDone ? 'completed' : 'active'].push(session);
    return sessions;
  }

  /** The ten latest Studio games, newest first. */
  getStudentUserGame$(userId: number): Observable<StudioGameEntry[]> {
    return this.userStats
      .getUserGameSettings(userId)
      .pipe(map(({ last10_studio }) => this.userStats.convertGameHistoryObjToArr(last10_studio)));
  }
}
