import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import type { SwitchUserPair, SwitchUserRecord } from '#app/core/net/endpoints/account/switch-user-record';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { WondeQlvoApi } from '#app/core/net/endpoints/school/wonde-qlvo.api';
import { CardComponent } from '#app/kit/cards/card.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { ErrorComponent } from '#app/kit/dialogs/messages/error.component';
import { action } from '#app/kit/state/action';
import { AdminSwitchUserDetailsComponent } from './admin-switch-user-details.component';

type Id = number | null;

/** What the page shows of both accounts. Their other fields may change by themselves, as the time of a login does. */
const shownOf = (...users: SwitchUserRecord[]): string =>
  users
    .flatMap((user) => [
      user.wondeId,
      user.firstName,
      user.lastName,
      user.username,
      user.yearGroup,
      user.maths?.name,
      user.pastoral?.name,
    ])
    .join('\n');

/**
 * Exchanges the details of two people who have used each other's accounts by mistake. The accounts keep their user
 * names.
 */
@Component({
  selector: 'qlv-admin-switch-users',
  imports: [
    AdminSwitchUserDetailsComponent,
    CardComponent,
    ErrorComponent,
    LoadingComponent,
    MatButton,
    MatInputModule,
  ],
  templateUrl: './admin-switch-users.component.html',
  host: { class: 'work-page' },
})
export class AdminSwitchUsersComponent {
  private readonly userApi = inject(UserApi);
  private readonly wonde = inject(WondeQlvoApi);

  protected readonly userId1 = signal<Id>(null);
  protected readonly userId2 = signal<Id>(null);
  /** Both accounts as the service has them; null until they are loaded. */
  protected readonly existing = signal<SwitchUserPair | null>(null);
  /** What will be written into each account. */
  protected readonly updatedUser1 = signal<SwitchUserRecord | null>(null);
  protected readonly updatedUser2 = signal<SwitchUserRecord | null>(null);
  protected readonly success = signal(false);
  protected readonly accounts = [
    { key: 'user1', place: 'first', id: this.userId1, updated: this.updatedUser1 },
    { key: 'user2', place: 'second', id: this.userId2, updated: this.updatedUser2 },
  ] as const;

  protected readonly hasIds = computed(() => !!this.userId1() && !!this.userId2());
  protected readonly hasWonde = computed(() => !!this.connected());
  /** Id of an account that comes from the school's information system, if either does. */
  private readonly connected = computed(() => {
    const { user1, user2 } = this.existing() ?? {};
    return user1?.wondeId ? this.userId1() : user2?.wondeId ? this.userId2() : null;
  });

  private readonly run = action((work: () => Promise<void>) => work(), { inline: true });
  protected readonly loading = this.run.busy;
  protected readonly error = linkedSignal(() => this.run.failure()?.error);

  protected userChanged(): void {
    this.existing.set(null);
    this.success.set(false);
    this.error.set(undefined);
  }

  protected reset(): void {
    this.userId1.set(null);
    this.userId2.set(null);
    this.userChanged();
  }

  protected async loadUsers(): Promise<void> {
    await this.run(() => this.load());
  }

  protected async switch(): Promise<void> {
    await this.run(() => this.send());
  }

  /** Exchanges the details, then lets the school's information system overwrite them with its own. */
  protected async sync(): Promise<void> {
    await this.run(async () => {
      const account = await this.userApi.studentDetail(this.connected()!);
      const orgId = Number(account?.main_organisation_id);
      if (!orgId) throw new Error('The school of these users is not known, so nothing was sent.');
      await this.send(orgId);
    });
  }

  private async load(): Promise<void> {
    this.existing.set(null);
    this.show(await this.userApi.getSwitchUserInfo(this.userId1()!, this.userId2()!));
  }

  private show({ user1, user2 }: SwitchUserPair): void {
    this.existing.set({ user1, user2 });
    this.updatedUser1.set({ ...user2, username: user1.username });
    this.updatedUser2.set({ ...user1, username: user2.username });
  }

  /**
   * Whether the accounts have these details already, as after a sync that failed. If a colleague has changed them since
   * they were loaded, they are shown anew, and nothing is sent: it would undo that change.
   */
  private async isSwitched(): Promise<boolean> {
    const { user1, user2 } = await this.userApi.getSwitchUserInfo(this.userId1()!, this.userId2()!);
    const present = shownOf(user1, user2);
    if (present === shownOf(this.existing()!.user1, this.existing()!.user2)) return false;
    if (present === shownOf(this.updatedUser1()!, this.updatedUser2()!)) return true;
    this.show({ user1, user2 });
    throw new Error('A colleague has changed these accounts meanwhile. Check their new details, then press again.');
  }

  /** @param orgId school whose information system overwrites the details afterwards */
  private async send(orgId?: number): Promise<void> {
    if (!(await this.isSwitched())) {
      await this.userApi.switchUsers(this.userId1()!, this.userId2()!, this.updatedUser1()!, this.updatedUser2()!);
    }
    if (orgId) await this.wonde.syncAll(orgId);
    this.success.set(true);
    await this.load();
  }
}
