import { inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { OrgService } from '#app/core/domain/org.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { termDay } from '#app/school/terms/school-terms';
import { SetTermReminderDialogComponent } from './set-term-reminder-dialog.component';
import { TimezoneDialogComponent } from './timezone-dialog.component';

/** Asks a school's staff for what is missing, after they have signed in. */
@Service()
export class NotificationService {
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  private readonly appInfo = inject(AppInfoService);
  private readonly orgService = inject(OrgService);
  private readonly dialog = inject(DialogService);

  /**
   * The session, user and school that were asked for the zone last. A sign-in is set up twice, from the device's copy
   * and from the service's answer, but the question comes once.
   */
  private askedForZone: string | null = null;

  init(): void {
    this.setTermsReminder();
  }

  askForTimezone(): void {
    const { user, org, offline } = this.store;
    const who = `${this.jwt.session}/${user?.id}/${org?.id}`;
    if (!this.isSchoolStaff() || offline || this.askedForZone === who) return;
    this.askedForZone = who;
    this.dialog.open(TimezoneDialogComponent, { width: '30rem' });
  }

  /**
   * Reminds staff to set new terms, once for each school year that is over. Nobody is reminded before they have chosen a
   * vorlname in the set-up.
   */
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
