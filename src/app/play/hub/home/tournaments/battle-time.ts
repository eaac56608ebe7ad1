import type { TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { serverClock } from '#app/core/state/server-clock';

interface BattleTime {
  prefixText: string;
  timeText: string;
}

/** How long until a battle starts or ends, or since when it has ended, in two short lines. */
export function battleTime(
  translate: TranslateService,
  { startTs, endTs }: { startTs: number; endTs: number },
  startWord: 'starts' | 'begins' = 'starts',
  now = serverClock.now(),
): BattleTime {
  const text = (name: string): string => translate.instant(`BATTLES.time.${name}`);
  const until = (ts: number, word: string): BattleTime => {
    if (ts - now < 60_000) return { prefixText: text(`${word}In`), timeText: text('lessThanAMinute') };
    const time = DateFactory.new(ts).from(now);
    // In other languages, the time keeps its preposition.
    return time.startsWith('in ')
      ? { prefixText: text(`${word}In`), timeText: time.slice(3) }
      : { prefixText: text(word), timeText: time };
  };
  if (startTs - now >= 1000) return until(startTs, startWord);
  if (endTs - now >= 1000) return until(endTs, 'finishes');
  const isFresh = now - endTs < 60_000;
  const timeText = isFresh ? text('lessThanAMinuteAgo') : DateFactory.new(endTs).from(now);
  return { prefixText: text('finished'), timeText };
}
