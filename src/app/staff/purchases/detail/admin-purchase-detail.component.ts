import { Component, computed, DestroyRef, inject, input, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { AdminPurchaseStatus, type SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { BadgeComponent } from '#app/staff/purchases/badge.component';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';
import { PurchaseLogComponent } from './purchase-log.component';
import { PurchaseRepairsService } from './purchase-repairs.service';
import { sectionsOf } from './purchase-sections';
import { TestMailComponent } from './test-mail.component';

/** A panel with everything about one purchase. If its status needs a repair, there is a button for it. */
@Component({
  selector: 'qlv-admin-purchase-detail',
  imports: [
    BadgeComponent,
    DvIconComponent,
    LoadingComponent,
    MatButton,
    PurchaseLogComponent,
    TestMailComponent,
    TranslatePipe,
  ],
  templateUrl: './admin-purchase-detail.component.html',
  styleUrl: './admin-purchase-detail.component.scss',
})
export class AdminPurchaseDetailComponent {
  private readonly api = inject(AdminApi);
  private readonly repairs = inject(PurchaseRepairsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly translate = inject(TranslateService);
  private readonly openOutcomeText = injectOpenOutcomeText();

  readonly purchase = input.required<SeatPurchaseRecord>();
  /** Called after a repair, so that the list behind the panel loads again. It may return a promise to wait for. */
  readonly onRefresh = input<() => unknown>();

  protected readonly Status = AdminPurchaseStatus;
  /**
   * The purchase as it is shown. After a repair it is right at once, even if the list's filters leave the purchase out
   * by now.
   */
  protected readonly current = linkedSignal(() => this.purchase());
  protected readonly sections = computed(() => {
    const { status } = this.current();
    const isUnpaid = status === AdminPurchaseStatus.PROCESSING;
    const name = isUnpaid ? this.translate.instant('ADMIN_PURCHASES.notPaid') : status;
    return sectionsOf(this.current(), name);
  });

  /** Whether this purchase is being repaired. The panel may have shown another one when the repair began. */
  protected readonly isBeingRepaired = computed(() => this.repairs.isUnderWay(this.purchase().id));

  protected readonly confirmPurchase = action(async () => {
    const purchase = this.purchase();
    if (!window.confirm(`Are you sure you want to manually confirm purchase #${purchase.id}?`)) return;
    const failed = { logged: 'Error confirming purchase:', told: 'Failed to confirm purchase: ' };
    await this.repair(purchase, failed, async () => {
      await this.api.confirmPendingPurchase(purchase.id);
      return { told: 'Purchase confirmed successfully!' };
    });
  });

  protected readonly processAccountCreation = action(async () => {
    const purchase = this.purchase();
    const question =
      `Are you sure you want to manually process account creation for purchase #${purchase.id}?\n\n` +
      'This will bypass the queue and directly create the org, user, and subscription.';
    if (!window.confirm(question)) return;
    const failed = { logged: 'Error processing account creation:', told: 'Failed to process account creation: ' };
    await this.repair(purchase, failed, async () => {
      const { orgId, userId } = await this.api.processAccountCreation(purchase.id);
      return { told: `Account created successfully!\n\nOrg ID: ${orgId}\nUser ID: ${userId}`, orgId, userId };
    });
  });

  /** @param failed beginnings of the messages about a failure, in the console and for the staff */
  private async repair(
    purchase: SeatPurchaseRecord,
    failed: { logged: string; told: string },
    work: () => Promise<Partial<SeatPurchaseRecord> & { told: string }>,
  ): Promise<void> {
    const isInView = () => !this.destroyRef.destroyed && this.purchase().id === purchase.id;
    const tell = (text: string) => window.alert(isInView() ? text : `Purchase #${purchase.id}: ${text}`);
    try {
      const { told, ...made } = await this.repairs.run(purchase.id, work);
      if (isInView()) this.current.update((record) => ({ ...record, ...made, status: AdminPurchaseStatus.COMPLETED }));
      tell(told);
    } catch (error) {
      console.error(failed.logged, errorToText(error));
      const record = await this.lookUp(purchase);
      if (!record && this.openOutcomeText(error)) return tell(this.openOutcomeText(error)!);
      if (record?.status !== AdminPurchaseStatus.COMPLETED) return tell(failed.told + errorToText(error));
      if (isInView()) this.current.set(record);
      tell(`The account is there: org ID ${record.orgId}, user ID ${record.userId}.`);
    }
    await this.onRefresh()?.();
  }

  /** Loads the purchase again: if the answer to a repair was lost, it may have succeeded all the same. */
  private async lookUp({ id, email }: SeatPurchaseRecord): Promise<SeatPurchaseRecord | undefined> {
    const found = await this.api.searchPurchases(email).catch(() => null);
    return found?.data.find((record) => record.id === id);
  }

  protected readonly sendWelcomeEmail = (id: number, to: string) => this.api.sendTestWelcomeEmail(id, to);
  protected readonly sendAdminEmail = (id: number, to: string) => this.api.sendTestAdminEmail(id, to);
}
