/*
 * Draws one section of the event form: two columns of checkboxes built from a table, and below
 * them three inputs. Every control is bound by name to the form group that the editor passed in
 * carries, so ticks and typed text land directly in that shared form. The component itself holds
 * no values and has no save step.
 */
import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import type { EventEditor } from '#app/events/builder/form/event-editor';
import type { EventFormValue } from '#app/events/builder/form/event-form';

/**
 * The type checks that `control` is a key of `EventFormValue`, but the template looks it up by
 * name when it renders, so the editor's form needs a control for each entry or Angular throws. One
 * more entry here gives one more checkbox, with no change to the template.
 */
const columns: { title: string; boxes: { control: keyof EventFormValue; label: string }[] }[] = [
  {
    title: 'Leaderboards Types',
    boxes: [
      { control: 'leaderboardRegional', label: 'Regional' },
      { control: 'leaderboardSchool', label: 'School' },
      { control: 'leaderboardClass', label: 'Class' },
      { control: 'leaderboardPupil', label: 'Pupil' },
      { control: 'leaderboardCountry', label: 'Country' },
      { control: 'leaderboardUkSubCountry', label: 'UK Sub-Country' },
      { control: 'leaderboardUkSubRegion', label: 'UK Sub-Region' },
    ],
  },
  {
    title: 'Filter Types',
    boxes: [
      { control: 'filterRegion', label: 'Same Region' },
      { control: 'filterNearby', label: 'Nearby Schools' },
      { control: 'filterTypeOfSchool', label: 'Matching Type of School' },
      { control: 'showSchoolResults', label: 'School Results' },
      { control: 'filterLea', label: 'Matching LEA' },
      { control: 'filterCountry', label: 'Same Country' },
      { control: 'filterUkSubCountry', label: 'Same UK Sub-Country' },
      { control: 'filterUkSubRegion', label: 'Same UK Sub-Region' },
    ],
  },
];

/**
 * The outer `formGroup` must stay around all the fields, because `formControlName` finds its
 * control through the nearest parent group. With `type="number"`, Angular writes a number into the
 * class size control, and null when the field is emptied.
 */
@Component({
  selector: 'qlv-restrictions-section',
  imports: [MatCheckbox, MatInputModule, ReactiveFormsModule],
  template: `
    <div class="stack" [formGroup]="editor().form">
      <div class="auto-columns">
        @for (column of columns; track column) {
          <div role="group" [attr.aria-label]="column.title">
            <h3>{{ column.title }}</h3>
            @for (box of column.boxes; track box) {
              <div>
                <mat-checkbox [formControlName]="box.control">{{ box.label }}</mat-checkbox>
              </div>
            }
          </div>
        }
      </div>
      <div class="auto-columns">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Regional Leaderboard Name</mat-label>
          <input matInput formControlName="regionName" autocomplete="off" />
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Enabled Regions (CSV List)</mat-label>
          <input matInput formControlName="regionsEnabled" autocomplete="off" />
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Minimum Class Size</mat-label>
          <input matInput formControlName="minClassSize" type="number" />
        </mat-form-field>
      </div>
      <p class="text-dim">
        Note: changing the minimum class size will not automatically update the parent letter or press release — use
        "Re-build letter from server" in those sections after saving.
      </p>
    </div>
  `,
})
export class RestrictionsSectionComponent {
  /**
   * Required because the template reads `editor().form` without a check for a missing editor.
   */
  readonly editor = input.required<EventEditor>();

  /**
   * Gives the template access to the table. Its objects are never replaced, so tracking by
   * identity keeps the rendered boxes in place.
   */
  protected readonly columns = columns;
}
