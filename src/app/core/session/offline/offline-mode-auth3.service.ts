import { inject, Service } from '@angular/core';
import { AppStore, type UserStatsRecord } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { OfflineAccess } from './offline-access';
import type { OfflineProductBlock, OfflineSummaryCopy } from './offline-summary';
import type { LoginSummary } from '#app/core/session/account/session-records';

type Row = Record<string, unknown>;
type NamedUser = { email?: string | null; username?: string | null };

/** Values of the product block that the client keeps itself: a new sign-in takes them over from the copy before. */
const keptValues = ['stats', 'playData', 'questionCache', 'heatmap', 'soundcheckGames'] as const;

/**
 * Lets the users of this device sign in and play on without a connection: a copy of each one's sign-in answer,
 * and a verifier of the password or PIN that they last signed in with.
 */
@Service()
export class OfflineModeAuth3Service extends OfflineAccess {
  private readonly store = inject(AppStore);
  private readonly play = inject(Play2Store);
  /** Changes of one copy wait for each other: each reads the whole of it and writes it back. */
  private readonly changes = new Map<string, Promise<unknown>>();

  async savePassword(orgId: number, username: string, secret: string): Promise<void> {
    await this.storage.setItem(this.verifierKey(username, orgId), await this.hashPassword(secret));
  }

  /** For a user whose name, password or PIN was changed: the next sign-in with a connection keeps the new one. */
  forgetPassword(orgId: number, username: string): Promise<void> {
    return this.storage.removeItem(this.verifierKey(username, orgId));
  }

  /** The copy of whoever knows the name and the secret; none otherwise. */
  async loginOffline(username: string, secret: string, orgId: number): Promise<OfflineSummaryCopy | null> {
    const verifier = await this.storage.getItem<string>(this.verifierKey(username, orgId));
    if (!(await this.verifyPassword(secret, verifier))) return null;
    return (await this.getAuth3Data({ username }, orgId)) ?? null;
  }

  /** The summary's product block is shared with the store's user, which so gets the kept values as well. */
  async saveLoginAuth3Data({ user, org, ...summary }: LoginSummary): Promise<void> {
    const { password: _password, pin: _pin, ...known } = user;
    await this.change(user, org.id, (earlier) => {
      const block = (user.qlvo ??= {}) as OfflineProductBlock;
      const before: OfflineProductBlock = earlier?.user.qlvo ?? {};
      for (const name of keptValues) if (before[name] !== undefined) Object.assign(block, { [name]: before[name] });
      const { qlvo, cogwick, classes, additionalOrgs, features, featureToggles } = summary;
      return { user: { ...known, qlvo: block }, org, qlvo, cogwick, classes, additionalOrgs, features, featureToggles };
    });
  }

  getAuth3Data(user: NamedUser, orgId: number): Promise<OfflineSummaryCopy | null> {
    return this.storage.getJson<OfflineSummaryCopy>(this.copyKey(user, orgId));
  }

  savePlayData(playData: Row): Promise<void> {
    return this.changeOwn({ playData });
  }

  saveHeatmap(heatmap: unknown): Promise<void> {
    return this.changeOwn({ heatmap });
  }

  /** Under both names of the speeds: the next sign-in without a connection reads the short ones. */
  saveAuth3UserStats(stats: UserStatsRecord): Promise<void> {
    const { vorlSpeed, baseSpeed, coins, total_coins: totalCoins } = stats;
    return this.changeOwn({
      stats,
      average_time: vorlSpeed,
      vorlspeed: vorlSpeed ?? undefined,
      studio_baseline: baseSpeed,
      basespeed: baseSpeed ?? undefined,
      coins: coins ?? undefined,
      totalCoins: totalCoins ?? undefined,
    });
  }

  /** Play data as this device last knew them, for when the server does not answer. */
  async play2Data() {
    const { play } = this;
    return {
      botws: (await play.botws) ?? [],
      battles: (await play.battles) ?? [],
      vorlslams: (await play.vorlSlams) ?? [],
      last10StudioGames: await play.last10StudioGames,
      atm: null,
      settings: await play.settings,
      sessions: (await play.sessions) ?? [],
      bands: await play.bands,
      gameServerUrl: await play.gameServerUrl,
    };
  }

  /** Fills the target's empty fields from the source and gives the target back. */
  copyOverKeys<T extends object>(target: T, source: object): T {
    for (const key of Object.keys(target) as (keyof T)[]) target[key] ??= (source as Partial<T>)[key] as T[keyof T];
    return target;
  }

  private async changeOwn(values: Partial<OfflineProductBlock>): Promise<void> {
    const { user, org } = this.store;
    if (!user || !org) return;
    await this.change(user, org.id, (copy) => {
      if (copy) copy.user.qlvo = { ...copy.user.qlvo, ...values };
      return copy;
    });
  }

  private change(
    user: NamedUser,
    orgId: number,
    next: (copy: OfflineSummaryCopy | null) => OfflineSummaryCopy | null,
  ): Promise<void> {
    const key = this.copyKey(user, orgId);
    const result = (this.changes.get(key) ?? Promise.resolve()).then(async () => {
      const copy = next(await this.storage.getJson<OfflineSummaryCopy>(key));
      if (copy) await this.storage.storeJson(key, copy);
    });
    this.changes.set(
      key,
      result.catch(() => undefined),
    );
    return result;
  }

  private copyKey({ email, username }: NamedUser, orgId: number): string {
    return email ? `qlvo_${email.toLowerCase()}` : `qlvo_${username?.toLowerCase()}_${orgId}`;
  }

  private verifierKey(username: string, orgId: number): string {
    return `qlvo_pw_${username.toLowerCase()}_${orgId}`;
  }

  // No screen asks for what follows yet

  async saveAuth3Data(user: NamedUser, orgId: number, copy: OfflineSummaryCopy): Promise<void> {
    await this.change(user, orgId, () => copy);
  }

  saveQuestionCache(questionCache: Row): Promise<void> {
    return this.changeOwn({ questionCache });
  }
}
