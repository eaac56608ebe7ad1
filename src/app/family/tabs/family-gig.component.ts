/*
 * Asks an adult to confirm and then has the baseline service force a gig game for the member. The
 * button runs a single action that covers both the question and the request, so the template can
 * show progress and needs no state of its own.
 */
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { asMarkup } from '#app/core/display/wording';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import {
  AutoscheduleConfirmComponent,
  type AutoscheduleConfirmData,
} from '#app/family/dialogs/autoschedule-confirm.component';
import { BaselineService } from '#app/game/stats/baseline.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';

/** Lets a member play another gig before the month is over. */
@Component({
  selector: 'qlv-family-gig',
  imports: [ButtonSpinnerComponent, DvIconComponent, MatButton, MatTooltip, TranslatePipe],
  template: `
    <div class="with-help">
      <p>{{ 'familyList.allowToPlayAnotherGig' | translate: { name: user().first_name } }}</p>
      <button
        #hint="matTooltip"
        type="button"
        class="icon-button"
        [attr.aria-label]="'COMMON.help' | translate"
        [matTooltip]="'familyList.gigGameModeTooltip' | translate"
        (click)="hint.show()"
      >
        <dv-icon fontIcon="info" />
      </button>
    </div>
    <button matButton="filled" type="button" [showProgress]="enable.busy()" (click)="enable()">
      {{ 'familyList.enableGig' | translate }}
      <qlv-button-spinner progressIndicator />
    </button>
  `,
  styleUrl: './member-tab.scss',
  host: { class: 'page-head' },
})
export class FamilyGigComponent {
  private readonly baseline = inject(BaselineService);
  private readonly dialog = inject(DialogService);
  private readonly translate = inject(TranslateService);

  readonly user = input.required<FamilyMember>();

  /**
   * The member is read once, before the dialog opens. If the input changes while the question is
   * open, the gig still goes to the one whose name was in it.
   */
  protected readonly enable = action(async () => {
    const user = this.user();
    const data: AutoscheduleConfirmData = {
      title: this.translate.instant('familyList.gigTitle'),
      content: asMarkup(this.translate, { key: 'familyList.gigQuestion', params: { name: user.first_name } }),
      action: 'familyList.gigAction',
      width: 340,
    };
    const question = this.dialog.open(AutoscheduleConfirmComponent, { data, panelClass: 'confirm-dialog' });
    // afterClosed emits once, when the dialog closes, so the first value is the answer. Dismissing
    // the dialog gives undefined, and the strict comparison lets nothing but a clear yes through.
    // The member is passed on as a whole record, not as an id.
    if ((await firstValueFrom(question.afterClosed())) === true) await this.baseline.forceGigGame(user);
  });
}
