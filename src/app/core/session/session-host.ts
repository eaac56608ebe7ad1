/**
 * What signing in and out needs from the shell and the areas, which lie above this folder; `app.config.ts` binds it.
 * The optional operations are missing where their area is not part of the client.
 */
export abstract class SessionHost {
  /**
   * Chooses the first screen after a sign-in and goes there.
   * @param target where the sign-in leads, unless the user has asked for another page
   */
  abstract routeAfterAuth(target?: string | null, familySidebar?: boolean): Promise<unknown>;
  /** Puts the interface into the language of the user's settings. */
  abstract useUserSettingLanguage(source?: string): Promise<unknown>;
  /** Loads who belongs to the signed-in family, and keeps the list on the device. */
  learnFamily?(): Promise<void>;
  /** Loads ahead what the play hub shows, for a pupil who is about to get there. */
  preparePlay?(): void;
  bootHelpChat?(userId: number): Promise<unknown>;
  shutDownHelpChat?(): void;
  /** Closes the dialogs of a session that is over. An alert stays, because it may say why. */
  closeDialogs?(): void;
  /** Asks a member of staff for the school's time zone. */
  askForTimezone?(): void;
  /** Reminds a manager of term dates that have all passed. */
  remindOfTerms?(): void;
}
