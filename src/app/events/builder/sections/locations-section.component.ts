/*
 * Chooses the organisations an event is meant for: listed countries or regions, custom places with
 * a range in miles, and typed ids. The type and the ids are controls of the editor's form, but the
 * chosen locations are kept in editor.locations, outside the form. The methods that change them
 * therefore also set the editor's hasUnsavedChanges themselves. The template reads the selection
 * and the total back from the editor, so the component holds no copy of either.
 */
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, computed, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { firstValueFrom } from 'rxjs';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { ViruLocationDialogComponent } from '#app/events/builder/dialogs/viru-location-dialog.component';
import type { EventEditor } from '#app/events/builder/form/event-editor';
import type { ViruCustomLocation, ViruRegionOption } from '#app/events/builder/form/event-locations';

/**
 * A ticked option leaves the list of offers and appears as a chip, so the checkboxes only ever
 * select and the chips only remove. A custom place's count has three cases: a number is shown as
 * it is, 0 included, null as "?" and undefined as "…". The whole section is inert during a save,
 * since chips and checkboxes aren't form controls that would be disabled with the form.
 */
@Component({
  selector: 'qlv-locations-section',
  imports: [
    CdkTextareaAutosize,
    DvIconButtonComponent,
    MatButton,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    ReactiveFormsModule,
  ],
  template: `
    @let locations = editor().locations;
    <div class="stack" [formGroup]="editor().form" [inert]="editor().saving()">
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>Select Competition Type</mat-label>
        <mat-select formControlName="competitionType">
          <mat-option value="uk">UK - Countries</mat-option>
          <mat-option value="uk-regional">Regions</mat-option>
          <mat-option value="country">Country</mat-option>
          <mat-option value="customLocation">Custom Locations</mat-option>
        </mat-select>
      </mat-form-field>
      @if (type() === 'customLocation') {
        <div><button matButton="outlined" type="button" (click)="addCustomLocation()">Add Custom Location</button></div>
      }
      @if (offered().length) {
        <div class="options">
          @for (option of offered(); track option.entry) {
            <mat-checkbox (change)="selectRegion(option, true)">
              <strong>{{ option.region }}</strong>
              <br />
              <span class="text-dim">≈ {{ option.count }} organisations</span>
            </mat-checkbox>
          }
        </div>
      }
      <!-- The type "ids" can't be chosen above, but some stored events have it. -->
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ type() === 'ids' ? 'Organisation IDs' : 'Additional Organisation IDs' }}</mat-label>
        <textarea
          matInput
          formControlName="orgIds"
          placeholder="e.g. 28, 56, 102"
          cdkTextareaAutosize
          cdkAutosizeMinRows="2"
        ></textarea>
        @if (type() !== 'ids') {
          <mat-hint>Any orgs in this id list will be included in addition to those from above</mat-hint>
        }
      </mat-form-field>
      <p role="status">
        Total number of organisations selected: <strong>≈ {{ editor().orgCount() }}</strong>
        @if (locations.isIncomplete()) {
          and those around places whose organisations could not be counted
        }
      </p>
      <h3>Selected Locations</h3>
      <div class="cluster">
        @for (option of locations.selected(); track option.entry) {
          <div class="chip">
            <span class="badge">{{ badges[option.type] }}</span>
            <span
              >{{ option.region }} <span class="text-dim">(≈ {{ option.count }} orgs)</span></span
            >
            <dv-icon-button
              fontIcon="close"
              size="sm"
              [ariaLabel]="'Remove ' + option.region"
              (onClick)="selectRegion(option, false)"
            />
          </div>
        }
        @for (place of locations.customLocations(); track $index) {
          <div class="chip">
            <span class="badge">Custom</span>
            <span
              >{{ place.locationName }}
              <span class="text-dim"
                >(≈ {{ place.count === null ? '?' : (place.count ?? '…') }} orgs) {{ place.rangeInMiles }} miles</span
              ></span
            >
            <dv-icon-button
              fontIcon="close"
              size="sm"
              [ariaLabel]="'Remove ' + place.locationName"
              (onClick)="removeCustomLocation(place)"
            />
          </div>
        }
        @if (!locations.getSelectedSubType().length) {
          <p class="text-dim">No locations selected</p>
        } @else if (!locations.lists()) {
          <p class="text-dim">Stored countries and regions can't be shown now; a save keeps them.</p>
        }
      </div>
    </div>
  `,
  styles: `
    .options {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(max(10rem, 22%), 1fr));
      gap: var(--space-3);
    }
    .chip {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      padding-inline: var(--space-2) var(--space-1);
      border: 1px solid var(--line);
      border-radius: var(--radius-lg);
      background: var(--surface-soft);
    }
    .badge {
      padding-inline: var(--space-2);
      border-radius: var(--radius-full);
      background: var(--primary);
      color: var(--on-primary);
      font-size: var(--text-sm);
    }
  `,
})
export class LocationsSectionComponent {
  private readonly dialog = inject(DialogService);

  readonly editor = input.required<EventEditor>();

  /**
   * Keyed by the type of a listed option. Custom places aren't looked up here; the template gives
   * them a fixed badge.
   */
  protected readonly badges = { uk: 'UK', 'uk-regional': 'Region', country: 'Country' };
  protected readonly type = computed(() => this.editor().value().competitionType);
  /**
   * Offers the options of the chosen type that aren't selected yet. The chips aren't filtered like
   * this: with "country" chosen, a selected "uk" option still has its chip, but once removed it is
   * offered again only under "uk". A type that no option has gives an empty list, and the template
   * then leaves out the grid.
   */
  protected readonly offered = computed(() =>
    this.editor()
      .locations.unselected()
      .filter(({ type }) => type === this.type()),
  );

  /**
   * The checkboxes call this with true, the chips' close buttons with false.
   */
  protected selectRegion(option: ViruRegionOption, selected: boolean): void {
    this.editor().locations.selectRegion(option, selected);
    // The form doesn't hold the locations, so it can't become dirty through this change. The flag
    // is what tells the editor that there is something to save.
    this.editor().hasUnsavedChanges.set(true);
  }

  protected async addCustomLocation(): Promise<void> {
    const dialog = this.dialog.open<unknown, void, ViruCustomLocation>(ViruLocationDialogComponent, {
      width: '500px',
      autoFocus: 'input',
    });
    // A cancelled dialog gives undefined. The default covers a stream that completes without any
    // value, for which firstValueFrom would otherwise reject.
    const location = await firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
    // Without a place neither the selection nor the flag is touched, so opening and cancelling the
    // dialog doesn't count as an edit.
    if (!location) return;
    this.editor().locations.addCustomLocation(location);
    // Set only after the place has been added, since the wait for the dialog may end without a
    // change.
    this.editor().hasUnsavedChanges.set(true);
  }

  /**
   * Gets the very object the template took from customLocations(), not its name or its position in
   * the list.
   */
  protected removeCustomLocation(location: ViruCustomLocation): void {
    this.editor().locations.removeCustomLocation(location);
    // A removal has to be saved like an addition, and the form doesn't notice it either.
    this.editor().hasUnsavedChanges.set(true);
  }
}
