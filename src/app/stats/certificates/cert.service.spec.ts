/*
 * Checks how certificates are found, named and printed, and when the dialog says that there are
 * none. The search, the names and the page drawing run for real, while the PDF writer, the file
 * saver, the log and the heatmap search are mocks. The clock is set before each test, so periods
 * count back from one fixed moment. Pupils built from levels and times go through the services,
 * and the results are compared by status number or by the calls that the mocks received.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import type { HeatmapHistoryRow } from '#app/game/stats/class/class-stats.api';
import { StatsService } from '#app/game/stats/stats.service';
import { PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { CertService } from './cert.service';
import { CertificateDialogService } from './certificate-dialog.service';
import {
  type Certificate,
  CertificateKind,
  type CertificatePupil,
  DATE_RANGE,
  FROM_START,
} from './certificate-records';
import { ScoresCertificateComponent } from './scores-certificate.component';

/**
 * Months count from 0, so 2 is March. The time is local, as are the starts of days in the
 * services.
 */
const march = (day: number, hour = 0) => new Date(2024, 2, day, hour);
const at = (day: number, hour = 0) => march(day, hour).getTime() / 1000;

/** @param levels each a level and when it was reached. Levels count from 0, the statuses on certificates from 1. */
const pupil = (...levels: [number, number][]): CertificatePupil => ({
  id: 1,
  first_name: 'Mila',
  last_name: 'Tarn',
  best_vorlstatus: 'Vorlant',
  best_average_time: 3.5,
  levelup_timestamp: levels.at(-1)?.[1],
  levels: levels.map(([level, levelTs]) => ({ level, levelTs })),
});
const statuses = (records: Certificate[]) => records.map((record) => record.this_level);

describe('certificates', () => {
  const { Status, GoneGreen } = CertificateKind;
  // One object serves all tests, with the size of an A4 page in millimetres.
  const pdf = { width: 210, height: 297, addPage: vi.fn(), picture: vi.fn(), text: vi.fn(), toBlob: () => new Blob() };
  const create = vi.fn(async () => pdf);
  const save = vi.fn();
  const logCertificateDownload = vi.fn();
  const certs = () => TestBed.inject(CertService);

  beforeEach(() => {
    // Clears the recorded calls but keeps the implementations, so `create` still returns `pdf`.
    // Without this, the counts and the first calls read below would include those of earlier
    // tests.
    vi.clearAllMocks();
    // Without fake timers this changes only the date, so promises and rendering go on as usual.
    vi.setSystemTime(march(20, 10));
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: PdfWriterService, useValue: { create } },
        { provide: FileSaverService, useValue: { save } },
        { provide: TeacherActionsLogService, useValue: { logCertificateDownload } },
        { provide: StatsService, useValue: { findGreenHeatmapForUsers: vi.fn() } },
        { provide: QlvoApi, useValue: {} },
        { provide: MatDialogRef, useValue: {} },
        { provide: MAT_DIALOG_DATA, useValue: { students: [pupil(), pupil()] } },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  // With 7 days, whole days start at 13 March 00:00, but 7 × 24 hours start at 13 March 10:00. A
  // level reached on the 13th at 8:00 therefore counts for "all" and not for "best". Level 12
  // becomes status 11 for "best", as min(12 + 1, 11), but is dropped for "all".
  it.each([
    ['the best of the week', pupil([3, at(15)], [1, at(18)]), 7, 'best', [2]],
    ['all of the week', pupil([5, at(1)], [3, at(15)], [1, at(18)]), 7, 'all', [4, 2]],
    ['the whole first day for all', pupil([3, at(13, 8)]), 7, 'all', [4]],
    ['only 7 × 24 hours for the best', pupil([3, at(13, 8)]), 7, 'best', []],
    ['a level below the lowest as the lowest', pupil([12, at(1)]), FROM_START, 'best', [11]],
    ['no unknown levels among all', pupil([12, at(1)], [-1, at(2)]), FROM_START, 'all', []],
    ['none for an unknown status', { ...pupil([3, at(19)]), best_vorlstatus: 'New Artist' }, 7, 'best', []],
  ] as const)('are earned: %s', (_, record, days, allOrBest, earned) => {
    expect(statuses(certs().getUsersWithCertificate([record], null, days, Status, allOrBest))).toEqual(earned);
  });

  it('of a range are those of its whole days, whatever came after it', () => {
    const range = { dateFrom: march(10), dateTo: march(15) };
    // The range runs from 10 March 00:00, included, to 16 March 00:00, excluded. Levels 5 and 4
    // lie just inside its ends, 6 and 3 one step outside. The latest rise is out of range, yet
    // must not rule the pupil out.
    const pupils = [pupil([6, at(10) - 1], [5, at(10)], [4, at(16) - 1], [3, at(16)])];
    const ranged = TestBed.inject(CertificateDialogService);
    expect(statuses(ranged.getCertificatesRanged(range, pupils, Status, 'all'))).toEqual([6, 5]);
    expect(statuses(ranged.getCertificatesRanged(range, pupils, Status, 'best'))).toEqual([5]);
    // The end is moved on by a day for the comparison, which must not change the date the caller
    // passed in.
    expect(range.dateTo).toEqual(march(15));
  });

  it('name the pupil in the form chosen, or as nearly as can be', () => {
    // Taken off the service without binding, which works as long as the method doesn't use `this`.
    const { getUserName } = certs();
    expect(getUserName(pupil(), 'initial')).toBe('Mila T');
    // Without a `vorlname` the real name is used.
    expect(getUserName(pupil(), 'vorl')).toBe('Mila Tarn');
    expect(getUserName({ id: 1, firstName: 'Mila' }, 'initial')).toBe('Mila');
  });

  it('are printed with name, speed and date, a page each, and recorded', async () => {
    const progress: number[] = [];
    // A `Subject` doesn't repeat past values, so this must subscribe before the download starts.
    certs().progressChanged.subscribe((percent) => progress.push(percent));
    const usersWithCerts = certs().getUsersWithCertificate([pupil([3, at(7)], [2, at(8)])], null, 28, Status, 'all');
    await certs().downloadCertificates({ usersWithCerts, fileType: 'single', colorType: 'reduced', nameType: 'real' });

    expect(pdf.picture).toHaveBeenCalledWith('assets/certificates/vorlstatus/reduced-colour/headliner.jpg');
    // No speed was recorded with the level, so the pupil's average of 3.5 is printed.
    expect(pdf.text.mock.calls.slice(0, 3).map(([text]) => text)).toEqual(['Mila Tarn', '3.50 s/q', '7 Mar 2024']);
    // The new document already has its first page, so two certificates need one more.
    expect(pdf.addPage).toHaveBeenCalledOnce();
    // Printing takes it to 99 in equal steps, saving to 100.
    expect(progress).toEqual([50, 99, 100]);
    expect(logCertificateDownload).toHaveBeenCalledWith('Vorl Status', expect.objectContaining({ certCount: 2 }));
  });

  it('go to who has gone green in the period, in Viet Nam with its font; without any nothing is saved', async () => {
    TestBed.inject(AppStore).org = { id: 1, country: 'Viet Nam' } as OrgRecord;
    // The heatmap is set here because the mocked search doesn't add any.
    const green = (day: number) => ({ ...pupil(), greenHeatmap: { timestamp: at(day) } as HeatmapHistoryRow });
    const usersWithCerts = certs().getUsersWithCertificate([green(2), green(18), pupil()], [], 7, GoneGreen);
    const options = { fileType: 'single', colorType: 'full', nameType: 'real' } as const;

    // No translations are loaded, so the message is the key itself.
    await expect(certs().downloadCertificates({ ...options, usersWithCerts: [] })).rejects.toThrow('noCertsAchieved');
    expect(save).not.toHaveBeenCalled();
    await certs().downloadCertificates({ ...options, usersWithCerts }, GoneGreen);
    expect(create).toHaveBeenCalledWith({ font: 'anton' });
    // Just two texts: this kind has no speed, and the pupil who went green on 2 March is outside
    // the 7 days.
    expect(pdf.text.mock.calls.map(([text]) => text)).toEqual(['Mila Tarn', '18 Mar 2024']);
    expect(logCertificateDownload).toHaveBeenCalledWith('Gone Green', expect.anything());
  });

  it('are missed in the words for a class, where the dialog is about one', async () => {
    const fixture = TestBed.createComponent(ScoresCertificateComponent);
    const dialog = fixture.nativeElement as HTMLElement;
    await fixture.whenStable();
    expect(dialog.querySelector('.notice')).toBeNull();
    // Choosing this period empties both days, so no certificate is found and the notice appears.
    dialog.querySelector<HTMLElement>(`input[value="${DATE_RANGE}"]`)!.click();
    await fixture.whenStable();
    expect(dialog.querySelector('.notice')?.textContent).toContain('noUsersInRange');
  });
});
