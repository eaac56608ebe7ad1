import { inject, Service } from '@angular/core';
import { AppStore, type UserStatsRecord } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { OfflineAccess } from './offline-access';
import type { OfflineProductBlock, OfflineSummaryCopy } from './offline-summary';
import type { LoginSummary } from '#app/core/session/account/session-records';

type Row = Record<string, unknown>;
type NamedUser = { email?: string | null; username?: string | null };

/** Values of the product block that only the client keeps. Each new sign-in takes them over from the earlier copy. */
const keptValues = ['stats', 'playData', 'questionCache', 'heatmap', 'soundcheckGames'] as const;

/**
 * Lets the users of this device sign in and play without a connection. For each of them it keeps a copy of the sign-in
 * answer, and a verifier of the password or PIN that they last signed in with.
 */
@Service()
export class OfflineModeAuth3Service extends OfflineAccess {
  private readonly store = inject(AppStore);
  private readonly play = inject(Play2Store);
  /** The last change of each copy. The next one waits for it, because each reads the whole copy and writes it back. */
  private readonly changes = new Map<string, Promise<unknown>>();

  async savePassword(orgId: number, username: string, secret: string): Promise<void> {
    await this.storage.setItem(this.verifierKey(username, orgId), await this.hashPassword(secret));
  }

  /**
   * Forgets the verifier of a user whose name, password or PIN was changed. The next sign-in with a connection keeps a
   * new one.
   */
  forgetPassword(orgId: number, username: string): Promise<void> {
    return this.storage.removeItem(this.verifierKey(username, orgId));
  }

  /** Gives the user's copy if name and secret are right, otherwise null. */
  async loginOffline(username: string, secret: string, orgId: number): Promise<OfflineSummaryCopy | null> {
    const verifier = await this.storage.getItem<string>(this.verifierKey(username, orgId));
    if (!(await this.verifyPassword(secret, verifier))) return null;
    return (await this.getAuth3Data({ username }, orgId)) ?? null;
  }

  /**
   * Keeps a copy of the sign-in answer. The client's own values are written into the answer's product block itself: the
   * store's user holds that very object, and so gets them too.
   */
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

  saveHeatmap(heatmap: Record<string, number>): Promise<void> {
    return this.changeOwn({ heatmap });
  }

  /**
   * Keeps the user's figures. The speeds are written under both of their names: the next sign-in without a connection
   * reads the short ones.
   */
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

  /** The play data that this device last had, for when the server doesn't answer. */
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

  /** Fills the empty fields of `target` from `source`, and returns `target`. */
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
