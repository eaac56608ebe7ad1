import { Component, inject, input } from '@angular/core';
import { MatDialogActions, MatDialogContent, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogTextDirective } from '#app/kit/dialogs/frame/dialog-text.directive';
import { DvCloseButtonComponent } from '#app/kit/dv/buttons/dv-close-button.component';
import { DvHeaderComponent } from '#app/kit/dv/pages/dv-header.component';

/**
 * The frame of the battle screens' dialogs, except for the one that adds users to a group. Its opener gives it its
 * width.
 */
@Component({
  selector: 'qlv-competitions-dialog',
  imports: [
    DialogTextDirective,
    DvCloseButtonComponent,
    DvHeaderComponent,
    MatDialogActions,
    MatDialogContent,
    MatDialogTitle,
    MatProgressBar,
    TranslatePipe,
  ],
  template: `
    <span matDialogTitle hidden>{{ title() }}</span>
    <dv-header [title]="title()">
      @if (!hideCloseBtn()) {
        <dv-close-button (click)="dialog.close()" />
      }
    </dv-header>
    <mat-dialog-content qlvDialogText><ng-content /></mat-dialog-content>
    @if (loading()) {
      <mat-progress-bar mode="indeterminate" [attr.aria-label]="'COMMON.loading' | translate" />
    } @else if (actions()) {
      <mat-dialog-actions align="end"><ng-content select="[actions]" /></mat-dialog-actions>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      max-block-size: inherit;
    }
    [hidden] {
      display: none;
    }
    mat-dialog-content.mat-mdc-dialog-content {
      max-block-size: calc(100dvh - 138px);
      padding: var(--space-4);
      overflow-x: hidden;
      color: inherit;
    }
    mat-dialog-actions {
      gap: var(--space-2);
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[class.tabbing]': 'store.tabbing', '(keydown.tab)': 'store.tabbing = true', '[attr.title]': 'null' },
})
export class CompetitionsDialogComponent {
  protected readonly store = inject(AppStore);
  protected readonly dialog = inject(MatDialogRef);

  /** The translated title. */
  readonly title = input<string>();
  readonly hideCloseBtn = input(false);
  /** Shows a progress bar in the place of the buttons. No dialog passes this yet. */
  readonly loading = input(false);
  /** Adds a bar at the bottom, for the content that has the attribute `actions`. */
  readonly actions = input(false);
}
