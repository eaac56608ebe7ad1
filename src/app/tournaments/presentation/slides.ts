import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';

type Accent = 'pink' | 'orange' | 'blue' | 'green' | 'yellow';

interface Slide {
  readonly state: string;
  readonly accent?: Accent;
  /** Slides with the mascot have a speech bubble in this colour. The lines in `says` are keys. */
  readonly bubble?: Accent;
  readonly says?: readonly string[];
  /** Slides with a `persona` explain the rules. `title` is a key; without one, the event's name is the title. */
  readonly persona?: string;
  readonly mirrored?: boolean;
  readonly title?: string;
}

const sequence = [
  { state: 'WelcomePage' },
  { state: 'TevIntro1', accent: 'pink', bubble: 'pink', says: ['viruSlides.hey', 'viruSlides.ready'] },
  { state: 'TevIntro2', accent: 'pink', bubble: 'orange', says: ['viruSlides.toAnswer'] },
  { state: 'TevIntro4', accent: 'pink', bubble: 'blue', says: ['viruSlides.introducing', 'viruSlides.drumRoll'] },
  { state: 'HeroWebsite' },
  { state: 'FindingMostDedicated', accent: 'green', persona: 'Star' },
  { state: 'WhenToStart', accent: 'orange', persona: 'Pop', mirrored: true, title: 'viruSlides.whenTitle' },
  { state: 'DailyLimit', accent: 'blue', persona: 'Spark', mirrored: true, title: 'viruSlides.limitTitle' },
  { state: 'WhereToEarnPoints', accent: 'yellow', persona: 'Vorx', title: 'viruSlides.whereTitle' },
  { state: 'WhoWins', accent: 'pink', persona: 'Groove', title: 'viruSlides.whoTitle' },
  { state: 'Certificates', accent: 'green', persona: 'Vibe', mirrored: true, title: 'viruBoards.certificates' },
  { state: 'PointsMeanPrizes', accent: 'yellow', persona: 'Spark', title: 'viruSlides.prizesTitle' },
  { state: 'CompetitionName', accent: 'pink' },
] as const satisfies readonly Slide[];

type SlideshowState = (typeof sequence)[number]['state'];

/** The slides of an event. Those on a daily limit or on prizes are left out if the event has none. */
export function slidesOf(
  viru: Pick<ViruEvent, 'dailyLimitSetting' | 'dailyLimitMinutes' | 'slides'>,
): (Slide & { state: SlideshowState })[] {
  const isSkipped: Partial<Record<SlideshowState, boolean>> = {
    DailyLimit: !viru.dailyLimitSetting || !viru.dailyLimitMinutes,
    PointsMeanPrizes: !viru.slides?.showPrizesSlide,
  };
  return sequence.filter(({ state }) => !isSkipped[state]);
}
