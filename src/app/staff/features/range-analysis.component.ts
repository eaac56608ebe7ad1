/*
 * Works out which ids of a range get a feature at a given percentage, and offers the totals and
 * the list separately. Both ways begin with `decideRange`, which reads the form and hands its
 * values to the service. `analyzeRange` counts the results into `rangeStats`, while
 * `showIncludedInRange` keeps those with access in `rangeIncluded`. The figures and the shortened
 * list are computed from these two signals, so they follow those methods and not the typing.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { action } from '#app/kit/state/action';
import { FigureRowComponent } from '#app/staff/shown/figure-row.component';
import { AccessTableComponent } from './access-table.component';
import { FeatureCalculatorService } from './feature-calculator.service';
import { OrgIdFieldComponent, orgIdRules } from './org-id-field.component';
import { rolloutControls, RolloutFieldsComponent } from './rollout-fields.component';
import { type AccessCounts, calculateBatchStats, type FeatureAccessResult } from './rollout-rule';

const idsShown = 100;

/**
 * The range and percentage are copied from the form along with the counts, so a result still names
 * what it was worked out for after the fields have changed.
 */
interface RangeStats extends AccessCounts {
  total: number;
  startId: number;
  endId: number;
  percentage: number;
}

/** Says how many organisations in a range of ids get the feature, and which. */
@Component({
  selector: 'qlv-range-analysis',
  imports: [
    AccessTableComponent,
    FigureRowComponent,
    MatButton,
    OrgIdFieldComponent,
    ReactiveFormsModule,
    RolloutFieldsComponent,
    TranslatePipe,
  ],
  templateUrl: './range-analysis.component.html',
  styleUrl: './results.scss',
})
export class RangeAnalysisComponent {
  private readonly calculator = inject(FeatureCalculatorService);
  private readonly translate = inject(TranslateService);

  /**
   * The spread puts `percentage` and `checkOverrides` beside the two ids in one flat group.
   */
  protected readonly rangeForm = inject(NonNullableFormBuilder).group({
    startId: [1, orgIdRules],
    endId: [1000, orgIdRules],
    ...rolloutControls(),
  });
  protected readonly rangeStats = signal<RangeStats | null>(null);
  /** The organisations that get the feature; null until somebody asks for them. */
  protected readonly rangeIncluded = signal<readonly FeatureAccessResult[] | null>(null);
  /**
   * Limits the display alone: of 250 organisations the first 100 appear, while `rangeIncluded`
   * keeps all 250 for the export.
   */
  protected readonly rangeIncludedDisplay = computed(() => this.rangeIncluded()?.slice(0, idsShown) ?? []);
  protected readonly figures = computed(() => {
    const stats = this.rangeStats();
    if (!stats) return [];
    const text = (key: string): string => this.translate.instant(key);
    return [
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.totalOrgs'), value: stats.total },
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.included'), value: stats.included },
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.excluded'), value: stats.excluded },
      { label: text('ADMIN.FEATURE_CALCULATOR.statistics.actualPercentage'), value: `${stats.actualPercentage}%` },
    ];
  });

  protected readonly exportRangeCSV = action(() => this.calculator.exportCsv('range', this.rangeIncluded() ?? []));

  protected analyzeRange(): void {
    const results = this.decideRange();
    // An empty result leaves the earlier figures standing. It must not reach
    // `calculateBatchStats`, where 0 / 0 would make the percentage the text "NaN".
    if (!results.length) return;
    const { startId, endId, percentage } = this.rangeForm.getRawValue();
    this.rangeStats.set({ ...calculateBatchStats(results), total: results.length, startId, endId, percentage });
  }

  protected showIncludedInRange(): void {
    const results = this.decideRange();
    // If ids were decided but none has access, the list becomes empty rather than null.
    if (results.length) this.rangeIncluded.set(results.filter(({ hasAccess }) => hasAccess));
  }

  private decideRange(): FeatureAccessResult[] {
    const { startId, endId, percentage, checkOverrides } = this.rangeForm.getRawValue();
    return this.calculator.accessInRange(startId, endId, percentage, checkOverrides);
  }
}
