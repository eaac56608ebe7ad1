/** One of the two players of a challenge. */
interface VorlslamPlayer {
  image?: string;
  /** Correct answers; missing until this player has played. */
  score?: number;
  wrong_count?: number;
  first_name?: string;
  last_name?: string;
  /** How a member of staff is addressed; pupils have none. */
  salutation?: string;
  /** The name that everybody may see. */
  vorlname_override?: string;
}

/** A challenge as the service sends it. */
export interface VorlslamChallenge {
  id: number;
  /** "completed" once both have played; with any other status, the challengee has still to play. */
  status: string;
  date_created: string;
  /** The same time as `date_created`. Some answers have it too, and it is then the one to read. */
  date_created_format?: string | number;
  challenger_id: string;
  challenger_name?: string;
  challenger_image?: string;
  challenger_score?: number;
  challengee_id: string;
  challengee_name?: string;
  challengee_score?: number;
  challenger: VorlslamPlayer;
  challengee: VorlslamPlayer;
}

/** The organisation's rules for challenges; those that it has never set are missing. */
export interface VorlslamRestriction {
  /** How opponents are named: "initial" for first names, anything else for the public name. */
  name?: string;
  /** Whom pupils may challenge; "none" switches the mode off. */
  overall?: 'none' | 'org' | 'yeargroup' | 'bands';
  /** Whether pupils may challenge teachers. */
  teacher_challenge?: 'yes' | 'no';
}

type VorlslamOutcome = 'pending' | 'win' | 'draw' | 'defeat';

/**
 * How a challenge stands for one of its players. A player without a score counts as 0, which still makes no draw. In a
 * draw both players lead.
 */
export function outcomeFor(isChallenger: boolean, { status, challenger, challengee }: VorlslamChallenge) {
  const completed = status === 'completed';
  const difference = (challenger.score ?? 0) - (challengee.score ?? 0);
  const isDraw = completed && challenger.score === challengee.score;
  const challengerWins = completed && difference > 0;
  const challengeeWins = completed && difference < 0;
  const won = isChallenger ? challengerWins : challengeeWins;
  const outcome: VorlslamOutcome = !completed ? 'pending' : won ? 'win' : isDraw ? 'draw' : 'defeat';
  return { outcome, challengerLeads: challengerWins || isDraw, challengeeLeads: challengeeWins || isDraw };
}
