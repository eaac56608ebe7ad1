/*
 * Sends changes to single users through two clients: `DvApi` for the signed-in user's own settings
 * and for removing a teacher's family, `NestService` for the settings of a user given by id. Only
 * the signed-in user's settings also go into the summary cache.
 */
import { inject, Service } from '@angular/core';
import { DvApi } from '#app/core/net/clients/dv.api';
import { NestService } from '#app/core/net/clients/nest.service';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore } from '#app/core/state/app.store';
import type { UserSettings } from '#app/core/state/user-settings';

/** The endpoints of single users. */
@Service()
export class UserApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly dvApi = inject(DvApi);
  private readonly summaryCache = inject(SummaryCache);

  /**
   * Saves some of the signed-in user's settings; ends without a rejection.
   * @param errorText and successText, translated
   */
  async saveSettings(
    settings: Partial<UserSettings>,
    errorText: string | null = null,
    successText: string | null = null,
  ): Promise<unknown> {
    // Awaited first, so the request starts only once the cache update has resolved. With nobody
    // signed in, the id passed is NaN.
    await this.summaryCache.updateUserSettings(Number(this.store.user?.id), settings);
    return this.dvApi.post('user/saveSettings', settings, errorText, successText);
  }

  saveSettingsForUser(userId: number, settings: Partial<UserSettings>): Promise<unknown> {
    return this.nest.post(`user/saveSettingsForUser/${userId}`, settings);
  }

  deleteTeacherFamily(userId: number, orgId: number): Promise<unknown> {
    return this.dvApi.delete(`family2/${orgId}/teacher/${userId}`);
  }
}
