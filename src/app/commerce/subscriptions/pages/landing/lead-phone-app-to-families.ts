import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppInfoService } from '#app/core/config/app-info.service';

/** The phone app sells to families only. Call it where you inject. */
export function leadPhoneAppToFamilies(): void {
  if (inject(AppInfoService).appType === 'mobileApp')
    void inject(Router).navigateByUrl('/register/family', { replaceUrl: true });
}
