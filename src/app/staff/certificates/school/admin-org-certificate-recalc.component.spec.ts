/*
 * Plays through a late rescan in the whole screen with a faked API: scan, open a pupil, confirm
 * the correction, move on, and only then let the second scan answer. The promise behind that
 * second scan is settled by hand, which fixes the order of events.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { press, textsOf, typeInto, until } from '#testing/signed-in-screen';
import { AdminOrgCertificateRecalcComponent } from './admin-org-certificate-recalc.component';

it('leaves whoever went on to the next pupil there when the list is new', async () => {
  const pupil = (userId: number, duplicateCount = 1) => ({
    userId,
    firstName: `Pupil ${userId}`,
    lastName: '',
    totalRecords: 4,
    hasCorruptedData: false,
    duplicateCount,
    missingLevelCount: 0,
    canAutoFix: true,
  });
  const scan = (...results: object[]) => ({ results, usersWithIssues: results.length, usersOk: 0, totalScanned: 2 });
  // Set when the promise below is created; calling it delivers the second list.
  let answer!: (result: object) => void;
  const api = {
    getOrgBands: async () => [],
    scanCertificateIssues: vi.fn().mockResolvedValueOnce(scan(pupil(1), pupil(2))),
    getCertificateRecalcPreview: async (id: number) => ({
      currentRecords: [{ id, level: 3, timestamp: 1, studio_speed_ms: 4000, has_threshold_speed: true }],
    }),
    confirmCertificateRecalc: vi.fn(async () => undefined),
  };
  // Queued behind the first reply, so the first scan resolves at once and the rescan stays
  // pending.
  api.scanCertificateIssues.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [
      provideTranslateService(),
      { provide: AdminApi, useValue: api },
      { provide: IconService, useValue: {} },
    ],
  });
  document.body.append(TestBed.createComponent(AdminOrgCertificateRecalcComponent).nativeElement);
  typeInto('input', '7');
  await press('button', 'recalcOrg.scan');
  await press('button', 'recalcOrg.review');
  await press('button', 'recalcUser.confirm');
  // The second call is the rescan started by the correction; moving on before it would test
  // nothing.
  await until(() => expect(api.scanCertificateIssues).toHaveBeenCalledTimes(2));

  await press('button', 'recalcOrg.next');
  await until(() => expect(textsOf('.place')[0]).toContain('Pupil 2'));
  // Pupil 1 is missing here, as if the correction had worked.
  answer(scan(pupil(2)));
  // Pupil 2 moves from second place to first, so a disabled Previous button proves that the new
  // list has arrived.
  await until(() => expect(textsOf('button:disabled')).toContain('ADMIN.recalcOrg.previous'));
  expect(textsOf('.place')[0]).toContain('Pupil 2');
}, 90_000);
