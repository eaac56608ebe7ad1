import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin, type ConnectedPosition } from '@angular/cdk/overlay';
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { type AbstractControl, type FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCalendar } from '@angular/material/datepicker';
import { MatError, MatFormField, MatHint, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory, type DateValue, type Dayjs } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { isEndOfDay, MinuteRounding } from './minute-rounding';
import { provideCalendar } from './monday-date-adapter';

interface DatepickerConfig {
  format?: string;
  min?: DateValue;
  max?: DateValue;
  minutesInterval?: number;
}

let pickers = 0;
const isoFormats = ['YYYY-MM-DD', 'YYYY-MM-DD HH:mm'];
const numbersIn = (text: string) => (text.match(/\d+/g) ?? []).map(Number).join();
const pad = (value: number) => String(value).padStart(2, '0');

/**
 * Picks days and times. In a form, the control holds the text that the field shows, in the picker's format; the field
 * is filled by the picker alone unless typing is allowed.
 */
@Component({
  selector: 'qlv-datepicker',
  imports: [
    CdkConnectedOverlay,
    CdkOverlayOrigin,
    CdkTrapFocus,
    DvIconComponent,
    MatButton,
    MatCalendar,
    MatError,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    MatSuffix,
    TranslatePipe,
  ],
  templateUrl: './datepicker.component.html',
  styleUrl: './datepicker.component.scss',
  providers: [provideCalendar()],
})
export class DatepickerComponent {
  private readonly store = inject(AppStore);

  readonly type = input<'input' | 'inline'>('input');
  readonly placeholder = input<string>();
  readonly formGroup = input<FormGroup | null>();
  readonly formName = input<string>();
  readonly mode = input<'day' | 'daytime' | 'time'>('day');
  readonly required = input<boolean>();
  /** A date in the month that is shown first. */
  readonly displayDate = input<DateValue>();
  /** The chosen day of an inline calendar. */
  readonly date = input<DateValue>();
  readonly min = input<DateValue>();
  readonly max = input<DateValue>();
  readonly hint = input<string>();
  /** Greys out every day. */
  readonly disabled = input<boolean>();
  readonly minutesInterval = input<number>();
  readonly config = input<DatepickerConfig>();
  readonly allowManualEdit = input<boolean>();
  readonly smallField = input<boolean>();

  readonly dateSelected = output<Dayjs>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- the name that its hosts listen to
  readonly close = output<true>();

  protected readonly open = signal(false);
  protected readonly panelId = `qlv-datepicker-${(pickers += 1)}`;
  protected readonly positions: ConnectedPosition[] = [
    { originX: 'start', originY: 'bottom', overlayX: 'start', overlayY: 'top' },
    { originX: 'start', originY: 'top', overlayX: 'start', overlayY: 'bottom' },
    { originX: 'center', originY: 'center', overlayX: 'center', overlayY: 'center' },
  ];

  protected readonly control = computed<AbstractControl | null>(() => {
    const name = this.formName();
    return (name && this.formGroup()?.get(name)) || null;
  });
  private readonly controlValue = signal<DateValue>(null);
  protected readonly off = signal(false);
  private readonly failed = signal(false);
  private readonly field = viewChild(MatInput);

  protected readonly format = computed(
    () =>
      this.config()?.format ??
      (this.mode() === 'daytime'
        ? this.store.dateTimePickerFormat
        : this.mode() === 'time'
          ? 'HH:mm'
          : this.store.datePickerFormat),
  );
  /** Typed text that is no date. It stays in the field, to be put right, until the control gets another value. */
  protected readonly unread = linkedSignal({ source: this.controlValue, computation: () => '' });
  protected readonly text = computed(() => this.read(this.controlValue())?.format(this.format()) ?? this.unread());
  /** The last day of the year: nobody can take its day for a month. */
  protected readonly example = computed(() => DateFactory.new().endOf('year').startOf('hour').format(this.format()));

  /** What the open picker shows; the control takes it over at once. */
  protected readonly value = signal<Dayjs | null>(null);
  protected readonly day = computed(() => this.value()?.toDate() ?? null);
  protected readonly startAt = computed(() => (this.read(this.displayDate()) ?? this.value())?.toDate() ?? null);
  private readonly earliest = computed(() => this.read(this.config()?.min ?? this.min()));
  /** The last moment that can be chosen; a limit without a time includes its whole day. */
  private readonly latest = computed(() => {
    const latest = this.read(this.config()?.max ?? this.max());
    return latest?.isSame(latest.startOf('day')) ? latest.endOf('day') : latest;
  });
  private readonly step = computed(() => this.config()?.minutesInterval ?? this.minutesInterval());

  protected readonly hours = Array.from({ length: 24 }, (_, hour) => pad(hour));
  protected readonly minutes = computed(() => {
    const step = Math.max(1, this.step() ?? 1);
    const minutes = Array.from({ length: Math.ceil(60 / step) }, (_, index) => pad(index * step));
    const current = this.value()?.format('mm');
    // The end of a day, 23:59, fits no step.
    return current && !minutes.includes(current) ? [...minutes, current].sort() : minutes;
  });

  protected readonly isEnabled = computed(() => {
    const [off, earliest, latest] = [this.disabled(), this.earliest(), this.latest()];
    return (date: Date | null): boolean => {
      if (off || !date) return false;
      const day = DateFactory.new(date);
      return !earliest?.isAfter(day, 'day') && !latest?.isBefore(day, 'day');
    };
  });

  constructor() {
    effect((onCleanup) => {
      const control = this.control();
      const follow = () => {
        this.controlValue.set(control?.value);
        this.off.set(!!control?.disabled);
        this.failed.set(!!control?.invalid && control.touched);
      };
      const initial: DateValue = control?.value;
      if (initial && typeof initial !== 'string') {
        untracked(() => control?.setValue(this.read(initial)?.format(this.format()) ?? null));
      }
      follow();
      const changes = control?.events.subscribe(follow);
      onCleanup(() => changes?.unsubscribe());
    });
    effect((onCleanup) => {
      const control = this.control();
      if (!this.required() || !control || control.hasValidator(Validators.required)) return;
      control.addValidators(Validators.required);
      untracked(() => control.updateValueAndValidity());
      onCleanup(() => control.removeValidators(Validators.required));
    });
    effect(() => {
      if (this.type() === 'inline') this.value.set(this.read(this.date()) ?? null);
    });
    afterRenderEffect(() => {
      const field = this.field();
      const failed = this.failed();
      if (!field) return;
      field.errorState = failed;
      field.stateChanges.next();
    });
  }

  protected show(): void {
    if (this.open() || this.off()) return;
    const value = this.read(this.controlValue());
    // Where minutes go in steps, a time moves on to a full one; the end of a day fits none, and stays.
    const stays = value && (this.mode() !== 'daytime' || !this.step() || isEndOfDay(value));
    if (this.mode() === 'day' || stays) this.value.set(value ?? null);
    // Without a time, the picker opens with the one that "Done" would take: the next in steps of five minutes, also
    // where its own are longer.
    else this.value.set(MinuteRounding.getNextMinuteInterval(value ?? this.nextAllowed()));
    this.open.set(true);
  }

  /** Opens the picker, except for a click into a text that can be typed. */
  protected pressed(event: Event): void {
    if (!this.allowManualEdit() || !(event.target instanceof HTMLInputElement)) this.show();
  }

  protected hide(): void {
    if (!this.open()) return;
    this.open.set(false);
    this.control()?.markAsTouched();
    this.close.emit(true);
  }

  /** Takes what the picker shows, even when nothing was changed in it. */
  protected finish(): void {
    this.set(this.value() ?? this.nextAllowed());
    this.hide();
  }

  /** Takes a day. A press on the day that is chosen already ends the choice, too. */
  protected pickDay(date: Date | null): void {
    if (!date) return;
    const picked = DateFactory.new(date);
    this.set(
      this.mode() === 'day'
        ? picked
        : this.within(MinuteRounding.mergeDateAndTime(picked, this.value() ?? DateFactory.new())),
    );
    if (this.mode() === 'day') this.hide();
  }

  protected pickTime(unit: 'hour' | 'minute', event: Event): void {
    const number = Number((event.target as HTMLSelectElement).value);
    this.set(this.within((this.value() ?? this.nextAllowed()).set(unit, number).second(0).millisecond(0)));
  }

  /** Whether the limits leave anything of this hour, or this minute, of the day and hour on show. */
  protected allows(unit: 'hour' | 'minute', number: string): boolean {
    if (this.mode() === 'time') return true;
    const time = (this.value() ?? this.nextAllowed()).set(unit, Number(number));
    return !this.earliest()?.isAfter(time, unit) && !this.latest()?.isBefore(time, unit);
  }

  protected typed(event: Event): void {
    const text = (event.target as HTMLInputElement).value;
    const format = isoFormats.find(({ length }) => length === text.length && /^\d{4}-/.test(text)) ?? this.format();
    const date = DateFactory.new(text, format);
    // The 32nd of a month would be read as the 1st of the next, and "9:30pm" as a time in the morning: neither is
    // taken.
    const isRead = date.isValid() && numbersIn(date.format(format)) === numbersIn(text) && !/\d\s*[ap]\.?m/i.test(text);
    this.control()?.setValue(isRead ? date.format(this.format()) : null);
    this.unread.set(isRead ? '' : text);
    this.control()?.markAsDirty();
    this.control()?.markAsTouched();
  }

  /** Opens the picker by the arrow down, and where nothing can be typed also by Enter and the space bar. */
  protected keyed(event: KeyboardEvent): void {
    const opens = ['Enter', ' ', 'ArrowDown'].includes(event.key);
    if (this.allowManualEdit() ? event.key !== 'ArrowDown' : !opens) return;
    event.preventDefault();
    this.show();
  }

  private nextAllowed(): Dayjs {
    return this.within(DateFactory.new());
  }

  /** The nearest moment that the limits allow. */
  private within(time: Dayjs): Dayjs {
    if (this.mode() === 'time') return time;
    const [earliest, latest] = [this.earliest(), this.latest()];
    if (earliest?.isAfter(time, 'minute')) return MinuteRounding.getNextMinuteInterval(earliest, this.step() || 1);
    return latest?.isBefore(time, 'minute') ? latest : time;
  }

  private set(value: Dayjs): void {
    this.value.set(value);
    if (this.type() === 'inline') {
      this.dateSelected.emit(value);
      return;
    }
    this.control()?.setValue(value.format(this.format()));
    this.control()?.markAsDirty();
  }

  private read(value: DateValue): Dayjs | undefined {
    if (!value) return undefined;
    const date = typeof value === 'string' ? DateFactory.new(value, this.format()) : DateFactory.new(value);
    const found = date.isValid() ? date : DateFactory.new(value);
    return found.isValid() ? found : undefined;
  }
}
