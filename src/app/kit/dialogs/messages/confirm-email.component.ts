/*
 * Lists email addresses and asks whether they are right. The buttons close the dialog with true or
 * false; leaving by Escape or the backdrop, where the opener allows it, gives undefined. The
 * number of addresses picks the wording of both the title and the question.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import type { ConfirmEmailsData } from './message-data';

@Component({
  selector: 'qlv-confirm-email',
  imports: [DialogComponent, MatButton, MatDialogClose, TranslatePipe],
  template: `
    <qlv-dialog [pink]="true" [title]="(several ? 'confirmEmail.titleSeveral' : 'confirmEmail.title') | translate">
      <div class="card">
        <p>
          @if (several) {
            {{ 'confirmEmail.questionSeveral' | translate }}
          } @else {
            {{ data.desc || ('confirmEmail.question' | translate) }}
          }
        </p>
        @for (email of data.emails; track $index) {
          <p class="email">{{ email }}</p>
        }
      </div>
      <ng-container actions>
        <button class="half" matButton type="button" [matDialogClose]="false">
          {{ 'confirmEmail.wrong' | translate }}
        </button>
        <button class="half" matButton="filled" type="button" [matDialogClose]="true">
          {{ 'confirmEmail.correct' | translate }}
        </button>
      </ng-container>
    </qlv-dialog>
  `,
  styles: `
    .card {
      min-inline-size: min(350px, 100%);
      max-inline-size: calc(100vw - 20px);
      padding: var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
      background: var(--surface);
      color: var(--on-surface);
    }
    .email {
      margin-block-start: var(--space-3);
      font-size: var(--text-xl);
      overflow-wrap: anywhere;
    }
    .half {
      flex: 1;
    }
  `,
})
export class ConfirmEmailComponent {
  /**
   * Must stay above `several`, whose initialiser reads it. The template tracks the addresses by
   * index, so the same address may occur twice.
   */
  protected readonly data = inject<ConfirmEmailsData>(MAT_DIALOG_DATA);
  /**
   * Worked out once, when the dialog opens. Two addresses give true, and `desc` is then ignored;
   * one address gives false, and `desc` replaces the standard question. An empty list also counts
   * as false and asks the singular question with no address below it.
   */
  protected readonly several = this.data.emails.length > 1;
}
