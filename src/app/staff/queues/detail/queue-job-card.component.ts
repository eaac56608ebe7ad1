/*
 * Turns one failed job into display text and passes what the user does on to its parent. The card
 * changes no state itself: ticks, open sections, the running action and the error note come in as
 * inputs. QueueJobsComponent keeps such state by job id, outside the cards.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatTooltip } from '@angular/material/tooltip';
import type { FailedQueueJob } from '#app/core/net/endpoints/staff/queue-records';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { MarkedTextComponent } from './marked-text.component';

/**
 * Built once for all cards. Without a timeZone option it uses the time zone of the browser.
 */
const failedAt = new Intl.DateTimeFormat('en-GB', {
  day: '2-digit',
  month: 'short',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
});

/** Shows all that is known of a failed job. */
@Component({
  selector: 'qlv-queue-job-card',
  imports: [DvIconComponent, MarkedTextComponent, MatButton, MatCheckbox, MatTooltip],
  templateUrl: './queue-job-card.component.html',
  styleUrl: './queue-job-card.component.scss',
  host: { role: 'group', '[attr.aria-label]': 'job().name', '[class.selected]': 'selected()' },
})
export class QueueJobCardComponent {
  readonly job = input.required<FailedQueueJob>();
  /** Place in the list, beginning with 1. */
  readonly position = input.required<number>();
  /** The text to mark wherever the card contains it. */
  readonly search = input('');
  readonly selected = input(false);
  /**
   * Undefined while no action is running for this job.
   */
  readonly processing = input<'retry' | 'remove'>();
  /** Says why the last action failed. */
  readonly note = input<string>();
  readonly showsStacktrace = input(false);
  readonly showsData = input(false);

  /**
   * None of the outputs carries a value, so the parent must know which job the card shows.
   */
  readonly toggled = output<void>();
  readonly retried = output<void>();
  readonly removed = output<void>();
  readonly stacktraceToggled = output<void>();
  readonly dataToggled = output<void>();

  /**
   * Null if the job has no finishing time; 0 counts as none too.
   */
  protected readonly date = computed(() => {
    const { finishedOn } = this.job();
    return finishedOn ? failedAt.format(new Date(finishedOn)) : null;
  });
  /**
   * Only null and undefined count as no data: 0, false or an empty string still give text, such as
   * "0".
   */
  protected readonly data = computed(() => {
    const { data } = this.job();
    return data == null ? null : JSON.stringify(data, null, 2);
  });
}
