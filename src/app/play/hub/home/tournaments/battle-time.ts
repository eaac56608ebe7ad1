import { DateFactory } from '#app/core/display/date-factory';
import { serverClock } from '#app/core/state/server-clock';

interface BattleTime {
  prefixText: string;
  timeText: string;
}

const lessThanAMinute = 'less than a minute';

/**
 * How long until a battle starts or ends, or since when it has ended, in two short lines.
 * @param locale language of the time; the words before it are English
 */
export function battleTime(
  { startTs, endTs }: { startTs: number; endTs: number },
  startText = 'starts',
  now = serverClock.now(),
  locale = 'en-gb',
): BattleTime {
  const until = (ts: number, word: string): BattleTime => {
    if (ts - now < 60_000) return { prefixText: `${word} in`, timeText: lessThanAMinute };
    const text = DateFactory.new(ts).locale(locale).from(now);
    return text.startsWith('in ')
      ? { prefixText: `${word} in`, timeText: text.slice(3) }
      : { prefixText: word, timeText: text };
  };
  if (startTs - now >= 1000) return until(startTs, startText);
  if (endTs - now >= 1000) return until(endTs, 'finishes');
  const isFresh = now - endTs < 60_000;
  const timeText = isFresh ? `${lessThanAMinute} ago` : DateFactory.new(endTs).locale(locale).from(now);
  return { prefixText: 'finished', timeText };
}
