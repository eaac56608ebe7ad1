/*
 * Turns the scores of a battle into awards, the awards into printable certificates, and hands
 * these to `PodiumPrinter`. The public methods for named certificates differ only in which awards
 * they gather; all of them end in the private `save`, which picks pictures and file names, signals
 * progress and logs the download afterwards. The generic certificates go their own way: they have
 * no awards, so they are drawn and saved here directly. Places come from the position of a row in
 * its podium, so the order that `getPodium` returns must be kept until the picture is chosen.
 */
import { inject, Service } from '@angular/core';
import { GroupFormatter } from '#app/competitions/group-formatter';
import { laySheet } from '#app/competitions/lay-sheet';
import { DateFactory } from '#app/core/display/date-factory';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { Competition, CompetitionUserScore } from '#app/core/net/endpoints/competition/competition-records';
import { CertificateCategory } from '#app/core/net/endpoints/log/log-categories';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { inkOf, type PodiumCertificate, type PodiumLayout, PodiumPrinter } from './podium-printer.service';
import { getPodium, getUserGroupPodiums, type GroupScores, type UserScores } from './podiums';

const CompetitionCertType = {
  All: 'all',
  PlayerLeaderboard: 'playerLeaderboard',
  GroupLeaderboard: 'groupLeaderboard',
  PlayerGroup: 'playerGroup',
  Generic: 'generic',
} as const;
type CompetitionCertType = (typeof CompetitionCertType)[keyof typeof CompetitionCertType];

export interface CertificateOptions {
  /**
   * "real" and "initial" are resolved by the name formatter, "vorl" by the row's own `vorlname`.
   */
  nameType: 'real' | 'vorl' | 'initial';
  /**
   * "reduced" changes three things together: the "rc" pictures, black ink, and " bw" at the end of
   * the file names in a ZIP.
   */
  colorType: 'full' | 'reduced';
  /** "single" makes one PDF of all certificates, "multiple" a ZIP with one PDF for each. */
  fileType: 'single' | 'multiple';
}

interface CertificateDownloadRecord {
  certType: CompetitionCertType;
  fileType: CertificateOptions['fileType'];
  /**
   * "both" occurs only for the generic download, which holds one page of each kind.
   */
  colorType: CertificateOptions['colorType'] | 'both';
  nameType?: CertificateOptions['nameType'];
  certCount: number;
}

type Battle = Pick<Competition, 'name' | 'startTs' | 'endTs'>;
/**
 * `nameType` is optional here because certificates for groups name no player.
 */
type PrintOptions = Omit<CertificateOptions, 'nameType'> & Partial<CertificateOptions>;

interface Award {
  kind: keyof typeof kindLetters;
  /** 0 is the first place. */
  place: number;
  recipient: string;
  /** For a place within a group, the group's name. It is printed where the battle's name would stand. */
  group?: string;
}

/** How the file names of the background pictures call each kind. */
const kindLetters = { userCompetition: 'pc', group: 'g', userGroup: 'pg' };
/**
 * Indexed by `Award.place`. A podium has at most three rows, so places run from 0 to 2; a longer
 * podium would need more entries here and more pictures.
 */
const ordinals = ['1st', '2nd', '3rd'];
/**
 * With `datesLike` set to "recipient", a long name that is shrunk to fit its line makes the dates
 * smaller too.
 */
const layout: PodiumLayout = { occasionWidth: 147, occasionBaseline: 255, datesLike: 'recipient' };

const getDisplayDate = ({ startTs, endTs }: Battle) =>
  [startTs, endTs].map((ms) => DateFactory.new(ms).format('DD.MM.YYYY')).join(' - ');

/**
 * Makes the certificates of one battle. Each download ends once its file is handed over; if it fails, nothing is saved
 * or logged.
 */
@Service()
export class CompetitionCertService {
  private readonly printer = inject(PodiumPrinter);
  private readonly files = inject(FileSaverService);
  private readonly names = inject(NameFormatterService);
  private readonly groups = inject(GroupFormatter);
  private readonly actionsLog = inject(TeacherActionsLogService);
  /** False opens a progress bar, and true closes it. */
  private readonly progressEnded = inject(QlvoApi).indeterminateProgressChanged;

  getAllCompetitionCertificate(
    battle: Battle,
    options: CertificateOptions,
    users: UserScores,
    groups: GroupScores,
  ): Promise<void> {
    // The order of the three lists is the order of the pages. With 3 players, 2 groups and 4
    // places within groups, pages 1 to 3, 4 to 5 and 6 to 9 belong to them.
    const awards = [...this.ofPlayers(users, options), ...this.ofGroups(groups), ...this.withinGroups(users, options)];
    return this.save(CompetitionCertType.All, awards, battle, options);
  }

  getUserCompetitionCertificate(battle: Battle, options: CertificateOptions, users: UserScores): Promise<void> {
    return this.save(CompetitionCertType.PlayerLeaderboard, this.ofPlayers(users, options), battle, options);
  }

  /**
   * Picks the two options out instead of passing the object on, since callers may hand over a full
   * `CertificateOptions` and `save` copies all it gets into the log record.
   */
  getGroupCertificate(battle: Battle, { colorType, fileType }: PrintOptions, groups: GroupScores): Promise<void> {
    return this.save(CompetitionCertType.GroupLeaderboard, this.ofGroups(groups), battle, { colorType, fileType });
  }

  /** Makes two certificates without a name, one in full colour and one in reduced colours. */
  async downloadGenericCertificates(battle: Battle): Promise<void> {
    const pdf = await this.printer.createDoc();
    for (const reduced of [false, true]) {
      // The new document already has its first page, so only the second certificate adds one.
      if (reduced) pdf.addPage();
      const pen = { size: 32, color: inkOf(reduced) };
      // The picture has to be laid before the texts, or it would cover them.
      await laySheet(pdf, `assets/images/ruza/ruza-generic-certificate${reduced ? '-reduced' : ''}.jpg`, { reduced });
      // A wider name would begin in the margin that printers leave out.
      await pdf.text(battle.name.toUpperCase(), { ...pen, x: 84, y: 256, align: 'center', fit: 148, wrap: 148 });
      await pdf.text(getDisplayDate(battle), { ...pen, x: 16.8, y: 283, fit: 157.5 });
    }
    // Waits for the file to be handed over, so a failure here skips the log entry below.
    await this.files.save(pdf.toBlob(), 'Vivovo vo vuz Udore Generic Certificates.pdf');
    this.logDownload({ certType: CompetitionCertType.Generic, fileType: 'single', colorType: 'both', certCount: 2 });
  }

  private ofPlayers({ results }: UserScores, options: CertificateOptions): Award[] {
    return getPodium(results).map((row, place) => ({
      kind: 'userCompetition',
      place,
      recipient: this.getName(row, options),
    }));
  }

  private ofGroups({ results }: GroupScores): Award[] {
    // Groups are ranked by average, yet `getPodium` still leaves out those whose total is 0.
    return getPodium(results, 'userAvg').map((row, place) => ({
      kind: 'group',
      place,
      recipient: this.groups.getGroupDisplayName(row),
    }));
  }

  private withinGroups({ results }: UserScores, options: CertificateOptions): Award[] {
    // The place is counted anew in each podium, so every group has its own first place: podiums of
    // 3 and 1 give places 0, 1, 2, 0.
    return getUserGroupPodiums(results).flatMap((podium) =>
      podium.map((row, place) => ({
        kind: 'userGroup',
        place,
        recipient: this.getName(row, options),
        group: this.groups.getUserScoreGroupName(row),
      })),
    );
  }

  private getName(row: CompetitionUserScore, { nameType }: CertificateOptions): string {
    // A row without a `vorlname` still gets its certificate, with the recipient left blank.
    if (nameType === 'vorl') return row.vorlname ?? '';
    return nameType === 'real' ? this.names.getRealName(row) : this.names.displayName(row);
  }

  private async save(
    certType: CompetitionCertType,
    awards: Award[],
    battle: Battle,
    options: PrintOptions,
  ): Promise<void> {
    const reduced = options.colorType === 'reduced';
    // For second place in group A in reduced colours, the picture is
    // "ruza-pg-certificate-rc-2nd.jpg", the occasion is "A" and the file name begins with "A".
    // Without a group, the occasion is the battle's name and the recipient alone names the file.
    const certificates = awards.map(({ kind, place, recipient, group }): PodiumCertificate => ({
      background: `assets/certificates/ruza/ruza-${kindLetters[kind]}-certificate-${reduced ? 'rc' : 'c'}-${ordinals[place]}.jpg`,
      recipient,
      occasion: group ?? battle.name,
      dates: getDisplayDate(battle),
      fileName: `${group ? `${group} ${recipient}`.toUpperCase() : recipient}${reduced ? ' bw' : ''}.pdf`,
    }));
    const singleFile = options.fileType === 'single';
    // Every false must be followed by a true. Nothing that can throw may come between this call
    // and the `try`, or the bar would stay open.
    this.progressEnded.next(false);
    try {
      await this.printer.save(certificates, { name: 'Vivovo vo vuz Udore Certificates', layout, reduced, singleFile });
    } finally {
      this.progressEnded.next(true);
    }
    // Stands after the `finally` block, so it is reached only when printing and saving succeeded.
    this.logDownload({ certType, ...options, certCount: awards.length });
  }

  private logDownload(record: CertificateDownloadRecord): void {
    // The promise is dropped on purpose with `void`: a download doesn't wait for its log entry.
    void this.actionsLog.logCertificateDownload(CertificateCategory.BattleOfTheBands, record);
  }

  // No screen asks for what follows yet

  getUserGroupCertificate(battle: Battle, options: CertificateOptions, users: UserScores): Promise<void> {
    return this.save(CompetitionCertType.PlayerGroup, this.withinGroups(users, options), battle, options);
  }
}
