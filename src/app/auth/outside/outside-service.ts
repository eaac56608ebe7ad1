/** An outside sign-in provider, as the server describes it. */
export interface OutsideService {
  /** Names the provider in requests. */
  id: string;
  service?: string;
  /** For people. */
  name?: string;
  /** Address of a picture, or the name of a picture icon. */
  iconUrl?: string;
}
