/*
 * Collects name, type, address and VAT number of a new school, or shows a known organisation and
 * asks at most for its VAT number. The `school` input fills the form once; from then on the form
 * holds the answers. Each edit emits them as not completed. Continuing has doubtful answers
 * confirmed, fetches the tax rules for the address, and emits the answers with a `completed` mark
 * that depends on those rules.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  type OnInit,
  output,
  resource,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { OrgType } from '#app/core/state/codes';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import {
  AddressFieldsComponent,
  addressGroup,
  filled,
  limited,
  textControl,
} from '#app/commerce/subscriptions/form/address-fields.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { asLocation } from '#app/commerce/subscriptions/model/form-rules';
import { addressOf, orgIdOf, type SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionSchoolExistsDialogComponent } from './subscription-school-exists-dialog.component';
import { tidyVatNumber, vatNumberValidator } from './vat-number';

const longest = { address1: 200, address2: 200, town: 200, region: 200, postcode: 20, phone_number: 20 };

const typesOfSchool = [
  { value: OrgType.SECONDARY, key: 'secondary' },
  { value: OrgType.PRIMARY, key: 'primary' },
  { value: OrgType.ALLTHROUGH, key: 'allThrough' },
  { value: OrgType.LEA, key: 'group' },
  { value: OrgType.POST16, key: 'post16' },
  { value: OrgType.SEN, key: 'specialNeeds' },
  { value: OrgType.OTHER, key: 'other' },
];

/**
 * Asks for name, type and address of a new school. For an organisation that the service knows, it shows these and only
 * asks for a missing VAT number.
 */
@Component({
  selector: 'qlv-subscription-school-details',
  imports: [
    AddressFieldsComponent,
    MatInputModule,
    MatSelectModule,
    NgTemplateOutlet,
    ReactiveFormsModule,
    SubscriptionPartComponent,
    TranslatePipe,
  ],
  templateUrl: './subscription-school-details.component.html',
  styles: `
    ul {
      margin: 0;
      padding-inline-start: var(--space-5);
    }
    ul:empty {
      display: none;
    }
  `,
})
export class SubscriptionSchoolDetailsComponent implements OnInit {
  private readonly api = inject(SubscriptionApi);
  private readonly dialog = inject(DialogService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly life = inject(DestroyRef);

  /** Fills the fields when the step opens; later changes of this input are ignored. */
  readonly school = input.required<SubscriptionSchool>();
  readonly location = input.required<PurchaseCountry>();
  readonly productType = input('');
  /** The step's answers after every change, whether they are complete or not. */
  readonly completed = output<{ school: SubscriptionSchool; location: PurchaseCountry }>();

  protected readonly typesOfSchool = typesOfSchool;
  protected readonly form = new FormGroup({
    name: textControl(filled, Validators.maxLength(200)),
    address: limited(addressGroup(), longest),
    vat_number: textControl(),
    typeOfSchool: new FormControl<number | null>(null, Validators.required),
  });
  protected readonly vat = this.form.controls.vat_number;
  /**
   * Decided once in `ngOnInit`; a number typed afterwards doesn't change it.
   */
  protected asksForVat = true;

  protected readonly isExisting = computed(() => !!orgIdOf(this.school()));
  /** Taxes and ways to pay at the address of an organisation that the service knows. */
  protected readonly ownLocation = resource({
    // Undefined params keep a resource idle, so nothing is requested here for a new school;
    // `continue` does it later with the typed address.
    params: () => this.isExisting() || undefined,
    loader: () => this.checkLocation(this.school()),
  });
  /**
   * Falls back on the chosen country while the organisation's own location is loading, and also if
   * that fails.
   */
  protected readonly requiresVatNo = computed(() =>
    this.requiresVatNoIn(this.ownLocation.hasValue() ? this.ownLocation.value() : this.location()),
  );
  /**
   * Empty parts are dropped. The VAT number is among the lines only if the step doesn't ask for
   * it. `asksForVat` is no signal, so this must first be read after `ngOnInit` has set it.
   */
  protected readonly addressLines = computed(() => {
    const { address1, address2, region, town, postcode, phone_number, vat_number } = this.school();
    const vat = !this.asksForVat && vat_number;
    return [address1, address2, region, town, this.location().name, postcode, phone_number, vat].filter(Boolean);
  });

  protected readonly continue = action(async () => {
    // Angular makes a new `value` object with each edit, so comparing the references after the
    // waits shows whether something was changed meanwhile.
    const typed = this.form.value;
    const school = this.record();
    // Only a new school is questioned, and the search for an existing one starts after the name is
    // confirmed. A no to either ends the action with nothing emitted.
    if (!this.isExisting() && !((await this.confirmName(school)) && (await this.confirmNew(school)))) return;
    const location = this.ownLocation.hasValue() ? this.ownLocation.value() : await this.checkLocation(school);
    // The visitor may have left the step or edited it during the requests. `school` would then be
    // out of date, and the edit has been emitted as unfinished already.
    if (this.life.destroyed || typed !== this.form.value) return;
    // A region can require a VAT number even if its country doesn't.
    const completed = !!school.vat_number || !this.requiresVatNoIn(location);
    this.completed.emit({ school: { ...school, completed }, location });
  });

  constructor() {
    this.vat.valueChanges.pipe(takeUntilDestroyed()).subscribe((typed) => {
      // With `GB`, a typed `12` becomes `GB12`, while a single character stays as it is. Setting
      // the value without an event keeps this subscription from answering its own change.
      const tidy = tidyVatNumber(typed, this.location().country_code);
      if (tidy !== typed) this.vat.setValue(tidy, { emitEvent: false });
    });
    // A control reports its change before its group does, so the VAT number is already tidied when
    // it is emitted here.
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.emitUnfinished());
    effect(() => {
      const format = vatNumberValidator(this.location().country_code);
      // The format check accepts an empty field, so a missing number is only noticed through
      // `required`.
      this.vat.setValidators(this.requiresVatNo() ? [Validators.required, format] : format);
      // New validators don't judge the present value until it is checked again. `school` is read
      // untracked, so that a new one doesn't run the effect again.
      untracked(() => {
        this.vat.updateValueAndValidity({ emitEvent: false });
        // A step that opens as completed loses that mark if its answers don't meet the rules of
        // the present country. The check above is silent, so this must be emitted explicitly.
        if (this.school().completed && !this.isValid()) this.emitUnfinished();
      });
    });

    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The address inputs exist only once the view is rendered. A completed step leaves the focus
    // where it is.
    afterNextRender(() => {
      if (!this.school().completed)
        host.querySelector<HTMLElement>('qlv-address-fields input')?.focus({ preventScroll: true });
    });
  }

  ngOnInit(): void {
    const school = this.school();
    // Compared as text, so that a type held as `"5"` matches the number 5. A type that isn't
    // listed leaves the field empty, which fails `required`.
    const typeOfSchool = typesOfSchool.find(({ value }) => String(value) === String(school.typeOfSchool))?.value;
    // A number typed in this step stays editable when the step is opened again; one that the
    // organisation had before is only shown.
    this.asksForVat = !this.isExisting() || !school.vat_number || !!school.vatTyped;
    // Filled without events, or merely opening the step would emit its answers as unfinished.
    this.form.patchValue(
      { name: school.name ?? '', address: addressOf(school), vat_number: school.vat_number ?? '', typeOfSchool },
      { emitEvent: false },
    );
  }

  /**
   * For a known organisation only the VAT number counts, since its stored name and address may not
   * meet the rules for a new school.
   */
  protected isValid(): boolean {
    return this.isExisting() ? !this.asksForVat || this.vat.valid : this.form.valid;
  }

  /** Keys of the texts that say what is missing or wrong. */
  protected problems(): string[] {
    const { name, address, typeOfSchool } = this.form.controls;
    const { address1, town, postcode } = address.controls;
    return Object.entries({
      'subscriptionRenew.errors.schoolNameIsMissing': name.hasError('required'),
      'subscriptionRenew.errors.schoolNameIsTooLong': name.hasError('maxlength'),
      'subscriptionRenew.errors.addressLine1IsMissing': address1.hasError('required'),
      'subscriptionRenew.errors.townIsMissing': town.hasError('required'),
      'subscriptionRenew.errors.postcodeIsMissing': postcode.hasError('required'),
      'subscriptionRenew.errors.typeOfSchoolIsMissing': typeOfSchool.hasError('required'),
      'subscriptionRenew.errors.vatNumberIsMissing': this.vat.hasError('required'),
      'subscriptionRenew.errors.vatNumberHasTheWrongFormat': this.vat.hasError('format'),
    }).flatMap(([key, applies]) => (applies ? [key] : []));
  }

  /**
   * A trial requires no number. Otherwise `requiresVatNo` decides if it is set, even to false;
   * `requiresVatNumberB2B` counts only when the first is null or undefined.
   */
  private requiresVatNoIn({ requiresVatNo, requiresVatNumberB2B }: PurchaseCountry): boolean {
    return this.productType() !== 'trial' && !!(requiresVatNo ?? requiresVatNumberB2B);
  }

  private emitUnfinished(): void {
    this.completed.emit({ school: { ...this.record(), completed: false }, location: this.location() });
  }

  /**
   * A known organisation keeps all that came in and gets only the VAT number from the form. A new
   * school is built from the form, with the `urn` carried over and the region repeated as
   * `subCountry`.
   */
  private record(): SubscriptionSchool {
    const { address, typeOfSchool, name, vat_number } = this.form.getRawValue();
    if (this.isExisting()) return { ...this.school(), vat_number, vatTyped: this.asksForVat };
    return {
      name,
      vat_number,
      urn: this.school().urn,
      typeOfSchool: typeOfSchool ?? undefined,
      ...address,
      country: this.location().name,
      subCountry: address.region,
    };
  }

  private async checkLocation({ country, town, region }: SubscriptionSchool): Promise<PurchaseCountry> {
    const location = this.location();
    // The details for the town and region override the general data of the country; what they
    // don't contain remains as it was.
    return asLocation({ ...location, ...(await this.api.countryDetail(country ?? location.name, town, region)) });
  }

  /**
   * Asks to confirm a name with a digit if it doesn't come from the directory of schools: often it is a postcode, typed
   * to search.
   */
  private async confirmName({ urn, name = '' }: SubscriptionSchool): Promise<boolean> {
    // `Oak Hill 2` without a `urn` is asked about, `Oak Hill` isn't.
    if (urn || !/\d/.test(name)) return true;
    return this.confirmation.ask({
      title: { key: 'subscriptionRenew.confirmName.title' },
      message: { key: 'subscriptionRenew.confirmName.text', params: { name } },
      action: { key: 'subscriptionRenew.confirmName.correct' },
    });
  }

  private async confirmNew(school: SubscriptionSchool): Promise<boolean> {
    const data = await this.api.orgDetailsCheckExisting(school);
    // If the step is gone, no dialog opens; `continue` then stops by its own check.
    if (!data?.id || this.life.destroyed) return true;
    const dialog = this.dialog.open(SubscriptionSchoolExistsDialogComponent, { data });
    // Dismissing the dialog yields no true, so it counts as a no.
    return (await firstValueFrom(dialog.afterClosed())) === true;
  }
}
