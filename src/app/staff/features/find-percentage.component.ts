/*
 * Answers the reverse question of the other tabs: not who has access at a percentage, but which
 * percentage is needed. There are two separate forms, one for a single id and one for a list, each
 * with a result signal of its own, so using one leaves the other's answer in place. Both pass the
 * shared override list to the functions of the rollout rule.
 */
import { Component, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { CardComponent } from '#app/kit/cards/card.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { FeatureCalculatorService } from './feature-calculator.service';
import { OrgIdFieldComponent, orgIdRules } from './org-id-field.component';
import { OrgListFieldComponent } from './org-list-field.component';
import {
  minimumPercentage,
  type MinimumPercentageResult,
  requiredPercentage,
  type RequiredPercentageResult,
} from './rollout-rule';

/**
 * Finds the rollout percentage at which one organisation, or every one of a list, gets the feature. The override list
 * always counts here.
 */
@Component({
  selector: 'qlv-find-percentage',
  imports: [
    CardComponent,
    FigurePipe,
    MatButton,
    OrgIdFieldComponent,
    OrgListFieldComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './find-percentage.component.html',
  styleUrl: './results.scss',
})
export class FindPercentageComponent {
  private readonly calculator = inject(FeatureCalculatorService);
  private readonly forms = inject(NonNullableFormBuilder);

  /** Both forms begin with examples. */
  protected readonly reverseForm = this.forms.group({ orgId: [12345, orgIdRules] });
  /**
   * Null until the first search.
   */
  protected readonly reverseResult = signal<RequiredPercentageResult | null>(null);
  protected readonly multipleReverseForm = this.forms.group({ orgIds: ['12345\n67890\n11111', Validators.required] });
  protected readonly multipleReverseResult = signal<MinimumPercentageResult | null>(null);

  protected findRequiredPercentage(): void {
    // The override list is read at this moment, so changing it later doesn't alter the answer.
    this.reverseResult.set(requiredPercentage(this.reverseForm.getRawValue().orgId, this.calculator.overrideIds()));
  }

  protected findMinimumPercentage(): void {
    const ids = this.calculator.parseOrgIds(this.multipleReverseForm.getRawValue().orgIds);
    // Without a usable id the former answer stays, and `parseOrgIds` has already told the user.
    if (ids.length) this.multipleReverseResult.set(minimumPercentage(ids, this.calculator.overrideIds()));
  }
}
