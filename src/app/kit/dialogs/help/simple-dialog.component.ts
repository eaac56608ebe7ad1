/*
 * Shows a translated explanation in the common dialog frame, without an actions bar. The opener
 * passes everything in as dialog data, which the template reads directly. If a route is given, the
 * whole text acts as a link for pointer and Enter key, and `follow` navigates before it closes the
 * dialog. Without `html` the body stays empty.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { type Params, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';

export interface SimpleDialogData {
  /** Key of the explanation, which may hold markup, and its parameters. */
  html?: string;
  data?: Record<string, unknown>;
  /**
   * A translation key as well; if it is missing, the title is an empty string.
   */
  dialogTitle?: string;
  /** Where a click on the explanation leads. */
  textRouteLink?: string;
  /**
   * Read only when `textRouteLink` is set. A query belongs here, because a question mark inside
   * the route would be encoded as part of the path.
   */
  textQueryParams?: Params;
}

@Component({
  selector: 'qlv-simple-dialog',
  imports: [DialogComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog
      [title]="data.dialogTitle ? (data.dialogTitle | translate) : ''"
      [hideHoveringExit]="true"
      [actions]="false"
    >
      @if (data.html) {
        @if (data.textRouteLink) {
          <div
            class="text link"
            role="link"
            tabindex="0"
            [innerHTML]="data.html | translateHtml: data.data"
            (click)="follow()"
            (keydown.enter)="follow()"
          ></div>
        } @else {
          <div class="text" [innerHTML]="data.html | translateHtml: data.data"></div>
        }
      }
    </qlv-dialog>
  `,
  styles: `
    .text {
      display: flex;
      flex-direction: column;
      min-block-size: 30px;
      max-inline-size: 400px;
    }
    .text ::ng-deep :is(th, td) {
      padding-block: var(--space-1);
      text-align: var(--line-start);
    }
    .link {
      cursor: pointer;
    }
  `,
})
export class SimpleDialogComponent {
  private readonly dialog = inject<MatDialogRef<SimpleDialogComponent>>(MatDialogRef);
  private readonly router = inject(Router);
  protected readonly data = inject<SimpleDialogData>(MAT_DIALOG_DATA);

  protected async follow(): Promise<void> {
    // Waits for the navigation to end. A refused navigation resolves to false and the dialog still
    // closes; one that rejects leaves it open.
    await this.router.navigate([this.data.textRouteLink], { queryParams: this.data.textQueryParams });
    this.dialog.close();
  }
}
