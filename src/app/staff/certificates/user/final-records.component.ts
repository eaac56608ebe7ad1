import { Component, input, output } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import type { FinalRow } from './cert-correction';
import { statusKeyOf } from './cert-levels';

const buttons = {
  filled: { icon: 'remove_circle', hint: 'ADMIN.recalcUser.exclude' },
  manual: { icon: 'close', hint: 'ADMIN.recalcUser.removeManual' },
  excluded: { icon: 'add_circle', hint: 'ADMIN.recalcUser.include' },
} as const;

/** Lists the records that there will be, and the suggested ones that were left out. */
@Component({
  selector: 'qlv-final-records',
  imports: [DvIconButtonComponent, DvIconComponent, MatTableModule, MatTooltip, ReasonDirective, TranslatePipe],
  templateUrl: './final-records.component.html',
  styleUrl: './records-table.scss',
  hostDirectives: [ScrollAreaDirective],
})
export class FinalRecordsComponent {
  readonly rows = input.required<FinalRow[]>();
  /** How many records there will be. Those left out are rows too, but don't count. */
  readonly count = input.required<number>();
  /** Asks to leave out a suggested record or to take it in again. Stored records have no such button. */
  readonly toggled = output<FinalRow>();

  protected readonly columns = ['timestamp', 'level', 'status', 'speed', 'actions'];
  protected readonly statusKeyOf = statusKeyOf;
  protected readonly byRecord = (_: number, { record }: FinalRow) => record;
  protected readonly buttonOf = ({ kind }: FinalRow) => (kind === 'current' ? null : buttons[kind]);
}
