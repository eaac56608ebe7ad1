import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppInfoService } from '#app/core/config/app-info.service';
import { isRegistered } from '#app/core/state/is-registered';
import type { PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';

/** Where a family or a tutor signs up, if that page is there. Call it where you inject. */
export const signUpPage = (type: PurchaseOrgType): string | null =>
  isRegistered(inject(Router), `/public/register/${type}`) ? `/register/${type}` : null;

/** The phone app sells to families only. Call it where you inject. */
export function leadPhoneAppToFamilies(): void {
  const page = signUpPage('family');
  if (page && inject(AppInfoService).appType === 'mobileApp')
    void inject(Router).navigateByUrl(page, { replaceUrl: true });
}
