import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AdminSchoolHolidaysComponent } from './admin-school-holidays.component';

/** The page on which the service's staff see what new schools start with. */
@Component({
  selector: 'qlv-admin-org-settings',
  imports: [AdminSchoolHolidaysComponent, TranslatePipe],
  template: `
    <div class="work-page">
      <h1>{{ 'defaultTerms.pageTitle' | translate }}</h1>
      <qlv-admin-school-holidays />
    </div>
  `,
})
export class AdminOrgSettingsComponent {}
