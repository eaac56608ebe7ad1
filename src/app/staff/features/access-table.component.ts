/*
 * Draws access results as a table inside a scroll area of its own. The rows don't come straight
 * from the input but through `rowsAsScrolled`, and each scroll event asks it to draw more. For an
 * organisation on the override list, the percentile column shows the word for an override instead
 * of a number.
 */
import { Component, input } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { rowsAsScrolled } from '#app/staff/shown/rows-as-scrolled';
import { accessStatus } from './access-status';
import type { FeatureAccessResult } from './rollout-rule';

/** Lists organisations with their percentiles, and says whether they get the feature. */
@Component({
  selector: 'qlv-access-table',
  imports: [FigurePipe, MatTableModule, ScrollAreaDirective, TranslatePipe],
  template: `
    <div #area class="rows" qlvScrollArea (scroll)="list.drawMore(area)">
      <table mat-table [attr.aria-label]="label()" [dataSource]="list.rows()">
        <ng-container matColumnDef="orgId">
          <th *matHeaderCellDef mat-header-cell>
            {{ 'ADMIN.FEATURE_CALCULATOR.tables.headers.orgId' | translate }}
          </th>
          <td *matCellDef="let result" mat-cell>{{ result.orgId }}</td>
        </ng-container>
        <ng-container matColumnDef="percentile">
          <th *matHeaderCellDef mat-header-cell class="numeric">
            {{ 'ADMIN.FEATURE_CALCULATOR.tables.headers.percentile' | translate }}
          </th>
          <td *matCellDef="let result" mat-cell class="numeric">
            @if (result.isOverride) {
              {{ 'ADMIN.FEATURE_CALCULATOR.results.status.override' | translate }}
            } @else {
              {{ result.percentileValue | figure: 2 }}
            }
          </td>
        </ng-container>
        <ng-container matColumnDef="status">
          <th *matHeaderCellDef mat-header-cell>
            {{ 'ADMIN.FEATURE_CALCULATOR.tables.headers.status' | translate }}
          </th>
          <td *matCellDef="let result" mat-cell>
            <span class="status {{ accessStatus(result) }}">
              {{ 'ADMIN.FEATURE_CALCULATOR.results.status.' + accessStatus(result) | translate }}
            </span>
          </td>
        </ng-container>
        <tr *matHeaderRowDef="columns(); sticky: true" mat-header-row></tr>
        <tr *matRowDef="let row; columns: columns()" mat-row></tr>
      </table>
    </div>
  `,
  styleUrl: './access-table.component.scss',
})
export class AccessTableComponent {
  readonly results = input.required<readonly FeatureAccessResult[]>();
  readonly label = input.required<string>();
  /**
   * Both which columns appear and their order. Each name must match a `matColumnDef` in the
   * template, or the table throws. `status` is defined there but has to be asked for.
   */
  readonly columns = input<readonly string[]>(['orgId', 'percentile']);

  /**
   * The template uses the returned word twice, as a CSS class and as the end of a translation key,
   * so a new word needs a style and a text.
   */
  protected readonly accessStatus = accessStatus;
  /**
   * Takes the signal itself, not its value: a required input can't be read yet while the component
   * is being constructed.
   */
  protected readonly list = rowsAsScrolled(this.results);
}
