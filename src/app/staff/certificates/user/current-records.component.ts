/*
 * Takes finished rows from its parent and hands a row back through `toggled`. It changes nothing
 * itself: a new fate shows only once the parent passes new rows.
 */
import { Component, input, output } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import type { CurrentRow } from './cert-correction';
import { statusKeyOf } from './cert-levels';

/** Lists the stored records, each with a button to delete it or bring it back. */
@Component({
  selector: 'qlv-current-records',
  imports: [DvIconButtonComponent, DvIconComponent, MatTableModule, MatTooltip, ReasonDirective, TranslatePipe],
  templateUrl: './current-records.component.html',
  styleUrl: './records-table.scss',
  hostDirectives: [ScrollAreaDirective],
})
export class CurrentRecordsComponent {
  readonly rows = input.required<CurrentRow[]>();
  readonly toggled = output<CurrentRow>();

  protected readonly columns = ['actions', 'timestamp', 'level', 'status', 'speed'];
  /**
   * Templates reach only members of the class, so the imported function needs a field.
   */
  protected readonly statusKeyOf = statusKeyOf;
  /**
   * `CertCorrection` builds new row objects whenever a deletion changes, but the records in them
   * stay the same objects, so the record is what identifies a row across updates.
   */
  protected readonly byRecord = (_: number, { record }: CurrentRow) => record;
}
