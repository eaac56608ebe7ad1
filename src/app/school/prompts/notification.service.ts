import { inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { OrgService } from '#app/core/domain/org.service';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { termDay } from '#app/school/terms/school-terms';
import { SetTermReminderDialogComponent } from './set-term-reminder-dialog.component';
import { TimezoneDialogComponent } from './timezone-dialog.component';

/** What a school's staff are asked after signing in. */
@Service()
export class NotificationService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly orgService = inject(OrgService);
  private readonly dialog = inject(DialogService);

  /** A sign-in is set up from the device's copy first and from the service's answer next; it asks once. */
  private askedForZone: string | null = null;

  init(): void {
    this.setTermsReminder();
  }

  askForTimezone(): void {
    const { user, org, offline } = this.store;
    const who = `${user?.id}/${org?.id}`;
    if (!this.isSchoolStaff() || offline || this.askedForZone === who) return;
    this.askedForZone = who;
    this.dialog.open(TimezoneDialogComponent, { width: '30rem' });
  }

  /** Once for each school year that has run out. */
  setTermsReminder(): void {
    const { user, org, settings } = this.store;
    const ends = (org?.termEndDates ?? []).map((end) => Number(termDay(end)) / 1000);
    if (!this.isSchoolStaff() || !user?.vorlname || this.appInfo.embed || !ends.length || !this.schoolTermEnded())
      return;
    if (Number(settings.termReminderViewedAt ?? 0) >= Math.max(...ends)) return;
    this.dialog.open(SetTermReminderDialogComponent, { width: '36rem' });
  }

  schoolTermEnded(): boolean {
    return this.orgService.schoolTermEnded();
  }

  private isSchoolStaff(): boolean {
    const { isManager, isFamily, isTutor, isMobileBuild } = this.store;
    return isManager && !isFamily && !isTutor && !isMobileBuild;
  }
}
