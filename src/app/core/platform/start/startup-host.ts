/** What starting the client asks of the shell and the kit above it; bound in app.config.ts. */
export abstract class StartupHost {
  /** Chooses the interface language and applies it. */
  abstract initLanguage(): Promise<unknown>;
  /** Moves the keyboard focus to the page's toolbar after every navigation. */
  abstract initFocusReset(): void;
  abstract registerIcons(): void;
  /** Marks the menu entry of the address that a navigation goes to. */
  abstract processRoute(nextUrl: string, currentUrl: string): void;
}
