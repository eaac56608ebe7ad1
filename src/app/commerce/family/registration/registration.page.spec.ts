/*
 * Renders RegistrationPage with three made-up countries and drives its combobox as a user would,
 * by typing, pressing an option and clicking. No translations are provided, so an option shows its
 * bare key, such as country.Niger, and the filter works on that text too. The expectations on the
 * list poll, because it is redrawn asynchronously.
 */
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { SessionHost } from '#app/core/session/session-host';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { press, textsOf, typeInto, until } from '#testing/signed-in-screen';
import { RegistrationPage } from './registration.page';

it('narrows the countries down by what is typed, also by a whole name, until one is chosen', async () => {
  const entry = (id: number) => ({ id, countryCode: 'XX', currency: 'GBP', vat: 0 });
  const countries = async () => ({ Niger: entry(1), Nigeria: entry(4), 'United Kingdom': entry(7) });
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [
      provideTranslateService(),
      {
        provide: ActivatedRoute,
        useValue: { snapshot: { data: { type: 'family' }, queryParamMap: convertToParamMap({}) } },
      },
      { provide: FamilySubscriptionApi, useValue: { countries } },
      { provide: IconService, useValue: {} },
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      { provide: SessionHost, useValue: {} },
    ],
  });
  TestBed.createComponent(RegistrationPage);
  const box = 'input[role=combobox]';
  const offered = (...names: string[]) =>
    until(() => expect(textsOf('mat-option')).toEqual(names.map((name) => `country.${name}`)));

  // The field appears only after the countries have loaded. Before that querySelector could give
  // null, which the exclamation mark doesn't check at run time.
  await until(() => expect(textsOf(box)).toHaveLength(1));
  document.querySelector<HTMLElement>(box)!.focus();
  // A name typed in full still leaves two options, since country.nigeria contains country.niger
  // once case is ignored.
  typeInto(box, 'country.niger');
  await offered('Niger', 'Nigeria');
  typeInto(box, 'Niger');
  await offered('Niger', 'Nigeria');
  await press('mat-option', 'Nigeria');
  document.querySelector<HTMLElement>(box)!.click();
  // With the filter text empty again the whole list is back, as any label contains the empty
  // string. United Kingdom comes first although the stub names it last.
  await offered('United Kingdom', 'Niger', 'Nigeria');
});
