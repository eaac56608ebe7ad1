/*
 * Runs the reminder check against a filled store and a fake dialog service, and counts how often a
 * dialog would open.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { NotificationService } from './notification.service';

describe('NotificationService', () => {
  // The setting is kept in seconds, while `Date.parse` gives milliseconds: 2019-09-01 becomes
  // 1567296000.
  const seen = (day: string) => ({ settings: { termReminderViewedAt: Date.parse(day) / 1000 } });

  // Each row changes one thing about the teacher below, whose only term ended on 21-07-2020.
  // Viewed in September 2019 is before that end, so the reminder comes; September 2020 is after
  // it.
  it.each([
    ['a teacher whose terms are over', {}, true],
    ['one who saw it the year before', seen('2019-09-01'), true],
    ['one who has seen it since', seen('2020-09-01'), false],
    ['a school with a term to come', { org: { termEndDates: ['21-07-2020', '21-07-2999'] } }, false],
    ['a school without terms', { org: {} }, false],
    ['a parent', { isFamily: true }, false],
    ['the phone app', { isMobileBuild: true }, false],
  ])('reminds of the terms: %s', (_who, state, reminded) => {
    const open = vi.fn();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: DialogService, useValue: { open } }],
    });
    const teacher = { isManager: true, user: { vorlname: 'Mellow Heron' }, org: { termEndDates: ['21-07-2020'] } };
    // The row goes last to win over the teacher, and replaces `org` whole: `{ org: {} }` leaves no
    // term dates. The store must be filled before `init`, which reads it at once.
    Object.assign(TestBed.inject(AppStore), teacher, state);
    TestBed.inject(NotificationService).init();
    expect(open).toHaveBeenCalledTimes(Number(reminded));
  });
});
