/*
 * Collects the agreement that an order needs and links to the terms for the buyer's country. The
 * boxes aren't stored here: each click passes through `change`, which emits a full record, and the
 * parent must hand that back through `terms`. The same rule, `termsComplete`, is asked twice about
 * the record, once to hide the button and once to enable it.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { termsComplete } from '#app/commerce/subscriptions/model/form-rules';
import type { TermsRecord } from '#app/commerce/subscriptions/model/subscription-form';
import { termsLinkOf } from '#app/commerce/subscriptions/model/terms-link';

/**
 * Asks for agreement with the terms of the company that sells in the school's country. A trial must also be asked for
 * by staff.
 */
@Component({
  selector: 'qlv-subscription-terms',
  imports: [MatCheckbox, SubscriptionPartComponent, TranslatePipe],
  template: `
    <qlv-subscription-part
      [title]="'subscriptionTerms.tncAgreement' | translate"
      [continueEnabled]="isValid()"
      [hideContinue]="isDone()"
      (continue)="change({ complete: true })"
    >
      <div card1 class="boxes">
        @if (trialOnly()) {
          <mat-checkbox required [checked]="terms().isTeacher" (change)="change({ isTeacher: $event.checked })">
            {{ 'subscriptionTerms.strictlyNoChildrenMayApplyForATrial' | translate }}
          </mat-checkbox>
        }
        <mat-checkbox required [checked]="terms().tcAgree" (change)="change({ tcAgree: $event.checked })">
          {{ 'subscriptionTerms.agreeToTheFollowingTermsAndConditions' | translate }}
        </mat-checkbox>
        <ul>
          <li>
            <a target="_blank" rel="noopener" [href]="tncsLink()">{{
              'subscriptionTerms.termsNConditions' | translate
            }}</a>
          </li>
        </ul>
      </div>
    </qlv-subscription-part>
  `,
  styles: `
    .boxes {
      display: grid;
      gap: var(--space-2);
    }
    ul {
      margin: 0;
      padding-inline-start: var(--space-8);
    }
  `,
})
export class SubscriptionTermsComponent {
  readonly terms = input.required<TermsRecord>();
  readonly location = input.required<PurchaseCountry>();
  readonly trialOnly = input(false);
  /** The step's answers after every change, whether they are complete or not. */
  readonly completed = output<TermsRecord>();

  protected readonly isDone = computed(() => termsComplete(this.terms(), this.trialOnly()));
  /**
   * Asks the rule as though the button had been pressed already. With `{ tcAgree: true }` it
   * judges `{ tcAgree: true, complete: true }`; without the added mark, the button would wait for
   * something that only the button can set.
   */
  protected readonly isValid = computed(() => termsComplete({ ...this.terms(), complete: true }, this.trialOnly()));
  protected readonly tncsLink = computed(() => termsLinkOf(this.location().country_code));

  /**
   * Takes over the two answers but leaves `complete` behind, so touching a box reopens the step:
   * from `{ tcAgree: true, complete: true }`, clearing the box emits `tcAgree: false` with no
   * `complete`. Only the button's own change brings the mark in. `change` is spread last so that
   * the new answer replaces the old one.
   */
  protected change(change: TermsRecord): void {
    const { isTeacher, tcAgree } = this.terms();
    this.completed.emit({ isTeacher, tcAgree, ...change });
  }
}
