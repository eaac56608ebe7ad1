/*
 * Collects a name, a pair of coordinates typed as one text, and a radius, then closes the dialog
 * with them as a single location. The same parser serves the validator during typing and the
 * submit step, so the point returned is the one that was checked. Error texts are found by control
 * name and error key, which ties the message table to the form's controls and validators.
 * Cancelling closes without a value.
 */
import { Component, inject } from '@angular/core';
import {
  type AbstractControl,
  NonNullableFormBuilder,
  ReactiveFormsModule,
  type ValidationErrors,
  Validators,
} from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import type { ViruCustomLocation } from '#app/events/builder/form/event-locations';

/**
 * "51.5074,-0.1278" gives [51.5074, -0.1278]. Empty text or a missing second part ends as NaN and
 * so as null. The parsing is lenient: parseFloat ignores what follows a number, and parts after
 * the second are dropped, so "1x,2,3" gives [1, 2]. Refusing such text is up to the pattern in the
 * form.
 */
function parseCoordinates(text: string): [latitude: number, longitude: number] | null {
  const [latitude, longitude = NaN] = text.split(',').map(Number.parseFloat);
  return Number.isNaN(latitude) || Number.isNaN(longitude) ? null : [latitude, longitude];
}

/**
 * Reports one fault at a time, in the order format, latitude, longitude: "95,200" yields only the
 * latitude error. The limits themselves are allowed, so "90,180" passes.
 */
function coordinateValidator({ value }: AbstractControl<string>): ValidationErrors | null {
  const point = parseCoordinates(value);
  if (!point) return { invalidFormat: true };
  if (Math.abs(point[0]) > 90) return { invalidLatitude: true };
  return Math.abs(point[1]) > 180 ? { invalidLongitude: true } : null;
}

/**
 * The inner keys must be spelled as the validators report them; Angular's minLength, for one,
 * reports "minlength". Their order is the order in which the messages are shown.
 */
const messages = {
  locationName: {
    required: 'Location name is required',
    pattern: 'Please remove any commas from the location name',
    minlength: 'Location name must be at least 3 characters',
  },
  coordinates: {
    pattern: 'Please enter valid coordinates (e.g. 51.5074,-0.1278)',
    invalidFormat: 'Invalid coordinate format',
    invalidLatitude: 'Latitude must be between -90 and 90 degrees',
    invalidLongitude: 'Longitude must be between -180 and 180 degrees',
    required: 'Coordinates are required',
  },
  rangeInMiles: {
    required: 'Search radius is required',
    min: 'Radius must be greater than 0 miles',
    max: 'Radius cannot exceed 1500 miles',
  },
};

/** Asks for a place and a distance around it. Closes with that location, or with nothing. */
@Component({
  selector: 'qlv-viru-location-dialog',
  imports: [DialogComponent, MatButton, MatInputModule, ReactiveFormsModule],
  template: `
    <qlv-dialog title="Location Configuration" matIcon="location_on" [actions]="false">
      <form class="stack" [formGroup]="locationForm" (ngSubmit)="submit()">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Location Name</mat-label>
          <input matInput formControlName="locationName" placeholder="e.g. Fenwater Schools" autocomplete="off" />
          <mat-hint>Enter a name without commas (e.g. Fenwater Schools)</mat-hint>
          <mat-error>{{ errorsOf('locationName') }}</mat-error>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Latitude/Longitude</mat-label>
          <input matInput formControlName="coordinates" placeholder="e.g. 51.5074,-0.1278" autocomplete="off" />
          <mat-hint>Format: latitude,longitude (e.g. 51.5074,-0.1278 for London)</mat-hint>
          <mat-error>{{ errorsOf('coordinates') }}</mat-error>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Search Radius (miles)</mat-label>
          <input matInput formControlName="rangeInMiles" type="number" step="any" placeholder="e.g. 10" />
          <mat-hint>Distance to search for schools (max 1500 miles)</mat-hint>
          <mat-error>{{ errorsOf('rangeInMiles') }}</mat-error>
        </mat-form-field>
        <div class="cluster">
          <button matButton type="button" (click)="dialog.close()">Cancel</button>
          <button matButton="filled" type="submit" [disabled]="locationForm.invalid">Add Custom Location</button>
        </div>
      </form>
    </qlv-dialog>
  `,
  styles: `
    mat-error {
      white-space: pre-line;
    }
    .cluster {
      justify-content: end;
    }
  `,
})
export class ViruLocationDialogComponent {
  protected readonly dialog = inject<MatDialogRef<unknown, ViruCustomLocation>>(MatDialogRef);

  /**
   * The coordinate pattern wants a digit before any decimal point and allows spaces only after the
   * comma. An emptied number field holds null despite its type; "required" is what catches that,
   * as the min and max validators let null pass.
   */
  protected readonly locationForm = inject(NonNullableFormBuilder).group({
    locationName: ['', [Validators.required, Validators.minLength(3), Validators.pattern(/^[^,]+$/)]],
    coordinates: ['', [Validators.required, Validators.pattern(/^-?\d+\.?\d*,\s*-?\d+\.?\d*$/), coordinateValidator]],
    rangeInMiles: [10, [Validators.required, Validators.min(0.1), Validators.max(1500)]],
  });

  protected errorsOf(name: keyof typeof messages): string {
    // Gives one line for each rule that fails. Empty coordinates give two, for the format and for
    // being required, because the pattern validator accepts empty text. The "pre-line" style is
    // needed to show the line breaks.
    return Object.entries(messages[name])
      .flatMap(([error, message]) => (this.locationForm.hasError(error, name) ? [message] : []))
      .join('\n');
  }

  protected submit(): void {
    const { locationName, coordinates, rangeInMiles } = this.locationForm.getRawValue();
    const point = parseCoordinates(coordinates);
    // A valid form already implies a point, since the validator uses the same parser; testing it
    // as well lets the compiler rule out null.
    if (this.locationForm.invalid || !point) return;
    this.dialog.close({ locationName, latitude: point[0], longitude: point[1], rangeInMiles });
  }
}
