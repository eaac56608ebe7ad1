import { inject, Service } from '@angular/core';
import { buildVersion } from '#app/core/config/product-config';
import type { SchoolUnderTrust, TrustSchoolAccess } from '#app/core/net/endpoints/school/org-records';
import type { LoginSummary, UserProductBlock } from '#app/core/session/account/session-records';
import { RoleId } from '#app/core/state/codes';
import type { PermissionId } from '#app/core/state/permission-id';
import { serverClock } from '#app/core/state/server-clock';
import type { UserSettings } from '#app/core/state/user-settings';
import { StorageService } from '#app/core/storage/storage.service';
import { readClaims, userOfToken } from './jwt-claims';

const SUMMARY_CACHE_KEY = 'auth3_summary';

const SUMMARY_TTL_STUDENT_MS = 900_000;

const SUMMARY_TTL_OTHER_MS = 120_000;

/** The data that staff get at sign-in besides the summary. */
export interface SummaryExtras {
  permissions?: PermissionId[] | null;
  schoolsAndTrusts?: TrustSchoolAccess[];
  childOrgs?: SchoolUnderTrust[];
}

interface LoginSummaryCacheRecord {
  /** When the summary was saved, in milliseconds by the service's clock. */
  savedAt: number;
  appVersion: string;
  userId: number;
  orgId: number;
  /** The summary without its token, password and PIN. */
  summary: LoginSummary;
  extras?: SummaryExtras;
}

/**
 * Keeps the last sign-in answer for a few minutes, so that a reload restores the session without asking for it again.
 * No method rejects: without storage, the answer is just asked for again.
 */
@Service()
export class SummaryCache {
  private readonly storage = inject(StorageService);
  /** The last change. The next one waits for it, because each reads the whole record and writes it back. */
  private lastChange: Promise<unknown> = Promise.resolve();

  async save(summary: LoginSummary, extras?: SummaryExtras): Promise<void> {
    const { jwt: _jwt, user, ...others } = summary;
    if (!user || !others.org) return;
    const { password: _password, pin: _pin, ...known } = user;
    const kept = { ...others, user: known };
    await this.inTurn(() =>
      this.storage.setItem(SUMMARY_CACHE_KEY, {
        savedAt: serverClock.now(),
        appVersion: buildVersion.version,
        userId: Number(kept.user.id),
        orgId: Number(kept.org.id),
        summary: structuredClone(kept),
        ...(extras && { extras: structuredClone(extras) }),
      } satisfies LoginSummaryCacheRecord),
    );
  }

  async getForJwt(token: string): Promise<LoginSummary | null> {
    return (await this.validFor(token))?.summary ?? null;
  }

  async getExtrasForJwt(token: string): Promise<SummaryExtras | null> {
    return (await this.validFor(token))?.extras ?? null;
  }

  /** Changes the user's figures in the cached summary. Those that are not finite numbers are left out. */
  updateUserStats(
    userId: number,
    stats: Partial<Record<'coins' | 'total_coins' | 'totalCoins' | 'vorlSpeed' | 'baseSpeed', number | null>>,
  ): Promise<void> {
    return this.update(userId, (block) => {
      const figures = {
        coins: stats.coins,
        totalCoins: stats.total_coins ?? stats.totalCoins,
        vorlspeed: stats.vorlSpeed,
        basespeed: stats.baseSpeed,
      };
      return { ...block, ...Object.fromEntries(Object.entries(figures).filter(([, value]) => Number.isFinite(value))) };
    });
  }

  updateUserSettings(userId: number, settings: Partial<UserSettings>): Promise<void> {
    return this.update(userId, (block) => ({ ...block, settings: { ...block.settings, ...settings } }));
  }

  updatePromoSettings(userId: number, promoSettings: Record<string, unknown>): Promise<void> {
    return this.update(userId, (block) => ({ ...block, promoSettings }));
  }

  updateActiveTables(userId: number, tables: readonly number[]): Promise<void> {
    return this.update(userId, (block) => ({ ...block, activeTables: JSON.stringify(tables) }));
  }

  updateVorlname(userId: number, vorlname: string, avatar?: string | null): Promise<void> {
    return this.update(userId, (block) => ({ ...block, vorlname, ...(avatar && { avatar }) }));
  }

  async clear(): Promise<void> {
    await this.inTurn(() => this.storage.removeItem(SUMMARY_CACHE_KEY));
  }

  /** First name of the user that a token belongs to, however old the cached summary is. */
  async ownerOf(token: string): Promise<string | undefined> {
    const record = await this.inTurn(() => this.storage.getItem<LoginSummaryCacheRecord>(SUMMARY_CACHE_KEY));
    return record && record.userId === userOfToken(token) ? record.summary?.user.firstName : undefined;
  }

  private async validFor(token: string): Promise<LoginSummaryCacheRecord | null> {
    const record = await this.inTurn(() => this.storage.getItem<LoginSummaryCacheRecord>(SUMMARY_CACHE_KEY));
    const claims = readClaims(token);
    if (!record?.summary || !claims || claims.aid != null) return null;
    const role = Number(claims.rid);
    const lifetime = role === RoleId.Student ? SUMMARY_TTL_STUDENT_MS : SUMMARY_TTL_OTHER_MS;
    const valid =
      Number(claims.sub) === record.userId &&
      Number(claims.oid) === record.orgId &&
      role === Number(record.summary.user.role) &&
      serverClock.now() - record.savedAt < lifetime &&
      record.appVersion === buildVersion.version;
    return valid ? record : null;
  }

  private async update(userId: number, change: (block: UserProductBlock) => UserProductBlock): Promise<void> {
    await this.inTurn(async () => {
      const record = await this.storage.getItem<LoginSummaryCacheRecord>(SUMMARY_CACHE_KEY);
      const user = record?.summary?.user;
      if (!user?.qlvo || record!.userId !== Number(userId)) return;
      user.qlvo = change(user.qlvo);
      await this.storage.setItem(SUMMARY_CACHE_KEY, record);
    });
  }

  private inTurn<T>(operation: () => Promise<T>): Promise<T | null> {
    const result = this.lastChange.then(operation).catch(() => null);
    this.lastChange = result;
    return result;
  }
}
