/*
 * Passes what the buyer enters to the shared purchase service and reads it back from there, so the
 * step keeps no state of its own. Choosing a country starts the pricing, and a validated e-mail
 * address ends the step. The e-mail field is there but disabled until a country is chosen, and is
 * left out for a country where buying isn't allowed.
 */
import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EmailGateComponent } from '#app/commerce/seats/account/email-gate.component';
import type { SeatPurchaseCountry } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { StepCardComponent } from '#app/commerce/seats/step-card.component';
import { CountrySearchInputComponent } from './country-search-input.component';

/**
 * The first step of a new buyer: asks for the country, which decides the price, and for the account's e-mail address.
 */
@Component({
  selector: 'qlv-step-country',
  imports: [CountrySearchInputComponent, EmailGateComponent, StepCardComponent, TranslatePipe],
  template: `
    <qlv-step-card
      icon="settings"
      [cardTitle]="'seatPurchase.steps.setup.title' | translate"
      [subtitle]="'seatPurchase.steps.setup.subtitle' | translate"
    >
      <qlv-country-search-input
        [countries]="countries()"
        [selectedCountry]="selectedCountry()"
        (countrySelected)="choose($event)"
        (countryCleared)="clear()"
      />
      @if (selectedCountry()?.purchaseAllowed !== false) {
        <qlv-email-gate
          [initialEmail]="formData().email ?? ''"
          [disabled]="!selectedCountry()"
          (emailValidated)="proceed($event)"
        />
      }
    </qlv-step-card>
  `,
})
export class StepCountryComponent {
  private readonly purchase = inject(SeatPurchaseService);

  readonly complete = output<void>();

  protected readonly countries = this.purchase.countries;
  protected readonly selectedCountry = this.purchase.selectedCountry;
  protected readonly formData = this.purchase.formData;

  protected choose(country: SeatPurchaseCountry): void {
    // Stored before the pricing starts, because `calculatePricing` isn't given the country.
    this.purchase.updateFormData({ country });
    // A failure needs nothing here: the price box and the next step show it.
    this.purchase.calculatePricing().catch(() => undefined);
  }

  protected clear(): void {
    // Only the country is handed over here, not the e-mail address.
    this.purchase.updateFormData({ country: undefined });
  }

  protected proceed(email: string): void {
    // Must come before `complete`: an output calls its listeners at once, and they may rely on the
    // address being stored.
    this.purchase.updateFormData({ email });
    this.complete.emit();
  }
}
