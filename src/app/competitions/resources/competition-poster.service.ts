/*
 * Builds a poster as a PDF and hands it to the file saver. The background picture is laid first
 * and the texts are written over it: the battle's name, the sides, the dates and, where play is
 * limited to certain hours, those hours. The wording of the sides depends on the battle's type and
 * is worked out before anything is written. Progress is reported on a stream that belongs to the
 * API client, not to this service.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GroupFormatter } from '#app/competitions/group-formatter';
import { laySheet } from '#app/competitions/lay-sheet';
import { DateFactory } from '#app/core/display/date-factory';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import {
  BattleType,
  type Competition,
  type CompetitionGroup,
} from '#app/core/net/endpoints/competition/competition-records';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import type { PdfDocument } from '#app/kit/documents/pdf-document';
import { PdfTextHelpers } from '#app/kit/documents/pdf-text-helpers';
import { PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { timeOfDay } from './slide-deck.service';

/**
 * The value 'bw' selects the picture whose name ends in `_bw` and is passed on as `reduced` when
 * the sheet is laid.
 */
export type PosterColour = 'full' | 'bw';

/** Millimetres. */
const lineWidth = 168;
/**
 * An A4 page is 210 mm wide, so 105 is its middle, and lines of 168 mm leave 21 mm free on each
 * side.
 */
const centred = { x: 105, align: 'center', wrap: lineWidth } as const;

/** Prints the A4 poster that announces a battle. */
@Service()
export class CompetitionPosterService {
  private readonly pdfs = inject(PdfWriterService);
  private readonly files = inject(FileSaverService);
  private readonly translate = inject(TranslateService);
  private readonly names = inject(GroupFormatter);
  private readonly progress = inject(QlvoApi).progressChanged;

  /** Downloads the poster. A progress bar shows that it is being made, and closes even if that fails. */
  async downloadPoster(
    battle: Competition,
    groups: readonly CompetitionGroup[],
    colorType: PosterColour = 'full',
  ): Promise<void> {
    // The numbers are fixed marks between the steps, not measured progress.
    this.progress.next(40);
    try {
      const pdf = await this.pdfs.create({ font: 'boogaloo' });
      this.progress.next(60);
      const reduced = colorType === 'bw';
      await laySheet(pdf, `assets/images/ruza_poster2${reduced ? '_bw' : ''}.jpg`, { reduced });
      this.progress.next(80);
      await this.writeOn(pdf, battle, this.getBandsToPrintText(battle, groups).toUpperCase());
      this.progress.next(90);
      await this.files.save(pdf.toBlob(), 'Vivovo vo vuz Udore Poster.pdf');
    } finally {
      // Runs after a failure too. The error still reaches the caller, as nothing here catches it.
      this.progress.next(100);
    }
  }

  /** Says on the poster who plays against whom. */
  getBandsToPrintText({ settings }: Competition, groups: readonly CompetitionGroup[]): string {
    const names = groups.map((group) => this.names.getGroupDisplayName(group)).join(', ');
    switch (settings.battleType) {
      case BattleType.GENDERMATHS:
      case BattleType.GENDERPASTORAL:
      case BattleType.GENDERYEARGROUP:
        return `${this.translate.instant('ruzaPoster.boysVsGirlsIn')} ${names}`;
      // The whole school plays, so the groups' names are left out.
      case BattleType.GENDERWHOLESCHOOL:
        return this.translate.instant('ruzaPoster.boysVsGirls');
      case BattleType.TEACHERWHOLESCHOOL:
        return this.translate.instant('ruzaPoster.teachersVsPupils');
      case BattleType.TEACHERMATHS:
      case BattleType.TEACHERPASTORAL:
      case BattleType.TEACHERYEARGROUP: {
        // The first group without a `roleId` is taken as the pupils' side.
        const pupils = groups.find(({ roleId }) => !roleId);
        // The year group wins, then the custom group's name, but only if the group has a custom
        // id, then the plain name. A group with no year group, the id 5 and the custom name
        // "Chess" gives "Chess"; without the id, its plain name is used.
        const side = pupils?.yeargroup || (pupils?.customGroupId && pupils.customGroupName) || pupils?.name;
        // If no side can be named, the joined names of all groups are printed instead.
        return side ? `${this.translate.instant('ruzaPoster.teachersVs')} ${side.toUpperCase()}` : names;
      }
      default:
        return names;
    }
  }

  private async writeOn(pdf: PdfDocument, battle: Competition, sides: string): Promise<void> {
    await pdf.text(battle.name.toUpperCase(), { ...centred, y: 150, size: 34, fit: lineWidth });

    // The sides are measured at size 28 first. If they fit on one line, they keep that size at 192
    // mm; otherwise they shrink to 26 and start 4.5 mm higher, which makes room for a second line.
    // Changing the size here means changing it in the one-line case below as well.
    const lines = PdfTextHelpers.calculateLines(await pdf.metricsFor(sides), sides, 28, lineWidth);
    const start = lines === 1 ? { y: 192, size: 28 } : { y: 187.5, size: 26 };
    await pdf.text(sides, { ...centred, ...start, maxLines: 2 });

    const dates = [battle.startTs, battle.endTs].map((ms) => DateFactory.new(ms).format('HH:mm D MMMM YYYY'));
    await pdf.text(dates.join(' - ').toUpperCase(), { ...centred, y: 220, size: 28, fit: lineWidth });

    // Anything added below this line is printed only for battles with restricted times.
    if (!battle.restrictedTimes) return;
    const times = { start: timeOfDay(battle.restrictedStartTs), end: timeOfDay(battle.restrictedEndTs) };
    // Of the translated line, letters, combining marks, digits, colons, brackets and spaces are
    // kept. "Open daily, 09:00 to 15:30!" becomes "OPEN DAILY 09:00 TO 15:30". Without the
    // combining marks, accents stored as separate characters would be lost.
    const daily: string = this.translate.instant('ruzaPoster.openDaily', times);
    // In every language, the line has no punctuation but that of the times.
    await pdf.text(daily.replace(/[^\p{L}\p{M}\d:()\s]/gu, '').toUpperCase(), {
      ...centred,
      y: 238,
      size: 18,
      color: '#ffffff',
    });
  }
}
