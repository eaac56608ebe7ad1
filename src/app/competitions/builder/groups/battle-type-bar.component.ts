/*
 * Draws a row of buttons for the broad kinds of battle and, where pupils meet teachers or boys
 * meet girls, a select that narrows the choice to where the pupils come from. The `type` input
 * decides which button is highlighted, which select appears and what it shows. Buttons and select
 * both report through `chosen`, and nothing here stores the choice, so the host has to pass the
 * new type back in.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { DvSegmentedButtonComponent } from '#app/kit/dv/chips/dv-segmented-button.component';
import { battleKinds } from './battle-sides';

/**
 * Keyed by the rivalry in `battleKinds`; null means that no select is drawn. Each list has to hold
 * every type of its rivalry, because the select shows the current type by finding the option with
 * that value.
 */
const selects = {
  groups: null,
  gender: {
    label: 'battleEdit.boysVsGirlsIn',
    options: [
      { type: BattleType.GENDERMATHS, label: 'COMMON.mathsClasses' },
      { type: BattleType.GENDERPASTORAL, label: 'COMMON.pastoralClasses' },
      { type: BattleType.GENDERYEARGROUP, label: 'COMMON.yearGroup' },
      { type: BattleType.GENDERWHOLESCHOOL, label: 'COMMON.wholeSchool' },
    ],
  },
  teachers: {
    label: 'battleEdit.teacherVsStudents',
    options: [
      { type: BattleType.TEACHERMATHS, label: 'COMMON.mathsBand' },
      { type: BattleType.TEACHERPASTORAL, label: 'COMMON.pastoralBand' },
      { type: BattleType.TEACHERYEARGROUP, label: 'COMMON.yearGroup' },
      { type: BattleType.TEACHERWHOLESCHOOL, label: 'competitionBuilder.wholeSchool' },
    ],
  },
};

/** Chooses the type of a battle. Boys against girls is offered only to a battle that is of that kind already. */
@Component({
  selector: 'qlv-battle-type-bar',
  imports: [DvSegmentedButtonComponent, MatFormField, MatLabel, MatOption, MatSelect, TranslatePipe],
  template: `
    <div class="segments">
      @for (button of buttons(); track button.label) {
        @let isChosen = button.type === type();
        <dv-segmented-button
          [label]="button.label | translate"
          [variant]="isChosen ? 'selected' : 'unselected'"
          [ariaPressed]="isChosen"
          [disabled]="started()"
          [overrideDisabledStyle]="isChosen"
          [fullWidth]="true"
          (clicked)="chosen.emit(button.type)"
        />
      }
    </div>
    @if (select(); as select) {
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ select.label | translate }}</mat-label>
        <mat-select [value]="type()" [disabled]="completed()" (selectionChange)="chosen.emit($event.value)">
          @for (option of select.options; track option.type) {
            <mat-option [value]="option.type">{{ option.label | translate }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
    }
  `,
  styles: `
    .segments {
      flex: 2 1 400px;
      gap: 1px;
    }
    .segments dv-segmented-button.full {
      flex: auto;
      inline-size: auto;
    }
    mat-form-field {
      flex: 1 1 240px;
    }
  `,
  host: { class: 'cluster' },
})
export class BattleTypeBarComponent {
  readonly type = input.required<BattleType>();
  /**
   * Disables the buttons. Which pupils meet the teachers, or where boys meet girls, can still change until the battle
   * ends.
   */
  readonly started = input(false);
  /**
   * Disables the select only. A battle that has started but not ended thus has fixed buttons and a
   * select that still works.
   */
  readonly completed = input(false);
  /** Tells the chosen type, even if the battle has it already. */
  readonly chosen = output<BattleType>();

  private readonly rivalry = computed(() => battleKinds[this.type()].rivalry);
  protected readonly select = computed(() => selects[this.rivalry()]);
  /**
   * The gender and teachers buttons carry the current type when it is of their rivalry, so they
   * stay highlighted whichever option is selected. With TEACHERPASTORAL, the teachers button emits
   * TEACHERPASTORAL again and keeps the selection; with MATHS it carries TEACHERMATHS as the
   * starting point. The template tracks buttons by label, so labels must differ, and a button
   * survives a change of its type.
   */
  protected readonly buttons = computed((): { type: BattleType; label: string }[] => [
    { type: BattleType.MATHS, label: 'COMMON.maths' },
    { type: BattleType.PASTORAL, label: 'COMMON.pastoral' },
    { type: BattleType.YEARGROUP, label: 'COMMON.year' },
    ...(this.rivalry() === 'gender' ? [{ type: this.type(), label: 'COMMON.Gender' }] : []),
    { type: this.rivalry() === 'teachers' ? this.type() : BattleType.TEACHERMATHS, label: 'battleEdit.teachers' },
    { type: BattleType.CUSTOM, label: 'competitionBuilder.custom' },
  ]);
}
