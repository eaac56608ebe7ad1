/*
 * Shows the outcome of a finished batch, which the opener passes in as dialog data. Nothing is
 * loaded or changed here: the template reads the counts and flags as they came, and adds one line
 * for each pupil who failed. The `success` flag picks the icon and the green summary, while the
 * `failed` count alone decides about the red boxes. Both parts can therefore stand together, for
 * instance with `success` true, 3 fixed and 2 failed.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { CertAutoFixResult } from '#app/core/net/endpoints/staff/certificate-records';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Says how many pupils were repaired, and why the others weren't. */
@Component({
  selector: 'qlv-auto-fix-results-dialog',
  imports: [DialogComponent, DvIconComponent, MatButton, MatDialogClose, MatDialogTitle, TranslatePipe],
  template: `
    <qlv-dialog [diagToolbar]="false" [hideHoveringExit]="true">
      <div class="stack">
        <div class="head">
          @if (results.success) {
            <dv-icon class="success" fontIcon="check_circle" [size]="48" />
          } @else {
            <dv-icon class="warning" fontIcon="warning" [size]="48" />
          }
          <h2 matDialogTitle>{{ 'ADMIN.recalcOrg.resultsTitle' | translate }}</h2>
        </div>
        <div class="auto-columns">
          <div class="box good count">
            <dv-icon fontIcon="check" />
            <strong>{{ results.fixed }}</strong>
            {{ 'ADMIN.recalcOrg.usersFixed' | translate: { count: results.fixed } }}
          </div>
          @if (results.failed) {
            <div class="box bad count">
              <dv-icon fontIcon="error" />
              <strong>{{ results.failed }}</strong>
              {{ 'ADMIN.recalcOrg.usersFailed' | translate: { count: results.failed } }}
            </div>
          }
        </div>
        @if (results.success) {
          <div class="box good">
            <p>{{ 'ADMIN.recalcOrg.completed' | translate }}</p>
            <br />
            <p>✅ {{ 'ADMIN.recalcOrg.fixedLine' | translate: { count: results.fixed } }}</p>
            <p>❌ {{ 'ADMIN.recalcOrg.failedLine' | translate: { count: results.failed } }}</p>
          </div>
        }
        @if (results.failed) {
          <div class="box bad">
            <strong>{{ 'ADMIN.recalcOrg.failedUsers' | translate }}</strong>
            <ul class="failed" tabindex="0">
              @for (detail of failures; track detail.userId) {
                <li>
                  {{ 'ADMIN.recalcOrg.userIdLabel' | translate }} {{ detail.userId }} <em>{{ detail.error }}</em>
                </li>
              }
            </ul>
          </div>
        }
      </div>
      <button matButton="filled" type="button" actions matDialogClose>{{ 'ADMIN.recalcOrg.close' | translate }}</button>
    </qlv-dialog>
  `,
  styleUrl: './auto-fix-dialog.scss',
})
export class AutoFixResultsDialogComponent {
  /**
   * The opener must wrap the result in an object under the key `results`. Handing over the bare
   * result would leave this undefined, and the next field would throw.
   */
  protected readonly results = inject<{ results: CertAutoFixResult }>(MAT_DIALOG_DATA).results;
  /**
   * Filtered once when the dialog is created. The list shows only if `failed` isn't 0, so that
   * count decides whether these entries are seen. They are tracked by pupil id, which should
   * therefore occur once.
   */
  protected readonly failures = this.results.details.filter(({ success }) => !success);
}
