import { inject, Service } from '@angular/core';
import { NoticesService } from '#app/core/display/notices.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { cwQuery, TEACHER_PATH } from './cw-query';

/** An organisation's account with the sibling product. */
interface CwAccount {
  /** The organisation's id in this product. */
  dranvel_id?: number | string;
  account_id?: number;
  id?: number;
  pivot?: { account_id?: number };
  /** JSON text. */
  settings?: string | null;
}

interface CwUser {
  dranvel_id: number | string;
  player_name: string;
  first_name: string;
  last_name: string;
}

/** What is taken from pupils whose accounts are reset. */
interface CwReset {
  resetCustomShack: boolean;
  resetStoryProgress: boolean;
  resetChallengeScores: boolean;
  resetCoins: boolean;
  resetBotName: boolean;
  date?: string | null;
}

/**
 * Changes accounts of the sibling product. Users and classes are given by their ids in this product. Every call rejects
 * when it fails, without telling the user.
 */
@Service()
export class CwUserApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly store = inject(AppStore);
  private readonly notices = inject(NoticesService);

  /** Deletes users in the sibling product. For an organisation without it, nothing is sent. */
  async bulkDeleteUsers(ids: readonly number[]): Promise<unknown> {
    return this.store.org?.hasCogwick
      ? this.qlvoApi.cwPost('remove', 'admin/users/bulkdelete-by-dv-id', { ids })
      : null;
  }

  // No screen asks for what follows yet

  me<T = unknown>(): Promise<T> {
    return this.qlvoApi.cwGet('users/me');
  }

  deleteUser(id: number): Promise<unknown> {
    return this.qlvoApi.cwPost('remove', `admin/users/${id}/delete-by-dv-id`, {});
  }

  bulkDeleteBands(ids: readonly number[]): Promise<unknown> {
    return this.qlvoApi.cwPost('remove', 'admin/bands/bulkdelete-by-dv-id', { ids });
  }

  /** Orders a reset of accounts; `resetQueueStatus` tells how far it is. */
  resetUsersCogwick<T = unknown>(ids: readonly number[], reset: CwReset): Promise<T> {
    return this.qlvoApi.cwPost('once', 'admin/accounts/reset-queued', {
      reset_custom_shack: reset.resetCustomShack,
      reset_story_progress: reset.resetStoryProgress,
      reset_challenge_scores: reset.resetChallengeScores,
      reset_bot_name: reset.resetBotName,
      reset_coins: reset.resetCoins,
      date: reset.date,
      ids,
    });
  }

  resetQueueStatus<T = unknown>(id: number | string): Promise<T> {
    return this.qlvoApi.cwGet(`admin/accounts/reset-queued-status/${encodeURIComponent(id)}`);
  }

  getUsers(orgId: number): Promise<{ users?: CwUser[] }> {
    const query = cwQuery('users', { org_id: Number(orgId) }, 'player_name first_name last_name dranvel_id');
    return this.qlvoApi.cwGraphQL(query, TEACHER_PATH);
  }

  getRobotNames<T = unknown>(): Promise<T> {
    return this.qlvoApi.cwGet('users/player-names');
  }

  savePlayerName(name: string): Promise<unknown> {
    return this.qlvoApi.cwPost('set', 'users/player-names', { player_name: name });
  }

  async saveLeaderboardsSetting(accountId: number, visible: boolean): Promise<unknown> {
    const answer = await this.storeSettings(accountId, { ShowLeaderboardToPupils: visible });
    void this.notices.success(`Leaderboards are now ${visible ? 'visible' : 'hidden'} to pupils`);
    return answer;
  }

  /**
   * Saves goals for the pupils' activity. With `minutes` there is one goal for all, otherwise one for each key of
   * `goals`. Without `startWeek` the goal is cleared.
   */
  saveActivityGoalSetting(
    accountId: number,
    goalSuffix: string,
    goals: Readonly<Record<string, { minutes: number }>> | null,
    minutes?: number | null,
    startWeek?: number | string | null,
  ): Promise<unknown> {
    const key = `activityGoal${goalSuffix}`;
    const settings: Record<string, object> = { [key]: {} };
    if (startWeek && minutes) settings[key] = { startWeek, minutes };
    else if (startWeek) {
      for (const [name, goal] of Object.entries(goals ?? {})) settings[name] = { startWeek, minutes: goal.minutes };
    }
    return this.storeSettings(accountId, settings);
  }

  userAccount(): Promise<{ data?: CwAccount | CwAccount[] }> {
    return this.qlvoApi.cwGet('accounts/me');
  }

  /**
   * Finds the user's account for the current organisation. A user of several organisations has an account with each.
   */
  async accountForOrg(): Promise<{ accountId?: number; settings: Record<string, unknown> }> {
    const { data } = await this.userAccount();
    const orgId = Number(this.store.org?.id);
    const account = Array.isArray(data) ? data.find(({ dranvel_id }) => Number(dranvel_id) === orgId) : data;
    return {
      accountId: account?.account_id ?? account?.id ?? account?.pivot?.account_id,
      settings: account?.settings ? JSON.parse(account.settings) : {},
    };
  }

  saveCurfewSettings(accountId: number, curfew: unknown, curfewChangeLog: unknown): Promise<unknown> {
    return this.storeSettings(accountId, { curfew, curfewChangeLog });
  }

  /** Sets how quickly a user earns coins. */
  setPacing(userId: number, multiplier: number): Promise<unknown> {
    return this.qlvoApi.cwPost(
      'set',
      'admin/users/updateCoinMultiplier',
      { id: userId, coin_multiplier: multiplier },
      true,
    );
  }

  private storeSettings(accountId: number, settings: object): Promise<unknown> {
    return this.qlvoApi.cwPost('set', 'admin/accounts/store-settings', {
      accountId,
      settings: JSON.stringify(settings),
    });
  }
}
