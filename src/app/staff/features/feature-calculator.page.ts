import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AdminFeatureCalculatorComponent } from './admin-feature-calculator.component';

/**
 * Shows the calculator at an address of its own, with a title. Among the staff's tools, the page around them has one
 * already.
 */
@Component({
  selector: 'qlv-feature-calculator-page',
  imports: [AdminFeatureCalculatorComponent, TranslatePipe],
  template: `
    <h1 class="sr-only">{{ 'ADMIN.FEATURE_CALCULATOR.title' | translate }}</h1>
    <qlv-admin-feature-calculator />
  `,
})
export class FeatureCalculatorPage {}
