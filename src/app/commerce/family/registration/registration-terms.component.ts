import { Component, computed, input, model } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { termsLinkOf } from '#app/commerce/subscriptions/model/terms-link';

/** Asks for agreement with the terms of the company that sells in the buyer's country. */
@Component({
  selector: 'qlv-registration-terms',
  imports: [MatCheckbox, TranslatePipe],
  template: `
    <mat-checkbox [checked]="agreed()" (change)="agreed.set($event.checked)">
      {{ 'subscriptionTerms.agreeToTheFollowingTermsAndConditions' | translate }}
    </mat-checkbox>
    <ul>
      <li>
        <a target="_blank" rel="noopener" [href]="tncsLink()">{{ 'subscriptionTerms.termsNConditions' | translate }}</a>
      </li>
    </ul>
  `,
  styles: `
    ul {
      margin: 0;
      padding-inline-start: var(--space-8);
    }
  `,
})
export class RegistrationTermsComponent {
  /** Two-letter code of the buyer's country. */
  readonly country = input<string>();
  readonly agreed = model(false);

  protected readonly tncsLink = computed(() => termsLinkOf(this.country()));
}
