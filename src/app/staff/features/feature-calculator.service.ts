import { inject, Service, signal } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { CsvExport } from '#app/core/platform/csv-export';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { featureAccess, type FeatureAccessResult, parseOrgIds } from './rollout-rule';

const longestRange = 100_000;

/** Shared by the calculator's tabs: the override list, and messages about what can't be done. */
@Service({ autoProvided: false })
export class FeatureCalculatorService {
  private readonly snackBar = inject(MatSnackBar);
  private readonly translate = inject(TranslateService);
  private readonly files = inject(FileSaverService);

  /** Organisations that get a feature at any percentage. */
  readonly overrideIds = signal<readonly number[]>(environment.rolloutOverrideIds);

  /** Gives a record in any case: its `hasAccess` is the answer. */
  hasFeatureAccess(orgId: number, percentage: number, checkOverrides = true): FeatureAccessResult {
    return featureAccess(orgId, percentage, checkOverrides ? this.overrideIds() : []);
  }

  /** Reads the ids in a text, and tells the user if there are none. */
  parseOrgIds(text: string): number[] {
    const ids = parseOrgIds(text);
    if (!ids.length) this.tell('ADMIN.FEATURE_CALCULATOR.errors.noValidIds');
    return ids;
  }

  /**
   * Works out the result for every organisation from one id to another. If the range is wrong, it tells the user and
   * gives an empty list.
   */
  accessInRange(startId: number, endId: number, percentage: number, checkOverrides: boolean): FeatureAccessResult[] {
    if (startId > endId) this.tell('ADMIN.FEATURE_CALCULATOR.errors.startEndRelation');
    else if (endId - startId >= longestRange) this.tell('ADMIN.FEATURE_CALCULATOR.errors.rangeTooLarge', {}, 5000);
    else {
      return Array.from({ length: endId - startId + 1 }, (_, place) =>
        this.hasFeatureAccess(startId + place, percentage, checkOverrides),
      );
    }
    return [];
  }

  /** @param results at least one, all for the same percentage, which the file's name contains */
  exportCsv(kind: 'batch' | 'range', results: readonly FeatureAccessResult[]): Promise<void> {
    const percentage = results[0].rolloutPercentage;
    const isBatch = kind === 'batch';
    const headers = ['Org ID', 'Percentile Value', ...(isBatch ? ['Status'] : []), 'Is Override', 'Target Percentage'];
    const text = (key: string): string => this.translate.instant(key);
    const status = (hasAccess: boolean) =>
      text(`ADMIN.FEATURE_CALCULATOR.results.status.${hasAccess ? 'included' : 'excluded'}`);
    const rows = results.map(({ orgId, percentileValue, hasAccess, isOverride }) => [
      orgId,
      percentileValue?.toFixed(2) ?? 'N/A',
      ...(isBatch ? [status(hasAccess)] : []),
      text(isOverride ? 'COMMON.yes' : 'COMMON.no'),
      percentage,
    ]);
    const file = new Blob([CsvExport.generateCsv(headers, rows)], { type: 'text/csv;charset=utf-8;' });
    return this.files.save(file, `feature_access_${kind}_${percentage}pct_${CsvExport.dateStamp()}.csv`);
  }

  tell(key: string, params: object = {}, duration = 3000): void {
    const close = this.translate.instant('COMMON.close');
    this.snackBar.open(this.translate.instant(key, params), close, { duration });
  }
}
