/**
 * What the start of the client needs from the shell and the kit, which lie above this folder. `app.config.ts` binds it.
 */
export abstract class StartupHost {
  /** Chooses the interface language and applies it. */
  abstract initLanguage(): Promise<unknown>;
  /** Moves the keyboard focus to the page's toolbar after every navigation. */
  abstract initFocusReset(): void;
  abstract registerIcons(): void;
  /** Marks the menu entry of the address that a navigation goes to. */
  abstract processRoute(nextUrl: string, currentUrl: string): void;
}
