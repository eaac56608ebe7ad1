/*
 * Plays through leaving a pupil while a correction is still unanswered, with the admin API and the
 * notices replaced by stubs. The count of preview calls shows when records are fetched, and the
 * test itself decides when the correction fails.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { press, textsOf, until } from '#testing/signed-in-screen';
import { AdminUserCertificateRecalcComponent } from './admin-user-certificate-recalc.component';

it('fetches no records while the same pupil’s are being corrected, and tells a failure also to whoever left', async () => {
  // Assigned only when the confirmation is sent, hence the `!`; calling it earlier would throw.
  let refuse!: (failure: Error) => void;
  const record = { id: 1, level: 3, timestamp: 1, studio_speed_ms: 4000, has_threshold_speed: true };
  // The reply has no `newRecords`, so the loading also has to cope with a missing list.
  const api = {
    getCertificateRecalcPreview: vi.fn(async () => ({ currentRecords: [record] })),
    // Stays pending until `refuse` is called, which keeps the correction under way for as long as
    // the test needs.
    confirmCertificateRecalc: () => new Promise((_, reject) => (refuse = reject)),
  };
  const notices = { failure: vi.fn() };
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [
      provideTranslateService(),
      { provide: AdminApi, useValue: api },
      { provide: IconService, useValue: {} },
      { provide: NoticesService, useValue: notices },
    ],
  });
  const fixture = TestBed.createComponent(AdminUserCertificateRecalcComponent);
  // With a pupil given, the first fetch starts without typing or pressing anything.
  fixture.componentRef.setInput('userId', 7);
  document.body.append(fixture.nativeElement);
  await press('button', 'recalcUser.confirm');
  await press('button', 'recalcUser.clear');
  // The button already says that it is fetching, but the load is still waiting for the correction:
  // the count stays at 2.
  await until(() => expect(textsOf('button')).toEqual([expect.stringContaining('recalcUser.fetching')]));
  // The second time, the tool looked whether the records were still the same.
  expect(api.getCertificateRecalcPreview).toHaveBeenCalledTimes(2);

  // The one failure has two effects: it lets the waiting load go on as the third call, and it
  // raises the notice, since the comparison is no longer shown.
  refuse(new Error('No connection'));
  await until(() => expect(api.getCertificateRecalcPreview).toHaveBeenCalledTimes(3));
  expect(notices.failure).toHaveBeenCalledWith(
    expect.anything(),
    expect.objectContaining({ message: { key: 'ADMIN.recalcUser.confirmFailed' } }),
  );
});
