import { Component, inject, signal } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { TimezoneComponent } from './timezone.component';

/** Asks for the zone in which the school's days and hours are counted, and saves it. */
@Component({
  selector: 'qlv-timezone-dialog',
  imports: [DialogFormComponent, ReactiveFormsModule, TimezoneComponent, TranslatePipe],
  template: `
    <qlv-dialog-form
      white
      [formGroup]="form"
      [buttonValidity]="!!chosen() && !save.busy()"
      [loading]="save.busy()"
      (submit)="save()"
    >
      <span title>{{ 'manageOrg.timezone' | translate }}</span>
      <div class="stack">
        <p>{{ 'manageOrg.selectTimezoneDialog' | translate }}</p>
        <qlv-timezone [timezone]="store.org?.tzLocation" (timezoneChanged)="chosen.set($event.value)" />
      </div>
      <span save>{{ 'COMMON.save' | translate }}</span>
    </qlv-dialog-form>
  `,
})
export class TimezoneDialogComponent {
  protected readonly store = inject(AppStore);
  private readonly orgApi = inject(OrgApi);
  private readonly summaryCache = inject(SummaryCache);
  private readonly dialog = inject(MatDialogRef);

  /** It is empty, but the dialog's frame submits only when there is a form. */
  protected readonly form = new FormGroup({});
  protected readonly chosen = signal('');

  protected readonly save = action(async () => {
    const [orgId, zone] = [this.store.org?.id ?? 0, this.chosen()];
    await answerOf(this.orgApi.setSchoolTimezoneLocation(orgId, zone));
    if (this.store.org?.id === orgId) this.store.org = { ...this.store.org, timezone: zone, tzLocation: zone };
    // The cached sign-in still lacks the zone, and would make the next start ask again.
    await this.summaryCache.clear();
    this.dialog.close();
  });
}
