import { effect, inject, Injector, Service } from '@angular/core';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { userOfToken } from '#app/core/net/clients/jwt-claims';
import { AppStore } from '#app/core/state/app.store';
import { tabMemory } from '#app/core/storage/tab-memory';
import { A11yService } from './a11y.service';

const keptKey = 'visitor-display';
const aids = ['colourBlind', 'lexieFont', 'hugeFont', 'declutter'] as const;

/** What a page leaves to the next one in its tab. */
interface KeptDisplay {
  /** Those that are on: a user who has signed in may have switched some of them off. */
  readonly aids: readonly (typeof aids)[number][];
  /** Who has signed in with this display; nobody else gets it. */
  readonly userId?: number;
}

/** Works with what all tabs share. Gives undefined where the browser refuses it. */
function onDevice<T>(use: (storage: Storage) => T): T | undefined {
  try {
    return use(localStorage);
  } catch {
    return undefined;
  }
}

/**
 * Keeps a visitor's choice of display through reloads of the tab, until the session ends that begins with it. The copy
 * of the settings on the device won't do: on a shared device it holds those of whoever came last.
 */
@Service()
export class VisitorDisplayService {
  private readonly a11y = inject(A11yService);
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  private readonly injector = inject(Injector);

  private isChosen = false;
  private owner?: number;

  /** Switches all visual aids on or off. */
  choose(isHighVisibility: boolean): void {
    this.isChosen = isHighVisibility;
    this.show(isHighVisibility ? aids : [], true);
  }

  /** Call it once, at start-up, before a session is restored. */
  async restore(): Promise<void> {
    const own = tabMemory.get<KeptDisplay>(keptKey);
    const shared = onDevice((storage) => JSON.parse(storage.getItem(keptKey) ?? 'null') as KeptDisplay | null);
    const userId = (own ?? shared) && userOfToken(await this.jwt.getJwt());
    // The user may have changed the display in another tab meanwhile.
    const kept = [shared, own].find((display) => display && (!display.userId || display.userId === userId));
    if (kept) {
      this.isChosen = true;
      this.owner = kept.userId;
      this.show(kept.aids, false);
    }
    this.store.isLoggedIn$.subscribe((isLoggedIn) => this.follow(isLoggedIn));
    // Not when the page goes: a tab that the device drops doesn't hear of it.
    effect(() => this.keep(), { injector: this.injector });
  }

  /** The first user who signs in takes the display over. It ends with them. */
  private follow(isLoggedIn: boolean): void {
    const { user } = this.store;
    const userId = isLoggedIn ? Number(user?.id) : undefined;
    if (this.owner && this.owner !== userId) {
      // A session that can't be restored has no logout, which brings the first display back.
      if (this.isChosen && !user) this.show([], false);
      this.isChosen = false;
    }
    if (this.owner !== userId) onDevice((storage) => storage.removeItem(keptKey));
    this.owner = userId;
    this.keep();
  }

  private keep(): void {
    const { settings } = this.store;
    const display: KeptDisplay = { aids: aids.filter((aid) => settings[aid]), userId: this.owner };
    const text = this.isChosen ? JSON.stringify(display) : null;
    // Other settings have changed; another tab may have changed the display since.
    if (text === JSON.stringify(tabMemory.get(keptKey))) return;
    tabMemory.set(keptKey, text);
    // Only a user's display is there for other tabs, too: a visitor's would be the next child's.
    if (text && this.owner) onDevice((storage) => storage.setItem(keptKey, text));
  }

  private show(shown: KeptDisplay['aids'], save: boolean): void {
    for (const aid of aids) this.a11y[`${aid}Toggle`](shown.includes(aid), save);
    this.a11y.setRemSize();
  }
}
