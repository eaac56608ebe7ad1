/*
 * Tests the certificates and the poster through the texts and sheets that reach a recorded PDF,
 * not through a real document. The service under test is the real one, while `ViruApi` is replaced
 * by a single mock that supplies the winners. Each test sets what that mock returns before it
 * downloads certificates; the poster needs no winners, as its event is passed in directly.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { recordedPdfs } from '#testing/recorded-pdfs';
import { type TotvCertificateOptions, TotvCertificateService } from './totv-certificate.service';

/**
 * Months count from zero, so this is 3 March 2025, 9:00 and 15:00 on the device's clock, divided
 * by 1000 to give the unix seconds that the service expects.
 */
const [start, end] = [9, 15].map((hour) => new Date(2025, 2, 3, hour).getTime() / 1000);
const row = (name: string, position: number, band?: string) => ({
  name,
  position,
  band,
  viruData: { name: 'Cup', dateStart: start, dateEnd: end },
});
/**
 * The starting point for the tests: the coloured sheet with the school's name, in one file. A test
 * spreads its own choices over it.
 */
const options: TotvCertificateOptions = {
  leaderboardType: 'pupil',
  grouping: 'school',
  nameType: 'real',
  colorType: 'full',
  fileType: 'single',
};

describe("a tournament's papers", () => {
  let pdfs: ReturnType<typeof recordedPdfs>;
  const getCertificateData = vi.fn();
  const service = () => TestBed.inject(TotvCertificateService);

  beforeEach(() => {
    pdfs = recordedPdfs();
    // Runs before each test so that the service gets the new recorder. The object in place of
    // `ViruApi` has this one method, so any other call to the API would fail.
    TestBed.configureTestingModule({
      providers: [pdfs.providers, provideTranslateService(), { provide: ViruApi, useValue: { getCertificateData } }],
    });
    // Needed for the certificates by school, whose line reads "CUP IN LARKHILL".
    TestBed.inject(AppStore).org = { id: 1, name: 'Larkhill', country: 'Viet Nam' } as OrgRecord;
  });

  // Where the sheet has room for two lines, the text begins higher up. A fourth place has no sheet, and gets the first.
  it.each([
    [{}, 2, 'student/my_school_2', 'CUP IN LARKHILL', 242],
    [{ leaderboardType: 'class' }, 3, 'class/my_school_3', 'CUP IN LARKHILL', 254],
    [{ leaderboardType: 'class', colorType: 'reduced' }, 1, 'class/my_school_bw_1', 'CUP IN LARKHILL', 242],
    [{ leaderboardType: 'school', grouping: 'competition' }, 4, 'school/overall_1', 'CUP', 254],
  ] as const)('take their sheet and line by %o', async (choice, position, sheet, line, y) => {
    getCertificateData.mockResolvedValue([row('Mila', position)]);
    await service().downloadCertificates({ id: 7 }, { ...options, ...choice });
    expect(pdfs.pages).toEqual([[`assets/certificates/viru/${sheet}.jpg`, 'MILA', line, '03.03.2025']]);
    // 254 is the baseline in the service's layout. 242 stands 12 higher, for sheets where
    // `twoLines` is true.
    expect(pdfs.text).toHaveBeenCalledWith(line, expect.objectContaining({ y }));
    expect(pdfs.create).toHaveBeenCalledWith({ font: 'anton' });
  });

  it('lie in a folder for each class; without winners there is no file', async () => {
    getCertificateData
      .mockResolvedValueOnce([])
      .mockResolvedValue([row('Class 4B', 2, '4/B'), row('Їжа Ліс', 4), row('Al', 1, '4/B')]);
    // Uses up the empty answer that was queued once, so the next call gets the three rows. It must
    // also leave no log entry, as the log is expected exactly once.
    await service().downloadCertificates({ id: 7 }, options);
    await service().downloadCertificates({ id: 7 }, { ...options, fileType: 'multiple' });
    // The rows come as 4/B, no band, 4/B, yet both files of 4/B stand together: folders keep the
    // order of their first appearance, and files keep their order within a folder.
    expect(await pdfs.savedEntries()).toEqual([
      '4_B/Class_4B - 2nd place.pdf',
      '4_B/Al - 1st place.pdf',
      'Ungrouped/Їжа_Ліс - 3rd place.pdf',
    ]);
    expect(pdfs.log).toHaveBeenCalledExactlyOnceWith('Rad ad ida Vezaz', {
      ...options,
      fileType: 'multiple',
      certCount: 3,
    });
  });

  it("announce daily times only where they hold, and days by the tournament's own clock", async () => {
    // On a device set to UTC, 15:00 is already midnight in Tokyo, so the third poster spans two
    // dates where the others show one.
    for (const [restrictedTimes, tzLocation] of [[true], [false], [true, 'Asia/Tokyo']] as const) {
      await service().downloadPoster({
        name: 'Cup',
        start,
        end,
        restrictedTimes,
        tzLocation,
        startTime: '07:30',
        endTime: '19:30',
      });
    }
    // The first item of a page is the path of its sheet, which is left out here.
    expect(pdfs.pages.map((page) => page.slice(1))).toEqual([
      ['CUP', '03.03.2025', '07:30 - 19:30'],
      ['CUP', '03.03.2025'],
      ['CUP', '03.03.2025 - 04.03.2025', '07:30 - 19:30 GMT+9'],
    ]);
  });
});
