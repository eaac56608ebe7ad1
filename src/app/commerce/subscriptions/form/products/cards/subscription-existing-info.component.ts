/*
 * Turns two sets of dates, one for what is running and one for what has ended, into up to two
 * bands of text lines. Each date becomes a line whose wording depends on the item, on whether it
 * was a gift and on the band. The template then works out the days from the date and puts them
 * into the text.
 */
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import {
  type HeldItem,
  heldItems,
  type ProductDates,
} from '#app/commerce/subscriptions/form/products/rules/product-dates';

/** Beginnings of the keys of each item's texts. */
const keys: Record<HeldItem, { bought: string; gift: string }> = {
  qlvo: { bought: 'qlvoSubscription', gift: 'giftQLVOSubscription' },
  qlvoStats: { bought: 'qlvoStatsBolton', gift: 'giftQlvoStatsBolton' },
  qlvoSessions: { bought: 'qlvoSessionsBolton', gift: 'giftQlvoSessionsBolton' },
  cw: { bought: 'qlvoCogwickSubscription', gift: 'giftCogwickSubscription' },
};

/**
 * Items without a date are skipped, and the rest keep the order of heldItems. A gifted qlvo in the
 * active band gets 'giftQLVOSubscription' + 'DaysRemaining', so each prefix needs a text for both
 * endings.
 */
const linesOf = (dates: ProductDates, ending: string) =>
  heldItems
    .filter((item) => dates[item])
    .map((item) => ({ key: keys[item][dates[`${item}Gifted`] ? 'gift' : 'bought'] + ending, date: dates[item] }));

/** Tells an organisation what it has and what has expired. */
@Component({
  selector: 'qlv-subscription-existing-info',
  imports: [DatePipe, MatIcon, TranslateHtmlPipe, TranslatePipe],
  template: `
    @for (band of bands(); track band.kind) {
      <div [class]="band.kind">
        <mat-icon>info</mat-icon>
        <strong>{{ band.title | translate }}</strong>
        <ul>
          @for (line of band.lines; track line.key) {
            @let days = line.date | qlvDate: 'daysDiff';
            <li [innerHTML]="'subscriptionRenew.' + line.key | translateHtml: { days }"></li>
          }
        </ul>
      </div>
    }
  `,
  styleUrl: './subscription-existing-info.component.scss',
})
export class SubscriptionExistingInfoComponent {
  readonly active = input.required<ProductDates>();
  readonly expired = input.required<ProductDates>();
  readonly initType = input<string | null>();

  /**
   * A band without lines is left out together with its title. The type 'trial' removes both bands,
   * whatever dates there are.
   */
  protected readonly bands = computed(() =>
    [
      {
        kind: 'active',
        title: 'subscriptionRenew.youAreCurrentSubscribedTo',
        lines: linesOf(this.active(), 'DaysRemaining'),
      },
      {
        kind: 'expired',
        title: 'subscriptionRenew.youWerePreviousSubscribedTo',
        lines: linesOf(this.expired(), 'ExpiredDaysAgo'),
      },
    ].filter(({ lines }) => lines.length > 0 && this.initType() !== 'trial'),
  );
}
