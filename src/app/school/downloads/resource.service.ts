/*
 * Builds three fixed catalogues, for teachers, pupils and parents, when the service is created.
 * Small helpers turn a file name into a card with link and picture, and `section` then copies each
 * card and stamps the copy with its group and, where given, a filter number. Cards that several
 * catalogues need are constants above the class, and the copying lets one card stand in different
 * groups. Only the question about the school's country goes to the resources API.
 */
import { inject, Service } from '@angular/core';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';
import { ResourcesApi } from '#app/core/net/endpoints/resources/resources.api';
import { file, homePrintables, section, variant, video } from './catalogue-cards';

/**
 * Shared by the teachers' and the parents' certificates, so a change here shows in both lists.
 */
const laterCertificates = [
  file('manageResourcesDownloads.miniCertificates', 'mini-certificates.pdf'),
  file('manageResourcesDownloads.goneGreen', 'gone-green-certificate.pdf'),
];
/**
 * The flag only marks the card. The lists below contain it for every country, so whoever shows
 * them has to combine the flag with `isOrgCensoredCountry`.
 */
const diversity = file('manageResourcesDownloads.diversityPoster', 'diversity-poster.pdf', {
  hideInCensoredCountries: true,
});

/** The downloads that the client lists by itself, without asking the content service. No screen uses this class yet. */
@Service()
export class ResourceService {
  /**
   * Used for the country only; the catalogues themselves need no request.
   */
  private readonly resourcesApi = inject(ResourcesApi);

  /** The downloads for teachers. */
  readonly downloads: readonly ResourceCard[] = [
    ...section(
      'getting_started',
      [
        file('manageResourcesDownloads.pupilUploadCsv', 'student-upload.csv'),
        file('manageResourcesDownloads.launchIdeas', 'launch-ideas.pdf'),
        file('manageResourcesDownloads.launchPowerpoint', 'launch.pptx', variant('launch-regional.pptx')),
        video('adding-students'),
        video('setting-tables'),
      ],
      0,
    ),
    ...section(
      'staffMeeting',
      [
        file('manageResourcesDownloads.challengeSheet', 'challenge-sheet.pdf'),
        file('manageResourcesDownloads.staffMeetingPowerpoint', 'staff-meeting.pptx'),
        video('site-walkthrough', 'siteWalkthrough'),
        video('game-types'),
        video('heatmaps'),
        video('sessions'),
        video('battles'),
      ],
      1,
    ),
    ...section(
      'certificates',
      [
        file('manageResourcesDownloads.generic', 'generic-certificate.pdf'),
        file('manageResourcesDownloads.qlvoVorlstatus', 'status-certificates.pdf'),
        file('manageResourcesDownloads.bestDressed', 'best-dressed.pdf'),
        ...laterCertificates,
      ],
      2,
    ),
    ...section(
      'display',
      [
        file('manageResourcesDownloads.displayBoardPack', 'display-board.pdf', variant('display-board-sensitive.pdf')),
        file('manageResourcesDownloads.bandPoster', 'band-poster.pdf', variant('band-poster-regional.pdf')),
        file('manageResourcesDownloads.tablesPoster', 'tables-poster.pdf', variant('tables-poster-regional.pdf')),
        file('manageResourcesDownloads.multiplicationSquare', 'multiplication-square.pdf'),
        file('manageResourcesDownloads.qlvoVorlstatus', 'status-poster.pdf'),
        file('manageResourcesDownloads.qlvoLogo', 'logo.png'),
        file('manageResourcesDownloads.tongueInCheekPoster', 'tongue-in-cheek.pdf'),
        diversity,
      ],
      3,
    ),
    ...section(
      'teacher_resources',
      [
        file('manageResourcesDownloads.scatterTables', 'scatter-tables.pdf'),
        file('manageResourcesDownloads.factOfTheWeek', 'fact-of-the-week.pdf'),
        file('manageResourcesDownloads.designAvatar', 'design-a-vorler.pdf'),
      ],
      4,
    ),
    ...section(
      'parent_letters',
      [
        file('manageResourcesDownloads.parentalGuideEditable', 'parent-guide.docx'),
        file('manageResourcesDownloads.multiplicationTablesChecksForEngland', 'tables-check.pdf'),
        video('for-parents'),
      ],
      5,
    ),
  ];
  /**
   * The poster's own `link` wins because `file` spreads the extra fields last. Its picture is
   * still worked out from the file name, so it comes from the file host as
   * `QLVO_Thank_A_Teacher-thumb.png`. The number 1 also stands for `staffMeeting` in the teachers'
   * list, so a number identifies a section only within one catalogue.
   */
  readonly pupilDownloads: readonly ResourceCard[] = section(
    'student',
    [
      file('userPage.downloads.poster', 'QLVO_Thank_A_Teacher.pdf', {
        link: '/assets/images/QLVO_Thank_A_Teacher.pdf',
      }),
      file('userPage.downloads.parentGuide', 'parent-guide.pdf'),
    ],
    1,
  );
  /**
   * These sections are given no number, so `type` is undefined on each card and they can be told
   * apart only by group. The diversity poster is copied before its file name is blanked: the
   * teachers' card keeps the name, and the copy keeps the link and picture that were already
   * worked out from it.
   */
  readonly parentDownloads: readonly ResourceCard[] = [
    ...section('certificates', [...homePrintables.certificates, ...laterCertificates]),
    // Without a file name, the log has the title of the poster.
    ...section('display', [...homePrintables.display, { ...diversity, filename: undefined }]),
    ...section('teacherResources', homePrintables.worksheets),
  ];

  /**
   * Asked anew on each call, so the answer isn't fixed when the catalogues are built.
   */
  isOrgCensoredCountry(): boolean {
    return this.resourcesApi.isOrgCensoredCountry();
  }
}
