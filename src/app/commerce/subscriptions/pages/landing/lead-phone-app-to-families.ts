import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppInfoService } from '#app/core/config/app-info.service';

/**
 * Leads users of the phone app to the family's sign-up, because the app sells to nobody else. Call it in an injection
 * context.
 */
export function leadPhoneAppToFamilies(): void {
  if (inject(AppInfoService).appType === 'mobileApp')
    void inject(Router).navigateByUrl('/register/family', { replaceUrl: true });
}
