/** A player of the event. The service makes all ids and codes. */
export interface DloUser {
  /** None before the player is saved. */
  id?: number | string | null;
  /** Opens the player's own page on the event's site. Left empty, the service makes one. */
  user_code: string;
  type: 'celeb' | 'child';
  /** Shown at the event. */
  vorlname: string;
  /** Found by searches. */
  name: string;
  /** The file name of an avatar. */
  image: string;
  /** Shown for incorrect answers. */
  image2: string;
}

/** A recorded game. */
export interface DloGame {
  code: string;
  /** Unix seconds. */
  game_created_at: number;
  correct_count: number;
  wrong_count: number;
}

interface DloMatchGame {
  correct: number;
  wrong: number;
}

/** Two recorded games against each other. */
export interface DloMatch {
  code: string;
  user1: DloUser;
  user2: DloUser;
  user1Game: DloMatchGame;
  user2Game: DloMatchGame;
}
