import { Directive, inject, TemplateRef } from '@angular/core';
import type { CalendarDay } from './calendar-month';

/** Marks the template that draws a day: `<ng-template dtCalendarDay let-day="context">`. */
@Directive({ selector: '[dtCalendarDay]' })
export class CalendarDayDirective {
  readonly template = inject<TemplateRef<{ context: CalendarDay }>>(TemplateRef);

  static ngTemplateContextGuard(
    _directive: CalendarDayDirective,
    _context: unknown,
  ): _context is { context: CalendarDay } {
    return true;
  }
}
