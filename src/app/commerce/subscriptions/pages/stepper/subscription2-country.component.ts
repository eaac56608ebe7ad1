/*
 * Lets the user choose a country by typing and, if that country has regions, one of these. The
 * countries are loaded once, when the component is created, and filtered in the browser on each
 * change. The form belongs to the parent: this step writes to its controls and keeps its next
 * button disabled while the form is invalid, so the validators set there decide when the user may
 * go on.
 */
import { Component, inject, input, resource } from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatStepperNext } from '@angular/material/stepper';
import { TranslatePipe } from '@ngx-translate/core';
import { Loaded } from '#app/kit/state/loaded.component';
import { type LocationRecord, Subscription2Api } from './subscription2.api';

/** The step's form. `country` is the typed text until a country is chosen from the list. */
export type CountryForm = FormGroup<{
  /**
   * Choosing an option puts the whole record here, and typing again replaces it by text. It must
   * never be null, since the template takes any object for a record and reads its regions.
   */
  country: FormControl<string | LocationRecord>;
  /**
   * Null until a region is chosen, and again after each choice of a country, so that no region of
   * the previous country remains.
   */
  region: FormControl<{ name: string } | null>;
}>;

/**
 * Ids, in the service's list of places, of the countries that stand first while nothing is typed. Of these, the local
 * service has only 234.
 */
const favIds = [234, 233, 208, 75];

@Component({
  selector: 'qlv-subscription2-country',
  imports: [
    Loaded,
    MatAutocompleteModule,
    MatButton,
    MatDivider,
    MatInputModule,
    MatRadioModule,
    MatStepperNext,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <qlv-loaded>
      <ng-template let-countries [of]="countries">
        @let country = formGroup().controls.country.value;
        <form class="stack" [formGroup]="formGroup()">
          <mat-form-field subscriptSizing="dynamic">
            <input
              matInput
              formControlName="country"
              [placeholder]="'subscriptionFamily.country' | translate"
              [attr.aria-label]="'subscriptionFamily.country' | translate"
              [matAutocomplete]="suggestions"
            />
            <mat-autocomplete
              #suggestions
              [aria-label]="'subscriptionFamily.country' | translate"
              [displayWith]="nameOf"
              (optionSelected)="formGroup().controls.region.reset()"
            >
              @if (!country) {
                @for (location of faveCountries(countries); track location.id) {
                  <mat-option [value]="location">{{ location.name }}</mat-option>
                }
                <mat-divider aria-hidden="true" />
              }
              @for (location of matching(countries, country); track location.id) {
                <mat-option [value]="location">{{ location.name }}</mat-option>
              }
            </mat-autocomplete>
          </mat-form-field>
          @if (typeof country === 'object' && country.regions?.length) {
            <h2 id="sub-region">{{ 'subscriptionFamily.subRegion' | translate }}</h2>
            <mat-radio-group class="cluster" formControlName="region" aria-labelledby="sub-region">
              @for (region of country.regions; track region.name) {
                <mat-radio-button [value]="region">{{ region.name }}</mat-radio-button>
              }
            </mat-radio-group>
          }
          <div>
            <button matButton="filled" matStepperNext [disabled]="formGroup().invalid">
              {{ 'COMMON.next' | translate }}
            </button>
          </div>
        </form>
      </ng-template>
    </qlv-loaded>
  `,
})
export class Subscription2CountryComponent {
  private readonly api = inject(Subscription2Api);

  readonly formGroup = input.required<CountryForm>();

  protected readonly countries = resource({ loader: () => this.api.countries() });

  /**
   * Turns the chosen record into the text of the input field. An empty control gives an empty
   * text.
   */
  protected readonly nameOf = (location: LocationRecord | null): string => location?.name ?? '';

  /**
   * The order comes from the loaded list, reversed, and not from the order of the ids above: a
   * list sorted by rising id gives 234, 233, 208, 75. Ids that the list lacks are skipped.
   * Reversing is harmless to the resource's own array, because the filter has made a new one.
   */
  protected faveCountries(countries: readonly LocationRecord[]): LocationRecord[] {
    return countries.filter(({ id }) => favIds.includes(id)).reverse();
  }

  /**
   * Finds the typed text anywhere in a name or an alias, regardless of case, so "king" finds
   * "United Kingdom". Empty text is contained in every name and thus gives the full list, in which
   * the favourites appear a second time below the divider.
   */
  protected matching(countries: readonly LocationRecord[], typed: string | LocationRecord): LocationRecord[] {
    // Once a record is chosen, there is nothing left to suggest until the user types again.
    if (typeof typed !== 'string') return [];
    return countries.filter(({ name, aliases }) =>
      [name, ...(aliases ?? [])].some((known) => known.toLowerCase().includes(typed.toLowerCase())),
    );
  }
}
