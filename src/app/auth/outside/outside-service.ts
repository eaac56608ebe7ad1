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

/** What ties somebody of an outside provider to an account here. */
export interface ConnectAccountData {
  service: OutsideService;
  /** A secret: for the connecting request alone. */
  token: string;
  orgName: string;
  displayName: string;
  email: string;
  /** There is an account with this address. */
  userExists?: boolean;
}

/** Why the server did not sign in somebody whom a provider vouches for. */
export interface OutsideRefusal {
  connectionError?: 'requiresConnection' | 'studentWondeNotImported' | 'requiresTeacherConnection';
  data?: ConnectAccountData;
  service?: OutsideService;
  expiredToken?: boolean;
  /** Markup. */
  general?: string;
}
