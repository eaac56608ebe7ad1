/*
 * Decides for one organisation whether it gets a feature at the percentage entered.
 * `checkSingleAccess` reads the form, lets the service decide and puts the answer into
 * `singleResult`. The answer stays as it is while the form is edited, until the method runs again.
 */
import { Component, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { accessStatus } from './access-status';
import { FeatureCalculatorService } from './feature-calculator.service';
import { OrgIdFieldComponent, orgIdRules } from './org-id-field.component';
import { rolloutControls, RolloutFieldsComponent } from './rollout-fields.component';
import type { FeatureAccessResult } from './rollout-rule';

/** Says whether one organisation gets the feature, and why. */
@Component({
  selector: 'qlv-single-check',
  imports: [FigurePipe, MatButton, OrgIdFieldComponent, ReactiveFormsModule, RolloutFieldsComponent, TranslatePipe],
  templateUrl: './single-check.component.html',
  styleUrl: './results.scss',
})
export class SingleCheckComponent {
  private readonly calculator = inject(FeatureCalculatorService);

  /**
   * By the checksum, 192320 has percentile 14. At the initial 10 % it therefore needs its override
   * to get in.
   */
  protected readonly singleCheckForm = inject(NonNullableFormBuilder).group({
    // An example to begin with, from the override list.
    orgId: [192320, orgIdRules],
    ...rolloutControls(),
  });
  protected readonly singleResult = signal<FeatureAccessResult | null>(null);
  /**
   * A template reaches members of its class but not imports, so the imported `accessStatus` is
   * made a member.
   */
  protected readonly accessStatus = accessStatus;

  protected checkSingleAccess(): void {
    const { orgId, percentage, checkOverrides } = this.singleCheckForm.getRawValue();
    this.singleResult.set(this.calculator.hasFeatureAccess(orgId, percentage, checkOverrides));
  }
}
