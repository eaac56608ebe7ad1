import { inject, Service } from '@angular/core';
import { defer, type Observable } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DataService } from '#app/core/net/clients/data.service';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { type PurchaseRow, Shop2Api } from './shop2.api';
import { Shop2Service } from './shop2.service';

export const isAmong = (rows: readonly PurchaseRow[], { user_id, prop_id }: PurchaseRow): boolean =>
  rows.some((row) => Number(row.user_id) === Number(user_id) && Number(row.prop_id) === Number(prop_id));

/** Refunds and downloads the avatar purchases of a school or family. This is for its adults. */
@Service()
export class AvatarService {
  private readonly api = inject(Shop2Api);
  private readonly confirmation = inject(ConfirmationService);
  private readonly data = inject(DataService);
  private readonly files = inject(FileSaverService);
  private readonly notices = inject(NoticesService);
  private readonly shop = inject(Shop2Service);
  private readonly orgs = inject(OrgApi);
  private readonly store = inject(AppStore);

  /**
   * Asks the user, refunds the purchases and says so. Gives the server's answer, or null if the user decides against it.
   */
  refund(rows: readonly PurchaseRow[]): Observable<unknown> {
    const phrase = (name: string) => ({ key: `serviceMessage.${name}`, params: { avatarsLength: rows.length } });
    const several = rows.length > 1;
    return defer(async () => {
      const confirmed = await this.confirmation.ask({
        title: phrase('refundDialog'),
        message: phrase(several ? 'refundDialogMessage' : 'refundDialogMessageSingle'),
        action: phrase('refundDialogAction'),
      });
      if (!confirmed) return null;
      const { org, user } = this.store;
      const answer = await despiteLostAnswer(
        () => this.api.avatarRefund(rows, org!.id, user!.id),
        async () => ((await this.areBought(rows, org!.id)) ? undefined : {}),
      );
      void this.notices.success(phrase(several ? 'refundSuccess' : 'refundSuccessSingle'));
      if (rows.some(({ user_id: buyer }) => this.store.isStillHere(Number(buyer)))) {
        this.shop.renewUser().catch((error) => console.warn('The avatar shows with the next reload', error));
      }
      // Null would mean that the user has decided against it.
      return answer ?? {};
    });
  }

  /** Whether any of these purchases still stands. */
  private async areBought(rows: readonly PurchaseRow[], orgId: number): Promise<boolean> {
    const { users: purchases } = await answerOf(this.orgs.getAvatarPurchases(orgId, 'all'));
    return purchases.some((purchase) => isAmong(rows, purchase));
  }

  /** Downloads a list of all purchases of the school or family. */
  async downloadCsv(): Promise<void> {
    const content = await answerOf(this.data.postFile({ orgid: this.store.org!.id }, 'avatars_download'));
    await this.files.save(new Blob([content], { type: 'text/csv' }), 'QLVO Avatar Purchases.csv');
  }
}
