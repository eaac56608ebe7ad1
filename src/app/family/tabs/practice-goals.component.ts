/*
 * Edits a member's daily goal and loads the results of one month for the calendar. The goal from
 * the server feeds saved, from which the switch and the minutes field take their drafts; both
 * drafts start afresh whenever saved changes. The switch and the field are saved through saveGoal,
 * which decides whether the minutes are sent as typed or looked up again. The save action then
 * writes the new goal into the resource without loading it.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { TimeService } from '#app/core/display/time.service';
import { asMarkup } from '#app/core/display/wording';
import { type FamilyMember, practiceGoalMinutes } from '#app/core/net/endpoints/family-records';
import { AppStore } from '#app/core/state/app.store';
import { FamilyService, noPracticeGoal } from '#app/family/data/family.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { CalendarCellComponent } from '#app/kit/calendar/calendar-cell.component';
import { CalendarDayDirective } from '#app/kit/calendar/calendar-day.directive';
import { CalendarComponent } from '#app/kit/calendar/calendar.component';
import { MessageService } from '#app/kit/dialogs/message.service';
import { AutoscheduleInfoComponent } from '#app/kit/dialogs/messages/autoschedule-info.component';
import type { AutoscheduleInfoData } from '#app/kit/dialogs/messages/message-data';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';

/** Sets how many minutes a member has to practise in the Garage each day, and shows how many they have played. */
@Component({
  selector: 'qlv-practice-goals',
  imports: [
    ButtonSpinnerComponent,
    CalendarCellComponent,
    CalendarComponent,
    CalendarDayDirective,
    DvIconComponent,
    DvSlideToggleComponent,
    FormsModule,
    Loaded,
    MatButton,
    MatDivider,
    MatInputModule,
    TranslatePipe,
  ],
  templateUrl: './practice-goals.component.html',
  styleUrls: ['./member-tab.scss', './practice-goals.component.scss'],
})
export class PracticeGoalsComponent {
  protected readonly store = inject(AppStore);
  private readonly family = inject(FamilyService);
  private readonly dialog = inject(DialogService);
  private readonly message = inject(MessageService);
  private readonly translate = inject(TranslateService);

  readonly user = input.required<FamilyMember>();

  protected readonly limits = practiceGoalMinutes;
  protected readonly now = inject(TimeService).serverNew().toDate();
  /**
   * Resources depend on the id alone, so a new record of the same member doesn't load them again
   * or wipe what was typed.
   */
  private readonly memberId = computed(() => this.user().id);

  protected readonly goal = resource({
    params: this.memberId,
    // The defaults come first and are overwritten by what the service has. If it has nothing,
    // spreading that adds nothing and the defaults remain.
    loader: async ({ params }) => ({ ...noPracticeGoal, ...(await this.family.getPracticeGoal(params)) }),
  });
  private readonly saved = computed(() => (this.goal.hasValue() ? this.goal.value() : noPracticeGoal));
  protected readonly dailyPractice = linkedSignal(() => !!this.saved().enabled);
  protected readonly minutesPractice = linkedSignal<number | null>(() => this.saved().mins_per_day);
  /** The minutes in the field, or null if that can't be a goal. */
  protected readonly validMinutes = computed(() => {
    // An empty field counts as 0. A fraction such as 12.5 is refused even if it lies between the
    // limits, which themselves are allowed.
    const minutes = this.minutesPractice() ?? 0;
    return Number.isInteger(minutes) && minutes >= this.limits.min && minutes <= this.limits.max ? minutes : null;
  });
  protected readonly target = computed(() => this.validMinutes() ?? this.saved().mins_per_day);

  protected readonly month = signal(Number(this.family.today().month));
  /**
   * Null stands for a month that was loaded but has no results, while undefined would mean that
   * nothing has been loaded.
   */
  protected readonly goalResults = resource({
    params: () => ({ id: this.memberId(), month: this.month() }),
    loader: async ({ params: { id, month } }) =>
      (await this.family.getPracticeGoalResults({ id }, { month }))?.[month] ?? null,
  });

  /** Minutes that aren't given stay as the service has them: another device may have changed them. */
  protected readonly save = action(async (enabled: boolean, minutes?: number) => {
    const id = this.memberId();
    const before = this.saved();
    // Without given minutes the current goal is fetched first. If 15 was loaded here and another
    // device has set 20 since, flipping the switch sends 20. If the look-up fails, the 15 is sent,
    // so the switch can still be saved.
    const latest = minutes ? null : await this.family.getPracticeGoal(id).catch(() => null);
    const goal = { enabled, mins_per_day: minutes ?? latest?.mins_per_day ?? before.mins_per_day };
    await this.family.savePracticeGoal(id, goal);
    // What was changed while the goal was being saved stays. The switch is saved next, the minutes with "Save".
    const [switched, typed] = [this.dailyPractice(), this.minutesPractice()];
    // This changes saved and thereby resets both drafts, which is why they were read just before
    // and are put back after it. A field that still shows the old 15 takes over the new value, but
    // a 25 typed meanwhile stays.
    this.goal.set(goal);
    this.dailyPractice.set(switched);
    if (typed !== before.mins_per_day) this.minutesPractice.set(typed);
    if (enabled) reloadAfterChange(this.goalResults);
  });

  /** Saves the switch, with the minutes that are given or that were typed before. */
  protected async saveGoal(minutes = this.typedMinutes()): Promise<boolean> {
    // The minutes are settled when saveGoal is called, through the default of its parameter, and
    // the switch is read here.
    const isSaved = await this.save(this.dailyPractice(), minutes);
    // If that has failed, the switch goes back to what was saved last.
    if (!this.save.busy()) this.dailyPractice.set(!!this.saved().enabled);
    return isSaved;
  }

  /**
   * Minutes outside the limits are not sent. Success is reported here and not in saveGoal, so a
   * flip of the switch alone brings no message.
   */
  protected async saveMinutes(): Promise<void> {
    const minutes = this.validMinutes();
    if (minutes && (await this.saveGoal(minutes))) this.message.success({ key: 'serviceMessage.userSettingSuccess' });
  }

  /**
   * With 15 saved, a 25 in the field gives 25. An unchanged 15 or an invalid entry gives
   * undefined, which tells save to look up the current minutes.
   */
  private typedMinutes(): number | undefined {
    const minutes = this.target();
    return minutes === this.saved().mins_per_day ? undefined : minutes;
  }

  protected explain(): void {
    const data: AutoscheduleInfoData = {
      title: this.translate.instant('qlvPracticeGoals.infoTitle'),
      content: asMarkup(this.translate, { key: 'qlvPracticeGoals.info', params: { name: this.user().first_name } }),
      width: 730,
    };
    this.dialog.open(AutoscheduleInfoComponent, { data, panelClass: ['info-dialog', 'mb-60'] });
  }
}
