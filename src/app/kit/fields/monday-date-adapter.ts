import { Service } from '@angular/core';
import { NativeDateAdapter } from '@angular/material/core';

/** Calendars of the client begin their weeks on Monday. */
@Service({ autoProvided: false })
export class MondayDateAdapter extends NativeDateAdapter {
  override getFirstDayOfWeek(): number {
    return 1;
  }
}
