/*
 * Edits a band battle or sets up a new one. The record is copied into a reactive form once, at the
 * start; from then on the form's value, mirrored as a signal, decides the type, its scope and
 * whether a second choice is offered. For boys against girls, scope and class or year also decide
 * where pupils without a gender are looked up, and the answer flows back into the check of the
 * class field. Saving turns the date texts into unix seconds and sends the whole form; deleting
 * asks first.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, input, type OnInit, output, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormBuilder, FormControl, type FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { battleKinds, genderKinds, teacherKinds } from '#app/competitions/builder/groups/battle-sides';
import { ClassSelectComponent } from '#app/competitions/class-select.component';
import { DateFactory } from '#app/core/display/date-factory';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { UsersApi } from '#app/core/net/endpoints/account/users.api';
import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DatepickerComponent } from '#app/kit/fields/datepicker.component';
import { MinuteRounding } from '#app/kit/fields/minute-rounding';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import type { BattleRecord } from './band-battle';
import { BattlesApi } from './battles.api';

/** Where boys play against girls. The service knows these places by the letters. */
const UngenderedScope = { WholeSchool: 'w', Maths: 'm', Pastoral: 'p', Yeargroup: 'y' } as const;

/**
 * The keys are the `source` names in `battleKinds`, so types with the same source share one scope.
 */
const scopes = {
  maths: UngenderedScope.Maths,
  pastoral: UngenderedScope.Pastoral,
  year: UngenderedScope.Yeargroup,
  school: UngenderedScope.WholeSchool,
  custom: '',
};
/**
 * `kind` must be a key of `battleKinds`; for any other number reading `source` throws.
 */
const scopeOf = (kind: number) => scopes[battleKinds[kind as BattleType].source];

const genderChoice = {
  heading: 'battleEdit.boysVsGirlsIn',
  kinds: [
    { value: BattleType.GENDERMATHS, label: 'COMMON.mathsClasses' },
    { value: BattleType.GENDERPASTORAL, label: 'COMMON.pastoralClasses' },
    { value: BattleType.GENDERYEARGROUP, label: 'COMMON.yearGroup' },
    { value: BattleType.GENDERWHOLESCHOOL, label: 'battleEdit.wholeSchool' },
  ],
};
const teacherChoice = {
  heading: 'battleEdit.teachersVs',
  kinds: [
    { value: BattleType.TEACHERWHOLESCHOOL, label: 'battleEdit.allStudents' },
    { value: BattleType.TEACHERMATHS, label: 'battleEdit.mathsBand' },
    { value: BattleType.TEACHERPASTORAL, label: 'battleEdit.pastoralBand' },
    { value: BattleType.TEACHERYEARGROUP, label: 'COMMON.yearGroup' },
  ],
};

/**
 * The form of one band battle. In a dialog, the battle is the dialog's data, and the dialog closes with true once it is
 * saved. No screen shows it yet.
 */
@Component({
  selector: 'qlv-battle-edit',
  imports: [
    ChoiceComponent,
    ClassSelectComponent,
    DatepickerComponent,
    DvButtonComponent,
    DvIconComponent,
    DvLinkComponent,
    Loaded,
    MatSelectModule,
    NgTemplateOutlet,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './battle-edit.component.html',
  styles: `
    form {
      max-block-size: inherit;
      padding: var(--space-4);
      overflow-y: auto;
    }
  `,
})
export class BattleEditComponent implements OnInit {
  private readonly battlesApi = inject(BattlesApi);
  private readonly confirmation = inject(ConfirmationService);
  /**
   * Null when the form stands in a page and not in a dialog; there is then nothing to close.
   */
  private readonly dialog = inject(MatDialogRef, { optional: true });
  private readonly usersApi = inject(UsersApi);
  protected readonly store = inject(AppStore);

  /**
   * The dialog's data are only the default, which a host's own binding replaces. Without either
   * the record is empty, and the form describes a new battle.
   */
  readonly battle = input(inject<BattleRecord | null>(MAT_DIALOG_DATA, { optional: true }) ?? {});
  /** A host that hides the button calls `submit` itself. */
  readonly showSubmit = input(true);

  /**
   * Emitted once, with the filled form. It is the form itself and not a copy, so the host can go
   * on watching it.
   */
  readonly formChange = output<FormGroup>();
  /** Tells that the battle was deleted. */
  readonly formSubmitted = output<true>();

  /**
   * The names of the controls are the names that are sent, since `submit` passes on the whole
   * value. Renaming one changes the request.
   */
  readonly form = inject(FormBuilder).group({
    band_id: [null as number | null],
    band_ids: new FormControl<number[] | null>(null),
    yeargroup: [null as number | null],
    yeargroups: new FormControl<number[] | null>(null),
    start_ts: ['', Validators.required],
    end_ts: ['', Validators.required],
    battle_type: [BattleType.MATHS as number],
    // The service gets these two with the rest; nothing here reads them.
    gender_battle_type: [null as number | null],
    teacher_battle_type: [null as number | null],
    organisation_id: [this.store.org?.id],
  });
  /**
   * The signal follows `valueChanges` at once, so `kind` and `scope` are up to date right after a
   * control is set; `chooseKind` and the two validators rely on that. The raw value also holds
   * disabled controls.
   */
  protected readonly value = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });

  protected readonly mainKinds = [
    { value: BattleType.MATHS, label: 'COMMON.mathsClasses', icon: 'hair' },
    { value: BattleType.PASTORAL, label: 'COMMON.pastoralClasses', icon: 'hair2' },
    { value: BattleType.YEARGROUP, label: 'COMMON.yeargroups', icon: 'group' },
  ];
  protected readonly kind = computed(() => Number(this.value().battle_type));
  protected readonly Scope = UngenderedScope;
  protected readonly scope = computed(() => scopeOf(this.kind()));
  protected readonly isTeacherKind = computed(() => teacherKinds.includes(this.kind()));
  /** The types with a second choice take one class or one year group; the others take several. */
  protected readonly secondChoice = computed(() =>
    genderKinds.includes(this.kind()) ? genderChoice : this.isTeacherKind() ? teacherChoice : null,
  );

  /**
   * The class or year group whose pupils are looked through for some without a gender; -1 is the whole school. Null in
   * battles that need no genders.
   */
  private readonly ungenderedId = computed(() => {
    // For a year group battle with year 4 chosen, the scope is that of year groups and the id is
    // 4. While no class or year is chosen the id is null as well, so nothing is looked up.
    if (!genderKinds.includes(this.kind())) return null;
    if (this.scope() === UngenderedScope.WholeSchool) return -1;
    return this.scope() === UngenderedScope.Yeargroup ? this.value().yeargroup : this.value().band_id;
  });
  protected readonly ungendered = resource({
    // Undefined params keep the resource idle, so no request is sent. The test is for null and not
    // for a falsy id, because 0 is a possible year.
    params: () => (this.ungenderedId() === null ? undefined : { scope: this.scope(), id: this.ungenderedId()! }),
    loader: ({ params }) => this.usersApi.ungendered(this.store.org!.id, params.scope, params.id),
  });

  readonly submit = action(async () => {
    // Fields that nobody has touched hide their errors, so they are marked before the check.
    this.form.markAllAsTouched();
    if (this.form.invalid) return;
    const value = this.form.getRawValue();
    // Has to read the texts in the very format in which `ngOnInit` and the date fields write them.
    const seconds = (text: string | null) => DateFactory.new(text, this.store.dateTimePickerFormat).unix();
    // The two texts are replaced by numbers; all other controls are sent as they are.
    const battle = { ...value, start_ts: seconds(value.start_ts), end_ts: seconds(value.end_ts) };
    // For a new battle the id is missing, Number(undefined) is NaN, and `|| null` turns that into
    // null.
    const saved = await this.battlesApi.editRuza(battle, Number(this.battle().id) || null);
    // Without an id in the answer the dialog stays open and keeps what was entered.
    if (saved?.id) this.dialog?.close(true);
  });

  readonly delete = action(async () => {
    const sure = await this.confirmation.ask({
      title: { key: 'battleEdit.deleteTitle' },
      message: { key: 'battleEdit.deleteQuestion' },
      action: { key: 'COMMON.delete' },
      warnAction: true,
    });
    if (!sure) return;
    // If the request fails, the line after it isn't reached, so the host hears only of battles
    // that were deleted.
    await this.battlesApi.delete(Number(this.battle().id));
    this.formSubmitted.emit(true);
  });

  constructor() {
    // `setValidators` doesn't run the new checks; they first run when `ngOnInit` fills the form.
    // They read signals, which the form doesn't watch, so each change of the type or of the lookup
    // has to trigger them.
    this.form.controls.band_id.setValidators(() => this.classError());
    this.form.controls.yeargroup.setValidators(() => this.yearError());
    effect(() => {
      // Read only so that the effect runs again when the lookup starts, ends or fails. The answer
      // comes after the class was set, and without a new check `hasUngendered` would never appear.
      this.ungendered.status();
      // The value is the same as before, so `valueChanges` stays silent; the validity of the whole
      // form is still updated.
      this.form.controls.band_id.updateValueAndValidity({ emitEvent: false });
    });
  }

  ngOnInit(): void {
    const { start_ts, end_ts, battle_type, band1_id, band_ids, yeargroup1, yeargroups } = this.battle();
    const format = this.store.dateTimePickerFormat;
    // The record holds seconds, and the date factory takes milliseconds.
    const start = DateFactory.new(start_ts ? Number(start_ts) * 1000 : null);
    const kind = Number(battle_type ?? BattleType.MATHS);
    // Must come before the values are filled in: it resets `band_id`, and `band_ids` if the scope
    // changes, which would wipe out what the record holds.
    this.chooseKind(kind);
    // A class id of 0 becomes null, as no class has it, but a year of 0 is kept; hence `||` for
    // the one and `== null` for the other. `battle_type` is already set.
    this.form.patchValue({
      band_id: Number(band1_id) || null,
      band_ids: band_ids?.map(Number) ?? null,
      yeargroup: yeargroup1 == null ? null : Number(yeargroup1),
      yeargroups: yeargroups?.map(Number) ?? null,
      start_ts: MinuteRounding.getNextMinuteInterval(start).format(format),
      end_ts: end_ts ? DateFactory.new(Number(end_ts) * 1000).format(format) : '',
      gender_battle_type: kind,
      teacher_battle_type: kind,
    });
    this.formChange.emit(this.form);
  }

  protected chooseKind(kind: number): void {
    const { controls } = this.form;
    // The list no longer shows classes of the other type, but they would still be sent.
    if (scopeOf(kind) !== this.scope()) controls.band_ids.reset();
    // From here on `scope` gives the scope of the new type, so the comparison above has to come
    // first and the checks below have to come after.
    controls.battle_type.setValue(kind);
    if (genderKinds.includes(kind)) controls.gender_battle_type.setValue(kind);
    if (teacherKinds.includes(kind)) controls.teacher_battle_type.setValue(kind);
    // Clears the class even if the same type is chosen again, and runs `classError` for the new
    // type.
    controls.band_id.reset();
    // The year keeps its value, so nothing else would make `yearError` run for the new type.
    controls.yeargroup.updateValueAndValidity();
  }

  protected chooseTeachers(): void {
    // Keeps a teacher type that is already chosen; from any other type it starts with the whole
    // school.
    this.chooseKind(this.isTeacherKind() ? this.kind() : BattleType.TEACHERWHOLESCHOOL);
  }

  private classError(): Record<string, true> | null {
    if (!this.secondChoice()) return null;
    // Only the two class scopes need a class; the others leave this field out of account.
    if (this.scope() !== UngenderedScope.Maths && this.scope() !== UngenderedScope.Pastoral) return null;
    if (!this.form.controls.band_id.value) return { required: true };
    // While the lookup is running there is no value and so no error. In battles of teachers it
    // stays idle, so there only a missing class counts. If it finds 3 pupils, the class is refused
    // until they have a gender or another one is chosen.
    return this.ungendered.hasValue() && this.ungendered.value().length ? { hasUngendered: true } : null;
  }

  private yearError(): Record<string, true> | null {
    if (!this.secondChoice() || this.scope() !== UngenderedScope.Yeargroup) return null;
    // Compared with null because year 0 is a valid choice.
    return this.form.controls.yeargroup.value === null ? { required: true } : null;
  }
}
