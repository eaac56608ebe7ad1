/*
 * Shows the date picker inline within the example frame and writes each date it emits to the
 * console. No fields drive it, so the frame's zone for inputs stays empty.
 */
import { Component } from '@angular/core';
import type { Dayjs } from '#app/core/display/date-factory';
import { DatepickerComponent } from '#app/kit/fields/datepicker.component';
import { AdminGuiExampleHolderComponent } from './admin-gui-example-holder.component';

/** The date picker as an open calendar, and so headed "qlv-calendar". */
@Component({
  selector: 'qlv-admin-gui-calendar',
  imports: [AdminGuiExampleHolderComponent, DatepickerComponent],
  template: `
    <qlv-admin-gui-example-holder title="qlv-calendar">
      <qlv-datepicker example type="inline" (dateSelected)="log($event)" />
    </qlv-admin-gui-example-holder>
  `,
})
export class AdminGuiCalendarComponent {
  /**
   * Without a pattern, format() prints ISO 8601 with the offset, not a localised date.
   */
  protected log(date: Dayjs): void {
    // eslint-disable-next-line no-console
    console.debug('Chosen', date.format());
  }
}
