import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { NestService } from '#app/core/net/clients/nest.service';
import { type ProcessingPauseConfig, processingPauseDefaults } from './processing-pause-config';

const PROCESSING_PAUSE_CLOCK_MS = 30_000;

/** Knows the daily window in which the servers process results. Leaderboards stand still meanwhile. */
@Service()
export class ProcessingPauseService {
  private readonly nest = inject(NestService);

  readonly config = signal<ProcessingPauseConfig>(processingPauseDefaults);
  /** The server's time in the time zone of the window; up to half a minute old. */
  readonly now = signal(this.readClock());

  readonly isActive = computed(() => {
    const { enabled, days, startTime, endTime } = this.config();
    const now = this.now();
    if (!enabled || !Array.isArray(days) || !days.includes(now.isoWeekday())) return false;
    const start = this.atTime(now, startTime);
    const end = this.atTime(now, endTime);
    return !!start && !!end && now.isSameOrAfter(start, 'minute') && now.isBefore(end, 'minute');
  });

  constructor() {
    const clock = setInterval(() => this.now.set(this.readClock()), PROCESSING_PAUSE_CLOCK_MS);
    inject(DestroyRef).onDestroy(() => clearInterval(clock));
    void this.loadConfig();
  }

  /** Loads the window from the server; without an answer the known one stays. */
  async loadConfig(): Promise<void> {
    const config = await this.nest.get<ProcessingPauseConfig | null>('processing-pause').catch(() => null);
    if (!config) return;
    this.config.set(config);
    this.now.set(this.readClock());
  }

  /**
   * The given time on the given day.
   * @param text as "HH:MM"; any other text gives undefined
   */
  atTime(date: Dayjs, text: string): Dayjs | undefined {
    if (!/^\d{1,2}:\d{1,2}/.test(text ?? '')) return undefined;
    const [hour, minute] = text.split(':').map(Number);
    return hour < 24 && minute < 60 ? date.hour(hour).minute(minute).second(0).millisecond(0) : undefined;
  }

  private readClock(): Dayjs {
    return DateFactory.now(this.config().timezone);
  }
}
