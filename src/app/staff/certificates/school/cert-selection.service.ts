/*
 * Holds the ticked ids in one signal; every change goes through `selectAll`, which replaces the
 * whole set. The questions about ticked pupils take the current list as an argument, so an id that
 * isn't in that list counts in `selectedCount` but nowhere else.
 */
import { computed, Injectable, signal } from '@angular/core';
import type { CertScanUser } from '#app/core/net/endpoints/staff/certificate-records';

type Users = readonly CertScanUser[];

/** Keeps which pupils of a list are ticked. */
@Injectable()
export class CertSelectionService {
  private readonly selectedUserIds = signal<ReadonlySet<number>>(new Set());
  readonly selectedCount = computed(() => this.selectedUserIds().size);

  isSelected(userId: number): boolean {
    return this.selectedUserIds().has(userId);
  }

  toggleUser(userId: number): void {
    // Copies instead of changing the set in place, since a signal notices only a new object.
    const others = [...this.selectedUserIds()].filter((id) => id !== userId);
    this.selectAll(this.isSelected(userId) ? others : [...others, userId]);
  }

  selectAll(userIds: readonly number[]): void {
    this.selectedUserIds.set(new Set(userIds));
  }

  clearAll(): void {
    this.selectAll([]);
  }

  selectAutoFixable(users: Users): void {
    this.selectAll(users.filter(({ canAutoFix }) => canAutoFix).map(({ userId }) => userId));
  }

  getSelectedUsers(users: Users): CertScanUser[] {
    return users.filter(({ userId }) => this.isSelected(userId));
  }

  getSelectedAutoFixableUsers(users: Users): CertScanUser[] {
    return this.getSelectedUsers(users).filter(({ canAutoFix }) => canAutoFix);
  }

  allSelected(users: Users): boolean {
    // An empty list doesn't count as fully ticked, although 0 equals 0.
    return users.length > 0 && this.getSelectedUsers(users).length === users.length;
  }

  someSelected(users: Users): boolean {
    return this.getSelectedUsers(users).length > 0 && !this.allSelected(users);
  }

  // No screen asks for what follows yet

  getAutoFixableCount(users: Users): number {
    // Counts only pupils who are both ticked and repairable, not all the repairable ones in the
    // list.
    return this.getSelectedAutoFixableUsers(users).length;
  }
}
