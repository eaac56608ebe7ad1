import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { DateRange } from '@angular/material/datepicker';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { OrgService } from '#app/core/domain/org.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { InlineDatepickerComponent } from './inline-datepicker.component';
import { type SchoolTerms, termRange, withDay } from './school-terms';

const newTermDays = 30;

/** Whether only the first of the two presses was made that pick a range. */
const isHalfPicked = ({ start, end }: Pick<DateRange<Date>, 'start' | 'end'>) => Number(start) === Number(end);

/**
 * Shows staff the terms and half-term holidays that new schools start with. Half-terms picked here are saved for the
 * staff's own organisation.
 */
@Component({
  selector: 'qlv-admin-school-holidays',
  imports: [InlineDatepickerComponent, Loaded, MatButton, TranslatePipe],
  templateUrl: './admin-school-holidays.component.html',
  styleUrl: './admin-school-holidays.component.scss',
})
export class AdminSchoolHolidaysComponent {
  protected readonly store = inject(AppStore);
  private readonly adminApi = inject(AdminApi);
  private readonly orgApi = inject(OrgApi);
  private readonly orgService = inject(OrgService);
  private readonly message = inject(MessageService);

  protected readonly defaults = resource({ loader: () => this.adminApi.defaultTerms() });
  /** The terms and holidays as they are being edited. */
  private readonly lists = linkedSignal((): SchoolTerms => {
    const { terms, holidays } = this.defaults.hasValue() ? this.defaults.value() : { terms: null, holidays: null };
    return {
      termDates: terms?.start ?? [],
      termEndDates: terms?.end ?? [],
      holidayDates: holidays?.start ?? [],
      holidayDatesEnd: holidays?.end ?? [],
    };
  });
  protected readonly selectedIndex = signal(0);
  /** Places of the terms whose half-term was picked here. */
  private readonly picked = new Set<number>();
  protected readonly terms = computed(() => {
    const { termDates, termEndDates, holidayDates, holidayDatesEnd } = this.lists();
    return termDates.map((start, index) => ({
      days: termRange(start, termEndDates[index]),
      holiday: termRange(holidayDates[index], holidayDatesEnd[index]),
    }));
  });

  /** Saves the holidays. One that is picked while saving is sent next. */
  protected readonly saveHolidays = action(
    async () => {
      let sent: string[];
      do {
        sent = this.lists().holidayDates;
        await this.orgService.saveSchoolHolidays(this.orgId, ...(await this.halfTerms()));
      } while (sent !== this.lists().holidayDates);
    },
    { inline: true, failureKey: 'defaultTerms.notSaved' },
  );

  protected termPicked({ start, end }: Pick<DateRange<Date>, 'start' | 'end'>): void {
    if (isHalfPicked({ start, end })) return;
    const [{ termDates, termEndDates }, index] = [this.lists(), this.selectedIndex()];
    this.edit({ termDates: withDay(termDates, index, start), termEndDates: withDay(termEndDates, index, end) });
  }

  protected holidayPicked({ start, end }: DateRange<Date>): void {
    if (isHalfPicked({ start, end })) return;
    const [{ holidayDates, holidayDatesEnd }, index] = [this.lists(), this.selectedIndex()];
    this.picked.add(index);
    this.edit({
      holidayDates: withDay(holidayDates, index, start),
      holidayDatesEnd: withDay(holidayDatesEnd, index, end),
    });
    void this.saveHolidays();
  }

  /** The days in figures, in the same way for all languages. */
  protected written(range: DateRange<Date> | null): string {
    const format = this.store.org?.country === 'United States' ? 'MM/DD/YYYY' : 'DD/MM/YYYY';
    return range ? [range.start, range.end].map((day) => DateFactory.new(day).format(format)).join(' - ') : '-';
  }

  /**
   * The half-terms to save. Only those that were picked here are new: the others stay as the organisation has them, since
   * a colleague may have picked them meanwhile.
   */
  private async halfTerms(): Promise<[starts: string[], ends: string[]]> {
    const stored = await answerOf(this.orgApi.schoolHours(this.orgId));
    const { holidayDates, holidayDatesEnd } = this.lists();
    if (!stored.holidayDates?.length) return [holidayDates, holidayDatesEnd];
    const merged = (theirs: readonly string[] = [], own: readonly string[]) =>
      Array.from({ length: Math.max(theirs.length, ...[...this.picked].map((index) => index + 1)) }, (_, index) =>
        this.picked.has(index) ? own[index] : (theirs[index] ?? ''),
      );
    return [merged(stored.holidayDates, holidayDates), merged(stored.holidayDatesEnd, holidayDatesEnd)];
  }

  private edit(changes: Partial<SchoolTerms>): void {
    this.lists.update((lists) => ({ ...lists, ...changes }));
  }

  private get orgId(): number {
    return this.store.org?.id ?? 0;
  }

  // No screen asks for what follows yet

  readonly saveTerms = action(async () => {
    if (this.terms().some(({ days }) => !days || Number(days.start) > Number(days.end))) {
      this.message.alert({ title: { key: 'defaultTerms.wrongTitle' }, message: { key: 'defaultTerms.wrong' } });
      return;
    }
    await answerOf(this.orgApi.setSchoolTerms(this.orgId, this.lists().termDates, this.lists().termEndDates));
  });

  addTerm(): void {
    const today = DateFactory.new();
    this.selectedIndex.set(this.terms().length);
    this.termPicked({ start: today.toDate(), end: today.add(newTermDays, 'day').toDate() });
  }

  /** Removes a term. The first term can't be removed, and the holidays stay. */
  removeTerm(index: number): void {
    if (!index) return;
    const { termDates, termEndDates } = this.lists();
    this.edit({ termDates: termDates.toSpliced(index, 1), termEndDates: termEndDates.toSpliced(index, 1) });
    this.selectedIndex.update((selected) => Math.min(selected, this.terms().length - 1));
  }

  isTermTime(): boolean {
    return this.terms().some(
      ({ days }) => days && Number(days.start) < serverClock.now() && serverClock.now() < Number(days.end),
    );
  }
}
