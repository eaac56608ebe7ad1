import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AdminFeatureCalculatorComponent } from './admin-feature-calculator.component';

/** The calculator at an address of its own; among the staff's tools, their page has the title. */
@Component({
  selector: 'qlv-feature-calculator-page',
  imports: [AdminFeatureCalculatorComponent, TranslatePipe],
  template: `
    <h1 class="sr-only">{{ 'ADMIN.FEATURE_CALCULATOR.title' | translate }}</h1>
    <qlv-admin-feature-calculator />
  `,
})
export class FeatureCalculatorPage {}
