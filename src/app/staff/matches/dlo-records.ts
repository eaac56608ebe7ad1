/** A player of the event. The service makes the ids and codes. */
export interface DloUser {
  /** Undefined before the player is saved. */
  id?: number | string | null;
  /** Part of the address of the player's own page on the event's site. If it is empty, the service makes one. */
  user_code: string;
  type: 'celeb' | 'child';
  /** The name shown at the event. */
  vorlname: string;
  /** The name by which searches find the player. */
  name: string;
  /** File name of the player's avatar. */
  image: string;
  /** File name of the avatar that is shown after a wrong answer. */
  image2: string;
}

/** A game that a player has recorded. */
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

/** A match between two recorded games. */
export interface DloMatch {
  code: string;
  user1: DloUser;
  user2: DloUser;
  user1Game: DloMatchGame;
  user2Game: DloMatchGame;
}
