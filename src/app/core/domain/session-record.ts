/** A task that a teacher sets for a class: so many games of one kind between two times. */
export interface SessionRecord {
  id: number;
  band_id: number;
  /** Texts "YYYY-MM-DD HH:mm". */
  start: string;
  end: string;
  /** Identifier of the game mode. */
  game_type: string;
  /** For a pupil, the games still to play. */
  number_of_games: number | string;
  total_games: number | string;
  /** The session may only be played outside school hours. */
  outside_school_hours: '0' | '1';
  /** How many of how many are complete. */
  completion?: [number, number];
  avg_games_played?: number;
  avg_accuracy?: number;
  /** Milliseconds. */
  avg_time_correct?: number;
  [further: string]: unknown;
}

/** The sessions of the signed-in pupil. */
export interface UserSessions {
  active: SessionRecord[];
  completed: SessionRecord[];
}

export interface SessionResults {
  game_type: string;
  /** By user id as the server sends them; a list with ids once cleaned. */
  users: Record<string, Record<string, unknown>> | (Record<string, unknown> & { id: number })[];
  [further: string]: unknown;
}
