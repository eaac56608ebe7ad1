/*
 * Offers two lengths of subscription as toggle buttons and reports the choice; if canProRata is
 * false, it renders nothing and its host is hidden. The selected length is derived from the
 * current code and not stored here, so the parent has to answer proRataSelected with a new
 * currentMcode. Continue emits that derived state, not the button last pressed.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatButtonToggle, MatButtonToggleGroup } from '@angular/material/button-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';

/** Asks whether to subscribe for a year or until a day that the service offers. The outputs are true for the day. */
@Component({
  selector: 'qlv-subscription-prorata-toggle',
  imports: [MatButtonToggle, MatButtonToggleGroup, SubscriptionPartComponent, TranslatePipe],
  template: `
    @if (canProRata()) {
      <qlv-subscription-part
        [title]="'subscriptionRenew.subscriptionLength' | translate"
        [cardCount]="0"
        [continueEnabled]="true"
        [hideContinue]="hideContinue()"
        (continue)="continueClicked.emit(isProRata())"
      >
        <mat-button-toggle-group
          [attr.aria-label]="'subscriptionRenew.durationOptions' | translate"
          [value]="isProRata() ? '' + proRataDays() : 'standard'"
          (change)="proRataSelected.emit($event.value !== 'standard')"
        >
          <mat-button-toggle [value]="'' + proRataDays()">
            {{ 'subscriptionRenew.subscribeUntil' | translate: { date: until() } }}
          </mat-button-toggle>
          <mat-button-toggle value="standard">
            {{ 'subscriptionRenew.subscribeFor12Months' | translate }}
          </mat-button-toggle>
        </mat-button-toggle-group>
      </qlv-subscription-part>
    }
  `,
  styles: `
    :host(:empty) {
      display: none;
    }
    mat-button-toggle {
      display: grid;
      flex: 1;
      white-space: normal;

      ::ng-deep .mat-button-toggle-label-content {
        padding-block: var(--space-3);
        line-height: 1.3;
      }
    }
  `,
})
export class SubscriptionProrataToggleComponent {
  readonly canProRata = input(false);
  /**
   * Besides the date, this gives the day's button its value, as text such as '30', which can't
   * collide with 'standard'.
   */
  readonly proRataDays = input(0);
  /**
   * No code and the code 'standard' both mean twelve months; any other code selects the day,
   * whatever its text.
   */
  readonly currentMcode = input<string | null>();
  readonly hideContinue = input(false);

  readonly proRataSelected = output<boolean>();
  readonly continueClicked = output<boolean>();

  // The code "standard" can come only from the page's address.
  protected readonly isProRata = computed(() => Boolean(this.currentMcode()) && this.currentMcode() !== 'standard');
  /**
   * Counts from the service's current date: 30 days from 10 March 2027 give '9th Apr 2027'.
   */
  protected readonly until = computed(() =>
    DateFactory.atService().add(this.proRataDays(), 'day').format('Do MMM YYYY'),
  );
}
