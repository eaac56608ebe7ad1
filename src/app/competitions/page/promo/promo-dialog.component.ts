import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { ToSafeUrlPipe } from '#app/kit/pipes/to-safe-url.pipe';

/** All texts are translated. */
export interface PromoDialogData {
  title?: string;
  heading?: string;
  intro?: string;
  /** The address comes from the deployment's settings and never from a user: it is trusted without a check. */
  videoUrl: string;
  videoTitle?: string;
  /** The width of the video, in px or as a percentage. `height` is the same for its height. */
  width?: string;
  height?: string;
  canDismiss?: boolean;
}

/**
 * Shows a video about a feature. Its button closes it with true if the user doesn't want to see it again; any other way
 * gives no answer. Opened without data, it closes at once.
 */
@Component({
  selector: 'qlv-promo-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, DvCheckboxComponent, ToSafeUrlPipe, TranslatePipe],
  template: `
    @if (content; as content) {
      <qlv-competitions-dialog [title]="content.title" [actions]="true">
        <div class="stack text-center">
          @if (content.heading) {
            <h2>{{ content.heading }}</h2>
          }
          @if (content.intro) {
            <p>{{ content.intro }}</p>
          }
          <iframe
            allow="accelerometer; autoplay; clipboard-write; encrypted-media; gyroscope; picture-in-picture; web-share"
            allowfullscreen
            referrerpolicy="strict-origin-when-cross-origin"
            [title]="content.videoTitle ?? ''"
            [src]="content.videoUrl | toSafeUrl"
            [style.width]="content.width ?? '100%'"
            [style.height]="content.height ?? '250px'"
          ></iframe>
        </div>
        @if (canDismiss) {
          <dv-checkbox actions [label]="'promoDialog.doNotShowAgain2' | translate" [(checked)]="dismissed" />
        }
        <dv-button
          actions
          [text]="(canDismiss ? 'promoDialog.continueBtn' : 'COMMON.close') | translate"
          (onClick)="dialog.close(dismissed())"
        />
      </qlv-competitions-dialog>
    }
  `,
  styles: `
    :host {
      display: block;
      max-block-size: inherit;
    }
    iframe {
      justify-self: center;
      max-inline-size: 100%;
      max-block-size: 56vw;
      border: 0;
      background: var(--surface-soft);
      border-radius: var(--radius-md);
    }
    dv-checkbox {
      margin-inline-end: auto;
    }
  `,
})
export class PromoDialogComponent {
  protected readonly content = inject<PromoDialogData | null>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<PromoDialogComponent, boolean>>(MatDialogRef);

  protected readonly canDismiss = this.content?.canDismiss ?? true;
  protected readonly dismissed = signal(false);

  constructor() {
    if (!this.content) this.dialog.close(false);
  }
}
