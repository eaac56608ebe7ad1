/*
 * Checks a typed list of organisations against one rollout percentage, then shows totals and a
 * table beside the form. Submitting reads the ids through the shared service and stores one result
 * for each. The totals, the table and the CSV export all work from those stored results, not from
 * the form, so they agree with each other even while the user is typing new values.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { action } from '#app/kit/state/action';
import { FigureRowComponent } from '#app/staff/shown/figure-row.component';
import { AccessTableComponent } from './access-table.component';
import { FeatureCalculatorService } from './feature-calculator.service';
import { OrgListFieldComponent } from './org-list-field.component';
import { rolloutControls, RolloutFieldsComponent } from './rollout-fields.component';
import { calculateBatchStats, type FeatureAccessResult } from './rollout-rule';

/** Says which organisations of a typed list get the feature. */
@Component({
  selector: 'qlv-batch-test',
  imports: [
    AccessTableComponent,
    FigureRowComponent,
    MatButton,
    OrgListFieldComponent,
    ReactiveFormsModule,
    RolloutFieldsComponent,
    TranslatePipe,
  ],
  template: `
    <div class="halves">
      <form
        class="stack"
        [attr.aria-label]="'ADMIN.FEATURE_CALCULATOR.accessibility.batchOrgTest' | translate"
        [formGroup]="batchForm"
        (ngSubmit)="batchCheck()"
      >
        <qlv-org-list-field
          [control]="batchForm.controls.orgIds"
          [hint]="'ADMIN.FEATURE_CALCULATOR.hints.batchIds' | translate"
          [placeholder]="'ADMIN.FEATURE_CALCULATOR.placeholders.batchIds' | translate"
        />
        <qlv-rollout-fields [controls]="batchForm.controls" />
        <div class="cluster">
          <button matButton="filled" type="submit" [disabled]="batchForm.invalid">
            {{ 'ADMIN.FEATURE_CALCULATOR.buttons.testBatch' | translate }}
          </button>
          <button
            matButton="outlined"
            type="button"
            [disabled]="!batchResults().length || exportBatchCSV.busy()"
            (click)="exportBatchCSV()"
          >
            {{ 'ADMIN.FEATURE_CALCULATOR.buttons.exportCsv' | translate }}
          </button>
        </div>
      </form>
      @if (batchResults().length) {
        <section class="stack" [attr.aria-label]="'ADMIN.FEATURE_CALCULATOR.accessibility.batchResults' | translate">
          <qlv-figure-row
            [figures]="figures()"
            [label]="'ADMIN.FEATURE_CALCULATOR.accessibility.statisticsSummary' | translate"
          />
          <qlv-access-table
            [columns]="batchDisplayedColumns"
            [label]="'ADMIN.FEATURE_CALCULATOR.accessibility.resultsTable' | translate"
            [results]="batchResults()"
          />
        </section>
      }
    </div>
  `,
  styleUrl: './results.scss',
})
export class BatchTestComponent {
  private readonly calculator = inject(FeatureCalculatorService);
  private readonly translate = inject(TranslateService);

  /**
   * Adds `status`, which the table leaves out by default.
   */
  protected readonly batchDisplayedColumns = ['orgId', 'percentile', 'status'];
  protected readonly batchForm = inject(NonNullableFormBuilder).group({
    // An example to begin with: three organisations that stand in the override list, and two that don't.
    orgIds: ['192320\n223769\n28\n12345\n67890', Validators.required],
    ...rolloutControls(),
  });
  /**
   * A snapshot of the last successful check: editing the form or the override list doesn't
   * recalculate it. While it is empty, the template hides the results and disables the export,
   * which `exportCsv` depends on because it reads the first result.
   */
  protected readonly batchResults = signal<readonly FeatureAccessResult[]>([]);
  /**
   * Worked out again when the results change. The figure for overrides is left out when there are
   * none, while the other three stay even at 0.
   */
  protected readonly figures = computed(() => {
    const { included, excluded, overridden, actualPercentage } = calculateBatchStats(this.batchResults());
    const text = (key: string): string => this.translate.instant(key);
    return [
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.included'), value: included },
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.excluded'), value: excluded },
      ...(overridden ? [{ label: text('ADMIN.FEATURE_CALCULATOR.statistics.overridden'), value: overridden }] : []),
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.actualPercentage'), value: `${actualPercentage}%` },
    ];
  });

  /**
   * The arrow function reads the results when it runs, so the file holds the latest check. The
   * template disables the button while `busy()` is true.
   */
  protected readonly exportBatchCSV = action(() => this.calculator.exportCsv('batch', this.batchResults()));

  protected batchCheck(): void {
    const { orgIds, percentage, checkOverrides } = this.batchForm.getRawValue();
    const ids = this.calculator.parseOrgIds(orgIds);
    // The form only requires some text, so one without a usable id gets this far. The service has
    // already told the user, and the earlier results stay on the screen.
    if (!ids.length) return;
    // One percentage goes into every result of a check. The export relies on that: it takes the
    // percentage for all its rows and for the file's name from the first result.
    this.batchResults.set(ids.map((id) => this.calculator.hasFeatureAccess(id, percentage, checkOverrides)));
  }
}
