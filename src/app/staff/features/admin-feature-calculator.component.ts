/*
 * Puts a form for the override list above four tabs, each with a calculation of its own. The
 * component provides `FeatureCalculatorService` itself, so the form and the tabs share one
 * instance, and with it one override list, that lasts as long as the component. Typing changes
 * only the local text; submitting the form reads the ids from it and replaces the shared list. The
 * tabs look at that list when they calculate.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { CardComponent } from '#app/kit/cards/card.component';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { BatchTestComponent } from './batch-test.component';
import { FeatureCalculatorService } from './feature-calculator.service';
import { FindPercentageComponent } from './find-percentage.component';
import { RangeAnalysisComponent } from './range-analysis.component';
import { parseOrgIds } from './rollout-rule';
import { SingleCheckComponent } from './single-check.component';

/**
 * Works out which organisations get a feature that is rolled out step by step. It neither asks the service nor stores
 * anything.
 */
@Component({
  selector: 'qlv-admin-feature-calculator',
  imports: [
    BatchTestComponent,
    CardComponent,
    CenterPageComponent,
    FindPercentageComponent,
    FormsModule,
    MatButton,
    MatInputModule,
    MatTabsModule,
    RangeAnalysisComponent,
    SingleCheckComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-center-page align="left" [pad]="true">
      <qlv-card [margin]="false" [cardTitle]="'ADMIN.FEATURE_CALCULATOR.title' | translate">
        <div class="stack">
          <p class="text-dim">{{ 'ADMIN.FEATURE_CALCULATOR.subtitle' | translate }}</p>
          <form
            class="stack"
            [attr.aria-label]="'ADMIN.FEATURE_CALCULATOR.accessibility.overrideConfig' | translate"
            (ngSubmit)="updateOverrideIds()"
          >
            <mat-form-field subscriptSizing="dynamic">
              <mat-label>{{ 'ADMIN.FEATURE_CALCULATOR.overrideConfig.title' | translate }}</mat-label>
              <input
                matInput
                name="overrideIds"
                autocomplete="off"
                [placeholder]="'ADMIN.FEATURE_CALCULATOR.overrideConfig.placeholder' | translate"
                [(ngModel)]="overrideIdsString"
              />
              <mat-hint>{{ 'ADMIN.FEATURE_CALCULATOR.overrideConfig.hint' | translate }}</mat-hint>
            </mat-form-field>
            <div class="cluster">
              <button matButton="outlined" type="submit">
                {{ 'ADMIN.FEATURE_CALCULATOR.overrideConfig.updateButton' | translate }}
              </button>
              <span role="status">{{
                'ADMIN.FEATURE_CALCULATOR.overrideConfig.status' | translate: overrideStatus()
              }}</span>
            </div>
          </form>
          <mat-tab-group animationDuration="0" mat-stretch-tabs="false">
            <mat-tab [label]="'ADMIN.FEATURE_CALCULATOR.tabs.singleCheck' | translate"><qlv-single-check /></mat-tab>
            <mat-tab [label]="'ADMIN.FEATURE_CALCULATOR.tabs.batchTest' | translate"><qlv-batch-test /></mat-tab>
            <mat-tab [label]="'ADMIN.FEATURE_CALCULATOR.tabs.rangeAnalysis' | translate"
              ><qlv-range-analysis
            /></mat-tab>
            <mat-tab [label]="'ADMIN.FEATURE_CALCULATOR.tabs.findPercentage' | translate"
              ><qlv-find-percentage
            /></mat-tab>
          </mat-tab-group>
        </div>
      </qlv-card>
    </qlv-center-page>
  `,
  providers: [FeatureCalculatorService],
})
export class AdminFeatureCalculatorComponent {
  /**
   * Has to stand above the fields below, whose initial values read from it.
   */
  private readonly calculator = inject(FeatureCalculatorService);

  /**
   * Filled once from the list at the start and then changed by typing alone. After an update the
   * text stays as the user wrote it and isn't rebuilt from the ids.
   */
  protected readonly overrideIdsString = signal(this.calculator.overrideIds().join(', '));
  /**
   * Describes the list in use, not the text being typed, so the two can differ until the form is
   * submitted. The ids 28 and 12345 give a count of 2 and the text "28, 12345", which the
   * translation takes as parameters.
   */
  protected readonly overrideStatus = computed(() => {
    const ids = this.calculator.overrideIds();
    return { count: ids.length, ids: ids.join(', ') };
  });

  /** Uses another override list from now on. Results on the screen don't change. */
  protected updateOverrideIds(): void {
    // The imported function, not the service's method of the same name: that one would report an
    // empty list as an error, while here a list without ids is accepted and means that nobody is
    // overridden.
    const ids = parseOrgIds(this.overrideIdsString(), ',');
    // Replaces the list as a whole, so ids missing from the text lose their override.
    this.calculator.overrideIds.set(ids);
    this.calculator.tell('ADMIN.FEATURE_CALCULATOR.overrideConfig.updateSuccess', { count: ids.length });
  }
}
