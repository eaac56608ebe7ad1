/** What two accounts can exchange. Further fields of the service go back to it with the rest. */
export interface SwitchUserRecord {
  id: number;
  /** Of the school's information system. */
  wondeId?: string | null;
  firstName: string;
  lastName: string;
  username: string;
  yearGroup?: string | null;
  maths?: { name: string } | null;
  pastoral?: { name: string } | null;
  [further: string]: unknown;
}

export interface SwitchUserPair {
  user1: SwitchUserRecord;
  user2: SwitchUserRecord;
}
