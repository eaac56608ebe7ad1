/*
 * Tests the certificates from the service's public methods down to the pages, archive entries and
 * log calls that `recordedPdfs` captures. The scores at the top are shared by the tests, while the
 * recorder and the list of progress signals are made anew before each one. A recorded page is read
 * by position: picture path, recipient, occasion, dates.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { RoleId } from '#app/core/state/codes';
import { recordedPdfs } from '#testing/recorded-pdfs';
import { type CertificateOptions, CompetitionCertService } from './competition-cert.service';
import { getCertificateCounts } from './podiums';

/**
 * Months count from zero in `Date`, so 2 is March and the printed range is 03.03.2025 -
 * 07.03.2025.
 */
const battle = {
  name: 'Encore',
  startTs: new Date(2025, 2, 3, 9).getTime(),
  endTs: new Date(2025, 2, 7, 15).getTime(),
};
const player = (firstName: string, total: number, groupName: string) => ({
  userId: 1,
  roleId: RoleId.Student,
  bandId: 1,
  groupId: groupName,
  groupName,
  firstName,
  lastName: 'Tarn',
  vorlname: 'AC/DC',
  total,
});
/**
 * Bo and Cy tie at 9, Ann and Di at 5, and Zed has 0, so the results show both the order among
 * equals and who is left out.
 */
const users = {
  results: [
    player('Zed', 0, 'C'),
    player('Ann', 5, 'A'),
    player('Bo', 9, 'B'),
    player('Cy', 9, 'A'),
    player('Di', 5, 'A'),
    player('Ed', 1, 'A'),
  ],
};
const group = (name: string, userAvg: number, total: number) => ({ bandId: 1, name, userAvg, total, userCount: 1 });
/**
 * A leads by total, 20 to 9, but B leads by average, 9 to 5. The expected order therefore depends
 * on the key that sorts the groups.
 */
const groups = { results: [group('A', 5, 20), group('B', 9, 9), group('C', 0, 0)] };
const options: CertificateOptions = { nameType: 'initial', colorType: 'full', fileType: 'single' };

describe("a battle's certificates", () => {
  let pdfs: ReturnType<typeof recordedPdfs>;
  let progressEnded: boolean[];
  const certs = () => TestBed.inject(CompetitionCertService);

  beforeEach(() => {
    pdfs = recordedPdfs();
    progressEnded = [];
    const indeterminateProgressChanged = new Subject<boolean>();
    // A plain `Subject` doesn't replay, so this has to subscribe before a download starts.
    indeterminateProgressChanged.subscribe((ended) => progressEnded.push(ended));
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        pdfs.providers,
        { provide: QlvoApi, useValue: { indeterminateProgressChanged } },
        { provide: OrgApi, useValue: {} },
      ],
    });
  });

  it('go to players, groups by average and players within groups; ties share no place, and no score gets none', async () => {
    await certs().getAllCompetitionCertificate(battle, options, users, groups);
    // Group A comes before B within the groups because Ann is the first scorer in the list. Ed,
    // fourth in A with 1 point, gets nothing.
    expect(pdfs.pages.map(([path, name, line]) => `${/ruza-(.+)\.jpg/.exec(path)?.[1]} ${name}, ${line}`)).toEqual([
      'pc-certificate-c-1st BO T, ENCORE',
      'pc-certificate-c-2nd CY T, ENCORE',
      'pc-certificate-c-3rd ANN T, ENCORE',
      'g-certificate-c-1st B, ENCORE',
      'g-certificate-c-2nd A, ENCORE',
      'pg-certificate-c-1st CY T, A',
      'pg-certificate-c-2nd ANN T, A',
      'pg-certificate-c-3rd DI T, A',
      'pg-certificate-c-1st BO T, B',
    ]);
    expect(pdfs.pages[0][3]).toBe('03.03.2025 - 07.03.2025');
    expect(getCertificateCounts(users, groups)).toEqual({
      playerLeaderboard: 3,
      groupLeaderboard: 2,
      allCertificates: 9,
    });
    expect(pdfs.log).toHaveBeenCalledWith('Vivovo vo vuz Udore', { certType: 'all', ...options, certCount: 9 });
  });

  it('keep safe and distinct names in an archive', async () => {
    await certs().getUserGroupCertificate(
      battle,
      { nameType: 'vorl', colorType: 'reduced', fileType: 'multiple' },
      users,
    );
    // The service hands over "A AC/DC bw.pdf" three times. The slash and the repeated names are
    // dealt with on the way into the ZIP.
    expect(await pdfs.savedEntries()).toEqual([
      'A AC_DC bw.pdf',
      'A AC_DC bw (2).pdf',
      'A AC_DC bw (3).pdf',
      'B AC_DC bw.pdf',
    ]);
    expect(pdfs.pages[0].slice(0, 2)).toEqual(['assets/certificates/ruza/ruza-pg-certificate-rc-1st.jpg', 'AC/DC']);
  });

  it('are neither saved nor logged when a picture fails, and leave no bar behind', async () => {
    pdfs.picture.mockRejectedValueOnce(new Error('503'));
    await expect(certs().getGroupCertificate(battle, options, groups)).rejects.toThrow('503');
    // The pair false, true shows that the bar was opened once and closed despite the error.
    expect([pdfs.save.mock.calls, pdfs.log.mock.calls, progressEnded]).toEqual([[], [], [false, true]]);
  });
});
