/*
 * Loads the list of countries and the visitor's location together, and puts the visitor's country
 * into the search box as a proposal. The text in the box is the source of the choice: a country is
 * selected when the text equals its name. Continuing checks that the country allows the wanted
 * product, then emits it or shows a warning. A country named from outside takes the same path
 * without a click once the list is there.
 */
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { MessageService } from '#app/kit/dialogs/message.service';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { asLocation } from '#app/commerce/subscriptions/model/form-rules';
import { countryUnknown, noTrialsIn, notSoldTo } from './refusals';

/** After this many milliseconds without knowing where the visitor is, the step proposes no country. */
const locationPatienceMs = 4000;

/** Asks for the school's country. It proposes the one in which the visitor is. */
@Component({
  selector: 'qlv-subscription-country',
  imports: [FormsModule, MatAutocompleteModule, MatInputModule, SubscriptionPartComponent, TranslatePipe],
  template: `
    @if (productType() === 'purchase') {
      <h2>{{ 'subscriptionRenew.purchaseSchoolSubscription' | translate }}</h2>
    }
    <qlv-subscription-part
      [title]="'subscriptionRenew.country' | translate"
      [loading]="loaded.isLoading()"
      [error]="loaded.error()"
      [continueEnabled]="!!selectedCountry()"
      (continue)="continue()"
      (retry)="loaded.reload()"
    >
      <mat-form-field card1 subscriptSizing="dynamic">
        <mat-label>{{ 'subscriptionRenew.chooseCountry' | translate }}</mat-label>
        <input
          matInput
          [attr.aria-label]="'subscriptionRenew.country' | translate"
          [placeholder]="'subscriptionRenew.chooseCountry' | translate"
          [matAutocomplete]="list"
          [ngModel]="selectedCountrySearchStr()"
          (ngModelChange)="type($event)"
        />
        <mat-autocomplete #list [autoActiveFirstOption]="!!filter()">
          @for (name of filteredCountries(); track name) {
            <mat-option [value]="name">{{ 'country.' + name | translate }}</mat-option>
          }
        </mat-autocomplete>
      </mat-form-field>
    </qlv-subscription-part>
  `,
  styles: `
    h2 {
      margin-block-end: var(--space-5);
      text-align: center;
      text-decoration: underline;
      text-underline-offset: 0.3em;
    }
    mat-form-field {
      inline-size: 100%;
    }
  `,
})
export class SubscriptionCountryComponent {
  private readonly api = inject(SubscriptionApi);
  private readonly message = inject(MessageService);

  readonly productType = input('');
  /** Name of a country that is chosen without asking. */
  readonly preCountry = input<string | null>(null);
  readonly completed = output<PurchaseCountry>();

  protected readonly loaded = resource({
    loader: async () => {
      // Resolves to undefined and never rejects, so a slow location costs the proposal but not the
      // list.
      const unknown = new Promise<undefined>((resolve) => setTimeout(resolve, locationPatienceMs));
      // Both requests start at once. The list is waited for however long it takes; only the
      // location races against the timer.
      const [countryList, clientLocation] = await Promise.all([
        this.api.countryList2(),
        Promise.race([this.api.clientLocation(), unknown]),
      ]);
      // Without a location the code compared is undefined, which no entry with a code matches, so
      // `own` stays undefined and the box starts empty.
      return { countryList, own: countryList.find((entry) => entry.country_code === clientLocation?.country_code) };
    },
  });
  /**
   * Reading the value of a failed resource throws, hence the check. Until the list is there, no
   * name is found and no option offered.
   */
  private readonly countryList = computed(() => (this.loaded.hasValue() ? this.loaded.value().countryList : []));
  private readonly presetCountry = computed(() => this.named(this.preCountry() ?? ''));

  /**
   * Takes the first that exists: the preset country as the list spells it, the preset name as it
   * came, the visitor's country. Typing overwrites it until a signal read here changes; then the
   * computed name stands again.
   */
  protected readonly selectedCountrySearchStr = linkedSignal(
    () =>
      this.presetCountry()?.name ??
      this.preCountry() ??
      (this.loaded.hasValue() ? (this.loaded.value().own?.name ?? '') : ''),
  );
  /**
   * What is typed into the box, in lower case. It is empty at first, so that all countries are offered beside the
   * proposed one.
   */
  protected readonly filter = signal('');
  /**
   * Matches anywhere in the name: `land` keeps both Finland and Ireland. An empty filter keeps all
   * names.
   */
  protected readonly filteredCountries = computed(() =>
    this.countryList()
      .map(({ name }) => name)
      .filter((name) => name.toLowerCase().includes(this.filter())),
  );
  /**
   * Derived from the text and not stored, so that editing a chosen name unselects it: `France` is
   * found, `Franc` isn't.
   */
  protected readonly selectedCountry = computed(() => this.named(this.selectedCountrySearchStr()));

  constructor() {
    effect(() => {
      // Without `untracked` the effect would also depend on what `continue()` reads, such as the
      // search text, and would go on again while the visitor types. A preset name that isn't in
      // the list stays in the box and triggers nothing.
      if (this.presetCountry()) untracked(() => this.continue());
    });
  }

  protected type(text: string): void {
    this.selectedCountrySearchStr.set(text);
    // Phone keyboards put a blank behind each word.
    this.filter.set(text.trim().toLowerCase());
  }

  /**
   * Called by the button and by the effect above. A product type other than `purchase` and `trial`
   * passes without a check of the country's permissions.
   */
  protected continue(): void {
    const country = this.selectedCountry();
    if (!country) this.message.warn(countryUnknown);
    else if (this.productType() === 'purchase' && !country.purchaseAllowed) this.message.warn(notSoldTo(country.name));
    else if (this.productType() === 'trial' && !country.trialAllowed) this.message.warn(noTrialsIn(country.name));
    else this.completed.emit(asLocation(country));
  }

  private named(text: string): PurchaseCountry | undefined {
    return this.countryList().find(({ name }) => name.toLowerCase() === text.trim().toLowerCase());
  }
}
