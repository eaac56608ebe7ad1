/** The details that two accounts can exchange. Fields that the client doesn't know go back to the service unchanged. */
export interface SwitchUserRecord {
  id: number;
  /** Id in the school's information system. */
  wondeId?: string | null;
  firstName: string;
  lastName: string;
  username: string;
  yearGroup?: string | null;
  maths?: { name: string } | null;
  pastoral?: { name: string } | null;
}

export interface SwitchUserPair {
  user1: SwitchUserRecord;
  user2: SwitchUserRecord;
}
