/** An outside sign-in provider, as the server describes it. */
export interface OutsideService {
  /** Name of the provider in requests, except where an account is connected: there `service` comes first. */
  id: string;
  service?: string;
  /** Name of the provider for people. */
  name?: string;
  /** Address of a picture, or the name of a picture icon. */
  iconUrl?: string;
}

/** What ties somebody of an outside provider to an account here. */
export interface ConnectAccountData {
  service: OutsideService;
  /** A secret, which only the connecting request may hold. */
  token: string;
  orgName: string;
  displayName: string;
  email: string;
  /** Whether there is an account with this e-mail address. */
  userExists?: boolean;
}

/** Why the server did not sign in somebody whom a provider vouches for. */
export interface OutsideRefusal {
  connectionError?: 'requiresConnection' | 'studentWondeNotImported' | 'requiresTeacherConnection';
  data?: ConnectAccountData;
  service?: OutsideService;
  expiredToken?: boolean;
  /** HTML. */
  general?: string;
}
