import { Component, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { secondPress } from '#app/kit/presses/press-guard';

/**
 * Offers a table as a CSV file. The second press of a double press does nothing, as the first file may be saved by then.
 * Where the button stands in a header that can be pressed too, the header doesn't notice its presses.
 */
@Component({
  selector: 'qlv-csv-button',
  imports: [DvIconComponent, MatTooltip, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      [matTooltip]="'table.downloadCsv' | translate"
      [attr.aria-label]="(of() ? of() + ' ' : '') + ('table.downloadCsv' | translate)"
      [attr.data-intercom-target]="intercomTag()"
      (click)="press($event)"
    >
      <dv-icon svgIcon="csv" />
    </button>
  `,
})
export class CsvButtonComponent {
  /** Name of the table, for screen readers on a page that has several. */
  readonly of = input<string>();
  /** Names the button for the guided tours of the help chat. */
  readonly intercomTag = input<string>();

  readonly pressed = output<void>();

  protected press(event: Event): void {
    event.stopPropagation();
    if (!secondPress()) this.pressed.emit();
  }
}
