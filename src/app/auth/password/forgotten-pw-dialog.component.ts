/*
 * Shows the form for a forgotten password inside a dialog frame. When the form is done, the
 * component tells its listeners and closes the dialog around it.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { ForgottenPwComponent } from './forgotten-pw.component';

@Component({
  selector: 'qlv-forgotten-pw-dialog',
  imports: [DialogFormComponent, ForgottenPwComponent, TranslatePipe],
  template: `
    <qlv-dialog-form [noActions]="true" [removeClose]="removeClose()">
      <ng-container title>{{ 'LOGIN.forgottenPwDialog.title' | translate }}</ng-container>
      <qlv-forgotten-pw [email]="email()" [isCogwick]="cogwick()" (finish)="onFinish()" />
    </qlv-dialog-form>
  `,
})
export class ForgottenPwDialogComponent {
  /**
   * Optional, so that the component can also stand outside a dialog, where `onFinish` only emits.
   */
  private readonly dialog = inject(MatDialogRef, { optional: true });

  // Nobody who opens the dialog uses these three yet.
  readonly removeClose = input(false);
  readonly email = input<string>();
  readonly finish = output<boolean>();

  /**
   * A signal behind a plain setter, so that a value assigned to the instance after its creation
   * still reaches the template.
   */
  protected readonly cogwick = signal(false);
  /** Set by the opener. */
  set isCogwick(isCogwick: boolean) {
    this.cogwick.set(isCogwick);
  }

  protected onFinish(): void {
    // Emits before closing, because an output can't emit once its component is destroyed.
    this.finish.emit(true);
    this.dialog?.close();
  }
}
