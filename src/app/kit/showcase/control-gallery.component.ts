/*
 * Holds the example data and the handlers behind a gallery of small controls. Lists of names
 * supply the variants, while signals and a form keep what the controls change. The handlers hand
 * fixed texts to the message and confirmation services, so that the real dialogs can be seen; none
 * of them uses an answer to change the gallery's own state.
 */
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvCloseButtonComponent } from '#app/kit/dv/buttons/dv-close-button.component';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { DvBadgeComponent } from '#app/kit/dv/chips/dv-badge.component';
import { DvChipRowComponent } from '#app/kit/dv/chips/dv-chip-row.component';
import { DvSegmentedButtonComponent } from '#app/kit/dv/chips/dv-segmented-button.component';
import { DvUnderlinedSegmentedButtonComponent } from '#app/kit/dv/chips/dv-underlined-segmented-button.component';
import { DvPaginationComponent } from '#app/kit/dv/dv-pagination.component';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { DvSnackbarComponent } from '#app/kit/dv/notices/dv-snackbar.component';
import { DvHeaderComponent } from '#app/kit/dv/pages/dv-header.component';

/**
 * Every small control in all its states, side by side: for looking at them in a theme, and for the accessibility check.
 */
@Component({
  selector: 'qlv-control-gallery',
  imports: [
    DvAlertComponent,
    DvBadgeComponent,
    DvButtonComponent,
    DvButtonOutlinedComponent,
    DvCheckboxComponent,
    DvChipRowComponent,
    DvCloseButtonComponent,
    DvHeaderComponent,
    DvIconButtonComponent,
    DvIconComponent,
    DvLinkComponent,
    DvPaginationComponent,
    DvSegmentedButtonComponent,
    DvSlideToggleComponent,
    DvSnackbarComponent,
    DvTextInputComponent,
    DvTooltipDirective,
    DvUnderlinedSegmentedButtonComponent,
    LoadingComponent,
    MatButton,
    ReactiveFormsModule,
  ],
  templateUrl: './control-gallery.component.html',
  styleUrl: './control-gallery.component.scss',
})
export class ControlGalleryComponent {
  private readonly message = inject(MessageService);
  private readonly confirmation = inject(ConfirmationService);

  /**
   * The const assertion keeps the literal types. Without it the entries would be plain strings,
   * and strict template checks would refuse them for an input that takes a union of names. The
   * same goes for the two lists below.
   */
  protected readonly variants = ['primary', 'primary-student', 'secondary', 'inverse', 'info'] as const;
  protected readonly notices = ['info', 'success', 'warning', 'error'] as const;
  protected readonly grounds = ['light-bg', 'dark-bg', 'tonal'] as const;
  /**
   * Strings, like the signal beneath: its first value '5' equals an entry here under strict
   * comparison, which the number 5 would not.
   */
  protected readonly tables = ['2', '5', '10'];
  protected readonly table = signal('5');
  protected readonly page = signal(4);
  protected readonly snackbar = signal(false);
  /**
   * The name starts filled and therefore valid. Clearing it makes the required check fail, and
   * with it the whole group becomes invalid. The other two controls have no validator and start as
   * one true and one false, so both states are there from the beginning.
   */
  protected readonly form = new FormGroup({
    name: new FormControl('Maple', Validators.required),
    agree: new FormControl(true),
    sound: new FormControl(false),
  });
  /**
   * The first entry alone has an icon, and the counts run from one digit to five, which shows
   * chips with and without an icon and at different widths. TypeScript infers icon as optional on
   * the other entries, so a template may read it on each of them.
   */
  protected readonly chips = [
    { label: 'Coins', count: 12345, icon: 'coin' },
    { label: 'Games', count: 48 },
    { label: 'Battles', count: 3 },
    { label: 'Questions', count: 2290 },
  ];

  /**
   * The result is dropped, so agreeing and cancelling come to the same here: nothing is removed.
   */
  protected confirm(): void {
    void this.confirmation.ask({
      title: 'Remove Aria?',
      message: 'Her coins and speeds go with her.',
      action: 'Remove',
      warnAction: true,
    });
  }
  protected alert(): void {
    this.message.alert({ title: 'Not saved', message: 'The server did not answer. Your entries are still here.' });
  }
  /**
   * Sets an icon, the button's text and a backdrop itself, unlike the alert above, which gives a
   * title and a message and leaves the rest to the service.
   */
  protected notify(): void {
    this.message.notification({
      title: 'Spring Battle',
      titleIcon: 'info',
      message: 'The next one starts on Monday.',
      closeBtnText: 'Got it',
      hasBackDrop: true,
    });
  }
  protected succeed(): void {
    this.message.success('Saved');
  }
  /**
   * The second argument is the undo. It has nothing to bring back, as nothing was removed, but
   * shows a message of its own, so one can see that it ran.
   */
  protected remove(): void {
    this.message.deleteWithUndo('Aria removed', () => this.message.success('Aria is back'));
  }
}
