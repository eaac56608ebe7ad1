import { Component, DestroyRef, ElementRef, inject, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { action } from '#app/kit/state/action';
import type { OrgSearchResult } from '#app/auth/org-search/org-api2';
import { OrgAutocompleteComponent } from '#app/auth/org-search/org-autocomplete.component';
import { plainText } from '#app/auth/org-search/plain-text';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { asExistingSchool } from '#app/commerce/subscriptions/model/form-rules';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';
import { ParentsCardComponent } from './parents-card.component';

const scrollDelayMs = 100;
/**
 * How long a school may take to be found once the visitor wants to go on. One that was chosen from the list is there; an
 * empty form would found it a second time.
 */
const patienceMs = { listed: 10_000, typed: 2000 };

/** Asks whether the visitor works at a school, and finds the school among those of the service or in the directory. */
@Component({
  selector: 'qlv-subscription-school-search',
  imports: [MatButton, OrgAutocompleteComponent, ParentsCardComponent, SubscriptionPartComponent, TranslatePipe],
  templateUrl: './subscription-school-search.component.html',
  styles: `
    :host {
      display: block;
      scroll-margin-block-start: 100px;
    }
    .auto-columns {
      --column-width: 10rem;
      gap: var(--space-3);
    }
  `,
})
export class SubscriptionSchoolSearchComponent {
  protected readonly router = inject(Router);
  private readonly api = inject(SubscriptionApi);
  private readonly orgApi = inject(OrgApi);
  private readonly life = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly location = input.required<PurchaseCountry>();
  readonly schoolChosen = output<SubscriptionSchool>();

  protected readonly visitor = signal<'unknown' | 'parent' | 'staff' | 'child'>('unknown');
  /** The text searched for last. It stays when the box is emptied. */
  protected readonly searchString = signal('');

  /** What stands in the box now. A school that was chosen before may still be looked up. */
  private latest?: OrgSearchResult;

  protected readonly choose = action(async (result: OrgSearchResult) => {
    const isWanted = () => !this.life.destroyed && result === this.latest;
    const school = await this.lookUp(result).catch((failure) => {
      // Whoever has gone on with another name, or with this one alone, hears nothing of it.
      if (isWanted()) throw failure;
    });
    if (isWanted()) this.schoolChosen.emit(school ?? { name: this.searchString() });
  });

  protected confirmStaff(): void {
    this.visitor.set('staff');
    setTimeout(() => this.host.scrollIntoView({ behavior: 'smooth', block: 'start' }), scrollDelayMs);
  }

  protected searchChanged(result: OrgSearchResult): void {
    this.latest = result;
    if (result.name) this.searchString.set(plainText(result.name));
  }

  /** Goes on with the mere name, unless the chosen school is found meanwhile: its form is then filled in already. */
  protected async goOn(): Promise<void> {
    if (this.choose.busy()) {
      const wanted = this.latest;
      const patience = wanted?.id || wanted?.urn ? patienceMs.listed : patienceMs.typed;
      await new Promise((resolve) => setTimeout(resolve, patience));
      if (wanted !== this.latest || this.choose.failure()) return;
    }
    if (!this.life.destroyed) this.schoolChosen.emit({ name: this.searchString() });
  }

  private async lookUp({ id, urn, did, name, postcode }: OrgSearchResult): Promise<SubscriptionSchool | null> {
    const org = await this.api.orgDetailsCheckExisting({
      id: id ? Number(id) : undefined,
      urn: urn ?? undefined,
      postcode: postcode ?? undefined,
      name,
    });
    if (org?.id) return asExistingSchool(org, await this.api.existingOrgDetails(org.id));
    return urn ? answerOf(this.orgApi.orgCountryDetail(urn, did)) : null;
  }
}
