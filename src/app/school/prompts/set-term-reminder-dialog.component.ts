/*
 * Lists the terms that are over and, where the page for them exists, links to it. Opening the
 * dialog is itself what marks the reminder as seen: the constructor writes the time to the store
 * and then sends it to the server. `NotificationService` compares that time with the end of the
 * latest term before it opens this dialog, so the two must agree on the unit, which is seconds.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogClose } from '@angular/material/dialog';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { AppStore } from '#app/core/state/app.store';
import { isRegistered } from '#app/core/state/is-registered';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DatePipe } from '#app/core/display/date.pipe';
import { serverClock } from '#app/core/state/server-clock';
import { routePaths } from '#app/shell/routes/route-paths';

/** Tells staff that the school's terms are all over. The reminder counts as seen as soon as it has opened. */
@Component({
  selector: 'qlv-set-term-reminder-dialog',
  imports: [DatePipe, DialogComponent, DvIconComponent, MatButton, MatDialogClose, RouterLink, TranslatePipe],
  template: `
    <qlv-dialog [title]="'setTermReminderDialog.setTermReminder' | translate" [actions]="false">
      <div class="stack">
        <p>{{ 'setTermReminderDialog.termHasEnded' | translate }}</p>
        <h3>{{ 'setTermReminderDialog.termsSet' | translate }}</h3>
        <ul>
          @for (term of terms; track $index) {
            <li>
              <b>{{ 'setTermReminderDialog.termNo' | translate: { no: $index + 1 } }}</b>
              {{ term.start | qlvDate: 'date' }} - {{ term.end | qlvDate: 'date' }}
            </li>
          }
        </ul>
        @if (hasTermsPage) {
          <a matButton="filled" matDialogClose [routerLink]="termsPage">
            {{ 'setTermReminderDialog.goToSchoolTerms' | translate }}
            <dv-icon iconPositionEnd svgIcon="arrow_forward" />
          </a>
        }
      </div>
    </qlv-dialog>
  `,
  styles: `
    p,
    h3,
    ul {
      margin: 0;
    }
  `,
})
export class SetTermReminderDialogComponent {
  private readonly store = inject(AppStore);

  /**
   * Starts and ends are two parallel lists, paired by place: the second start belongs to the
   * second end. A start without an end keeps its row with `end` undefined, and without an
   * organisation the list is empty. It is read once, as the dialog is created.
   */
  protected readonly terms = (this.store.org?.termDates ?? []).map((start, index) => ({
    start,
    end: this.store.org?.termEndDates?.[index],
  }));
  protected readonly termsPage = routePaths.teacher.manage.organisation;
  /**
   * The link is drawn only if this is true, so that it can't point to a route this build doesn't
   * have.
   */
  protected readonly hasTermsPage = isRegistered(inject(Router), this.termsPage);

  constructor() {
    // Milliseconds are cut down to whole seconds, so 1598918400123 becomes 1598918400.
    const seen = { termReminderViewedAt: Math.floor(serverClock.now() / 1000) };
    // The store is set before the request and isn't set back on failure, so the reminder stays
    // away while this store lives. The spread keeps the other settings.
    this.store.settings = { ...this.store.settings, ...seen };
    // Only the new setting is sent. Both `inject` calls run before anything is awaited, as they
    // must in a constructor.
    inject(UserApi)
      .saveSettings(seen, inject(TranslateService).instant('serviceMessage.userSettingErrorMessage'))
      // `saveSettings` has told the user of the failure.
      .catch((reason) => console.warn('The reminder will come again', reason));
  }
}
