/*
 * Offers a form that starts one of two calls of the service for an id, depending on a toggle
 * between trust and school. The fields write to signals. Submitting reads them once, checks the
 * id, waits for the call and then sets the outcome. A failure on the way leaves the outcome null,
 * so the box shows no success.
 */
import { Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatInputModule } from '@angular/material/input';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { CardComponent } from '#app/kit/cards/card.component';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { action } from '#app/kit/state/action';
import { SubmitRowComponent } from '#app/staff/shown/submit-row.component';
import { type CommandOutcome, CommandOutcomeComponent } from './command-outcome.component';

/** Has the service work out the results of the national check for one school or all schools of a trust. */
@Component({
  selector: 'qlv-admin-trusts',
  imports: [
    CardComponent,
    CenterPageComponent,
    CommandOutcomeComponent,
    FormsModule,
    MatButtonToggleModule,
    MatInputModule,
    SubmitRowComponent,
  ],
  template: `
    <qlv-center-page align="left" [pad]="true">
      <qlv-card cardTitle="Generate MTC Results" [margin]="false">
        <form class="stack" (ngSubmit)="generate()">
          <p>Generate trust or school MTC results. Select the type and enter the organization ID to proceed.</p>
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>Organization ID</mat-label>
            <input
              matInput
              name="orgId"
              placeholder="Enter organization ID (e.g. 123)"
              type="number"
              [(ngModel)]="orgId"
            />
            <mat-hint>Enter the organization ID to process</mat-hint>
          </mat-form-field>
          <div class="cluster">
            <strong id="admin-trusts-type">Type:</strong>
            <mat-button-toggle-group
              aria-labelledby="admin-trusts-type"
              hideSingleSelectionIndicator
              name="type"
              [(ngModel)]="selectedType"
            >
              <mat-button-toggle value="trust">Trust</mat-button-toggle>
              <mat-button-toggle value="org">School</mat-button-toggle>
            </mat-button-toggle-group>
          </div>
          <qlv-command-outcome
            failed="Failed to generate trust/organization data"
            [failure]="generate.failure()"
            [outcome]="outcome()"
          />
          <qlv-submit-row [busy]="generate.busy()" [disabled]="!orgId()">Generate</qlv-submit-row>
        </form>
      </qlv-card>
    </qlv-center-page>
  `,
})
export class AdminTrustsComponent {
  private readonly adminApi = inject(AdminApi);

  /**
   * Null while the number field is empty. Null and 0 both keep the button disabled, whereas a
   * negative number gets as far as the check in generate.
   */
  protected readonly orgId = signal<number | null>(null);
  /**
   * The two values are those of the toggles in the template, so change them together.
   */
  protected readonly selectedType = signal<'trust' | 'org'>('trust');

  protected readonly outcome = signal<CommandOutcome | null>(null);
  protected readonly generate = action(
    async () => {
      // Removes the result of the run before, which would otherwise stay on the screen while this
      // one works or fails.
      this.outcome.set(null);
      // Both are read before the call. The message afterwards therefore names the type that was
      // asked for, even if the toggle has been moved in the meantime.
      const [id, isTrust] = [this.orgId() ?? 0, this.selectedType() === 'trust'];
      // The negated comparison also catches NaN, which id <= 0 would let through. An id of -3 ends
      // here without a call.
      if (!(id > 0)) throw new Error('Please enter a valid organization ID');
      await (isTrust ? this.adminApi.generateTrustMtcResults(id) : this.adminApi.generateOrgMtcResults(id));
      // The answer of the call isn't used, so the output is a fixed sentence.
      this.outcome.set({
        success: `${isTrust ? 'Trust' : 'Organisation'} MTC results generated successfully!`,
        output: 'Command executed successfully.',
      });
    },
    { inline: true },
  );
}
