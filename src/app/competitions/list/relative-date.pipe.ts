import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { serverClock } from '#app/core/state/server-clock';
import { battleTime } from '#app/play/hub/home/tournaments/battle-time';

/**
 * Says when a battle starts or ends: "starts in 3 days", "finishes in an hour", "finished 2 days ago". Times are in
 * milliseconds.
 */
@Pipe({ name: 'relativeDate' })
export class RelativeDatePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(
    times: { startTs: number; endTs: number },
    prefix: 'starts' | 'begins' = 'starts',
    now = serverClock.now(),
  ): string {
    const { prefixText, timeText } = battleTime(this.translate, times, prefix, now);
    return `${prefixText} ${timeText}`;
  }
}
