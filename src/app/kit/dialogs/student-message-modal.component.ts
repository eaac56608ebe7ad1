/*
 * Shows a message as a picture in a dialog, with a button below it when the message has both a
 * label and an address. The picture's address is put together from the configured content host and
 * the path in the message. A click on the button closes the dialog and then opens the address, in
 * a new tab or through the router.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { environment } from '#env';
import { DialogComponent } from './frame/dialog.component';
import type { StudentMessage } from './message.api';

/**
 * Below 600px the mobile picture replaces the other one. The `wide` class, which hides a picture
 * there, is set only when a mobile picture exists; otherwise a narrow screen would show none.
 */
@Component({
  selector: 'qlv-student-message-modal',
  imports: [DialogComponent, MatButton],
  template: `
    <qlv-dialog
      [title]="message.title"
      [actions]="false"
      [padding]="false"
      [contentPadding]="false"
      [noScroll]="true"
      [maxContent]="true"
    >
      <div class="pictures">
        @if (message.mobileImageUrl) {
          <img class="narrow" [src]="content + message.mobileImageUrl" [alt]="message.title" />
        }
        <img [class.wide]="message.mobileImageUrl" [src]="content + message.imageUrl" [alt]="message.title" />
      </div>
      @if (message.actionButtonText && message.actionButtonUrl) {
        <div class="bar">
          <button matButton="filled" type="button" (click)="follow(message.actionButtonUrl)">
            {{ message.actionButtonText }}
          </button>
        </div>
      }
    </qlv-dialog>
  `,
  styles: `
    .pictures {
      display: flex;
      justify-content: center;
    }
    img {
      display: block;
      max-block-size: calc(100vh - 230px);
    }
    .narrow {
      display: none;
    }
    .bar {
      display: flex;
      justify-content: flex-end;
      padding: var(--space-3) var(--space-4);
      background: var(--surface-soft);
    }
    @media (width < 600px) {
      .narrow {
        display: block;
      }
      .wide {
        display: none;
      }
      .bar button {
        flex: 1;
      }
    }
  `,
})
export class StudentMessageModalComponent {
  private readonly dialog = inject<MatDialogRef<StudentMessageModalComponent>>(MatDialogRef);
  private readonly router = inject(Router);
  protected readonly message = inject<StudentMessage>(MAT_DIALOG_DATA);
  /**
   * Joined to the picture paths as it stands, so the slash between them must come from one of the
   * two.
   */
  protected readonly content = environment.strapiAPI;

  protected follow(address: string): void {
    // No caller reads this result yet.
    this.dialog.close('action');
    // An address that begins with "http" opens in a new tab, which gets neither a link back to
    // this window nor a referrer. Any other, such as "/courses", is a route of the app and
    // replaces the current screen.
    if (address.startsWith('http')) window.open(address, '_blank', 'noopener,noreferrer');
    else void this.router.navigateByUrl(address);
  }
}
