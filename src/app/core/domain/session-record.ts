/** A task that a teacher sets for a class: games or minutes of one mode, to be played between two times. */
export interface SessionRecord {
  id: number;
  band_id: number;
  /** Times as "YYYY-MM-DD HH:mm". */
  start: string;
  end: string;
  /** Identifier of the game mode. */
  game_type: string;
  /**
   * Games to play or, in some modes, minutes. In a pupil's own list it is what is left of `total_games` or, once the
   * session is completed, what was played beyond them.
   */
  number_of_games: number | string;
  total_games: number | string;
  /** "1" when the session may only be played outside school hours. */
  outside_school_hours: '0' | '1';
  /** How many pupils have completed the session, and how many there are. */
  completion?: [number, number];
  avg_games_played?: number;
  /** From 0 to 1. */
  avg_accuracy?: number;
  /** Milliseconds. */
  avg_time_correct?: number;
}

/** The sessions of the signed-in pupil. */
export interface UserSessions {
  active: SessionRecord[];
  completed: SessionRecord[];
}

export interface SessionResults {
  game_type: string;
  /** How many games the session asks for. */
  count?: number | string;
  /** The pupils' results. The server sends them by user id; `SessionService` makes a list of them. */
  users: Record<string, Record<string, unknown>> | (Record<string, unknown> & { id: number })[];
}
