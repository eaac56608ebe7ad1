import type { Phrase } from '#app/core/display/wording';
import type { PupilEvent } from './pupil-events.service';

interface SummaryStat {
  /** Key of a text. */
  title: string;
  value: number | string;
  units: Phrase;
}

/**
 * The figures on the card of an event in play: how much of the daily limit the pupil has played, and how the class is
 * doing.
 */
export function summaryStats(event: PupilEvent, bandId: number): SummaryStat[] {
  const classes = 'results' in event ? event.results : [];
  const index = classes.findIndex((row) => Number(row.bandId) === Number(bandId));
  const own = classes[index];
  // A daily limit that is switched on but has no minutes limits nothing.
  const isLimited = event.dailyLimitSetting && event.dailyLimitMinutes;
  const today = isLimited && (own || event.userResult) ? [playedToday(event)] : [];
  if (!own) return today;
  return [
    ...today,
    { title: 'bandOfTheWeek.bandTotal', value: own.total, units: { key: 'bandOfTheWeek.correctAnswers' } },
    { title: 'bandOfTheWeek.bandAverage', value: own.userAvg, units: { key: 'bandOfTheWeek.answersPerPupil' } },
    {
      title: 'bandOfTheWeek.chartPosition',
      value: index + 1,
      units: { key: 'bandOfTheWeek.of', params: { count: classes.length } },
    },
  ];
}

function playedToday({ userResult, dailyLimitMinutes }: PupilEvent): SummaryStat {
  const played = userResult?.timePlayed ?? 0;
  const limit = dailyLimitMinutes ?? 0;
  const [minutes, seconds] = [Math.floor(Math.round(played) / 60), Math.round(played) % 60];
  return {
    title: 'bandOfTheWeek.playedToday',
    value: [minutes && `${minutes}m`, seconds && `${seconds}s`].filter(Boolean).join(' ') || 0,
    units:
      played > 0 && played >= limit * 60
        ? { key: 'bandOfTheWeek.maxReached' }
        : { key: 'bandOfTheWeek.ofMax', params: { minutes: limit } },
  };
}
