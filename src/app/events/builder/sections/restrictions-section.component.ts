import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import type { EventEditor } from '#app/events/builder/form/event-editor';
import type { EventFormValue } from '#app/events/builder/form/event-form';

const columns: { title: string; boxes: [control: keyof EventFormValue, label: string][] }[] = [
  {
    title: 'Leaderboards Types',
    boxes: [
      ['leaderboardRegional', 'Regional'],
      ['leaderboardSchool', 'School'],
      ['leaderboardClass', 'Class'],
      ['leaderboardPupil', 'Pupil'],
      ['leaderboardCountry', 'Country'],
      ['leaderboardUkSubCountry', 'UK Sub-Country'],
      ['leaderboardUkSubRegion', 'UK Sub-Region'],
    ],
  },
  {
    title: 'Filter Types',
    boxes: [
      ['filterRegion', 'Same Region'],
      ['filterNearby', 'Nearby Schools'],
      ['filterTypeOfSchool', 'Matching Type of School'],
      ['showSchoolResults', 'School Results'],
      ['filterLea', 'Matching LEA'],
      ['filterCountry', 'Same Country'],
      ['filterUkSubCountry', 'Same UK Sub-Country'],
      ['filterUkSubRegion', 'Same UK Sub-Region'],
    ],
  },
];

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
                <mat-checkbox [formControlName]="box[0]">{{ box[1] }}</mat-checkbox>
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
  readonly editor = input.required<EventEditor>();

  protected readonly columns = columns;
}
