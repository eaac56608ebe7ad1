/*
 * Collects level, day and speed in one form signal, from which the fault, the finished record and
 * the check for a taken level are computed. Each input event merges its field into that signal, so
 * messages and the button follow while somebody types. Submitting emits the finished record to the
 * parent, which has to store it; nothing is saved here.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { lastLevel } from './cert-levels';
import {
  completeRecord,
  emptyForm,
  getNewRecordFormError,
  type ManualRecord,
  type ManualRecordForm,
  timestampOf,
} from './manual-record';

/** Adds a certificate that a pupil has earned but the service doesn't have. */
@Component({
  selector: 'qlv-manual-cert-record',
  imports: [DvIconComponent, MatButton, MatInputModule, TranslatePipe],
  template: `
    <form class="paper stack" novalidate (submit)="$event.preventDefault(); add()">
      <h3>{{ 'ADMIN.recalcUser.manualTitle' | translate }}</h3>
      <div class="auto-columns">
        <mat-form-field>
          <mat-label>{{ 'ADMIN.recalcUser.levelField' | translate }}</mat-label>
          <input
            matInput
            #level
            type="number"
            min="0"
            placeholder="0-10"
            [max]="lastLevel"
            (input)="set({ level: numberIn(level) })"
          />
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'ADMIN.recalcUser.date' | translate }}</mat-label>
          <input
            matInput
            #date
            type="date"
            (input)="set({ dateString: date.value, timestamp: timestampOf(date.value) })"
          />
          <mat-hint>{{ 'ADMIN.recalcUser.dateHint' | translate }}</mat-hint>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'ADMIN.recalcUser.speed' | translate }}</mat-label>
          <input
            matInput
            #speed
            type="number"
            min="1"
            [placeholder]="'ADMIN.recalcUser.speedPlaceholder' | translate"
            (input)="set({ studioSpeedMs: numberIn(speed) })"
          />
          <mat-hint>{{ 'ADMIN.recalcUser.speedHint' | translate }}</mat-hint>
        </mat-form-field>
      </div>
      <div role="alert">
        @if (error(); as error) {
          <p class="text-danger">{{ error.key | translate: error.params }}</p>
        }
        @if (isTaken()) {
          <p class="text-danger">
            <dv-icon fontIcon="warning" />
            {{ 'ADMIN.recalcUser.levelTakenWarning' | translate: { level: form().level } }}
          </p>
        }
      </div>
      <div class="cluster">
        <button matButton="filled" [disabled]="!record() || isTaken()">
          {{ 'ADMIN.recalcUser.add' | translate }}
        </button>
        <button matButton type="button" (click)="cancelled.emit()">{{ 'ADMIN.recalcUser.cancel' | translate }}</button>
      </div>
    </form>
  `,
})
export class ManualCertRecordComponent {
  /**
   * Called without an object, so a method passed here must be bound or wrapped if it uses `this`.
   * Signals that it reads become dependencies of `isTaken`, which therefore follows changes in the
   * parent's records.
   */
  readonly isLevelTaken = input.required<(level: number) => boolean>();
  readonly added = output<ManualRecord>();
  readonly cancelled = output<void>();

  protected readonly lastLevel = lastLevel;
  protected readonly timestampOf = timestampOf;
  /**
   * Starts from the shared `emptyForm` object, which stays unchanged because `set` makes copies.
   */
  protected readonly form = signal(emptyForm);
  /**
   * Empty fields are no fault, so an untouched form shows no message.
   */
  protected readonly error = computed(() => getNewRecordFormError(this.form()));
  /**
   * Also null while a field is empty, which keeps the button disabled even though no error is
   * shown.
   */
  protected readonly record = computed(() => completeRecord(this.form()));
  /**
   * Compared with null because 0 is a real level, the fastest one, and has to be checked too.
   */
  protected readonly isTaken = computed(() => {
    const { level } = this.form();
    return level !== null && this.isLevelTaken()(level);
  });

  /**
   * `Number('')` would be 0, and an emptied level field would then count as level 0. Browsers also
   * report an empty value for text that a number field can't read, so that becomes null as well.
   */
  protected numberIn({ value }: HTMLInputElement): number | null {
    return value === '' ? null : Number(value);
  }

  /**
   * The date field passes its text and its timestamp in one call, since the validation reads both
   * and a stale timestamp would be judged against new text.
   */
  protected set(changes: Partial<ManualRecordForm>): void {
    this.form.update((form) => ({ ...form, ...changes }));
  }

  /**
   * Repeats the condition of the disabled button, so a submit event that arrives by another way
   * emits nothing invalid. The form keeps its values afterwards.
   */
  protected add(): void {
    const record = this.record();
    if (record && !this.isTaken()) this.added.emit(record);
  }
}
