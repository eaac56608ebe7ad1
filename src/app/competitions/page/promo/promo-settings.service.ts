import { inject, Service } from '@angular/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore } from '#app/core/state/app.store';

type PromoSettings = {
  /** The keys of the promos that the user doesn't want to see again, the latest last. */
  DismissedFeaturedPromos: string[];
};

/**
 * Remembers the promos that the user doesn't want to see again. If that can't be saved, it still holds until the user
 * signs out.
 */
@Service()
export class PromoSettingsService {
  private readonly store = inject(AppStore);
  private readonly summaryCache = inject(SummaryCache);
  private readonly userApi = inject(UserApi);

  getPromoSettings(): PromoSettings {
    const stored = this.store.user?.settings?.promoSettings as Partial<PromoSettings> | undefined;
    return { ...stored, DismissedFeaturedPromos: stored?.DismissedFeaturedPromos ?? [] };
  }

  isPromoDismissed(key: string): boolean {
    return this.dismissed.includes(key);
  }

  async dismissPromo(key: string): Promise<void> {
    if (!this.isPromoDismissed(key)) await this.change([...this.dismissed, key]);
  }

  undismissPromo(key: string): Promise<void> {
    return this.change(this.dismissed.filter((other) => other !== key));
  }

  savePromoSettings(settings: PromoSettings): Promise<unknown> {
    return this.userApi.savePromoSettings(settings);
  }

  private get dismissed(): string[] {
    return this.getPromoSettings().DismissedFeaturedPromos;
  }

  private async change(DismissedFeaturedPromos: string[]): Promise<void> {
    const { user } = this.store;
    if (!user) return;
    const promoSettings = { ...this.getPromoSettings(), DismissedFeaturedPromos };
    this.store.user = { ...user, settings: { ...user.settings, promoSettings } };
    await Promise.all([
      this.summaryCache.updatePromoSettings(user.id, promoSettings),
      this.savePromoSettings(promoSettings),
    ]);
  }

  // No screen asks for what follows yet

  resetPromoSettings(): Promise<void> {
    return this.change([]);
  }
}
