/*
 * Turns a battle into a description of slides, then hands that to the PowerPoint service to be
 * drawn and saved. The first slide links a thumbnail to the intro video, and the second shows the
 * battle's icon, name and rules. Building the description loads and draws nothing, so it can be
 * inspected without making a file. Positions are in per cent of the slide.
 */
import { inject, Service } from '@angular/core';
import { PowerPointService } from '#app/competitions/slides/power-point.service';
import {
  battleIconPath,
  battleNameStyle,
  type SlideDeck,
  type SlideElement,
  type TextRun,
} from '#app/competitions/slides/slide-deck';
import { DateFactory } from '#app/core/display/date-factory';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { environment } from '#env';

/**
 * The length of this list decides how many slides the deck has, and its order is theirs.
 */
export const introBackgrounds = [1, 2, 3, 4, 5].map((slide) => `assets/images/ruza/ruza-slide-0${slide}.jpg`);
export const videoThumbnail = 'assets/images/ruza/video_thumb.jpg';

export const slideDate = (ms: number): string => DateFactory.new(ms).format('DD/MM/YY');
/**
 * Takes null and undefined because the restricted times of a battle are optional.
 */
export const timeOfDay = (ms: number | null | undefined): string => DateFactory.new(ms).format('HH:mm');

const plain = (text: string): TextRun => ({ text, bold: false });
const bold = (text: string): TextRun => ({ text, bold: true });

/**
 * Makes the presentation that introduces a battle to a class. Its words are always English, like those in its pictures.
 */
@Service()
export class SlideDeckService {
  private readonly powerPointService = inject(PowerPointService);

  generatePowerPoint(competition: Competition): Promise<void> {
    return this.powerPointService.generatePowerPoint(this.createBattlePresentation(competition));
  }

  createBattlePresentation(competition: Competition): SlideDeck {
    const hyperlink = { url: environment.competitionIntroVideoUrl };
    // Matched to `introBackgrounds` by index: the first list goes on slide 1, the second on slide
    // 2.
    const elements: SlideElement[][] = [
      [{ type: 'img', path: videoThumbnail, x: '20%', y: '30%', w: '60%', h: '60%', hyperlink }],
      [
        { type: 'svgImg', path: battleIconPath(competition), x: '11%', y: '30%', w: '5.6%', h: '10%' },
        { ...battleNameStyle, text: competition.name, x: '18%', y: '30%', w: '42%', h: '10%' },
        ...rulesOf(competition),
      ],
    ];
    // Slides 3 to 5 have no list of their own and show just their background. A list beyond the
    // last background would be dropped.
    const slides = introBackgrounds.map((background, index) => ({ background, elements: elements[index] ?? [] }));
    return { name: `${competition.name} Introduction`, slides };
  }
}

/**
 * The order in which lines are added is their order on the slide, since the height of each comes
 * from its index. Optional lines therefore leave no gap when they are absent.
 */
function rulesOf(battle: Competition): SlideElement[] {
  // Gives four runs that read, for example, "STARTS: 03/03/25 at 14:05", with the date and the
  // time in bold.
  const moment = (label: string, ms: number) => [plain(label), bold(slideDate(ms)), plain(' at '), bold(timeOfDay(ms))];
  /** `share` is the width of a line's box in per cent of the slide. */
  const lines: { parts: TextRun[]; share: number }[] = [
    { parts: moment('STARTS: ', battle.startTs), share: 42 },
    { parts: moment('ENDS: ', battle.endTs), share: 42 },
  ];
  if (battle.restrictedTimes) {
    const times = [timeOfDay(battle.restrictedStartTs), ' - ', timeOfDay(battle.restrictedEndTs)].map(bold);
    lines.push({ parts: [plain('RESTRICTED DAILY PLAY TIMES: '), ...times], share: 45 });
  }
  if (battle.dailyLimitEnabled) {
    lines.push({ parts: [plain('DAILY MINUTE LIMIT: '), bold(String(battle.dailyLimitMinutes))], share: 42 });
  }
  // `as const` keeps `type` as the literal 'styledText'; as a plain string it wouldn't fit
  // `SlideElement`.
  const lettering = { type: 'styledText', fontFace: 'Boogaloo', fontSize: 24, color: '#591085' } as const;
  // The third line, with a share of 45, gets y 40 + 5 × 2 = 50%, w 45% and a width of 10 × 45 =
  // 450 pixels. Boxes are 10% high but only 5% apart, so neighbouring boxes overlap.
  return lines.map(({ parts, share }, index) => ({
    ...lettering,
    parts,
    x: '11%',
    y: `${40 + 5 * index}%`,
    w: `${share}%`,
    h: '10%',
    // The font size is meant for a slide of 1000 pixels.
    width: 10 * share,
  }));
}
