/*
 * Renders a heading and one translated sentence that names the start and end of a curfew. Both
 * times are first formatted from their MySQL form, and the sentence is inserted as HTML instead of
 * plain text.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { CurfewWindow } from '#app/core/state/curfew';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';

/** Tells a pupil between which hours the school lets them sign in. */
@Component({
  selector: 'qlv-curfew-note',
  imports: [DatePipe, TranslateHtmlPipe, TranslatePipe],
  template: `
    @let startTime = curfew().startTime | qlvDate: 'mysqlTime';
    @let endTime = curfew().endTime | qlvDate: 'mysqlTime';
    <h2>{{ 'userPage.curfew' | translate }}</h2>
    <p [innerHTML]="'userPage.curfewDescription' | translateHtml: { startTime, endTime }"></p>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }
    h2 {
      font-size: var(--text-lg);
    }
  `,
})
export class CurfewNoteComponent {
  /**
   * Required, because the template reads both times without a check; a host without a curfew has
   * to leave the note out.
   */
  readonly curfew = input.required<CurfewWindow>();
}
