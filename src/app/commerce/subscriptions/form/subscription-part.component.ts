import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { secondPress } from '#app/kit/presses/press-guard';
import { DialogService } from '#app/kit/dialogs/dialog.service';

/** The frame of one step of the form, with title and button. Completed steps stay on the page without their button. */
@Component({
  selector: 'qlv-subscription-part',
  imports: [LoadingComponent, MatButton, MatProgressBar, MatProgressSpinner, TranslatePipe],
  templateUrl: './subscription-part.component.html',
  styleUrl: './subscription-part.component.scss',
  host: { '[attr.title]': 'null', '[class.full-width]': 'fullWidth()', '(window:keydown.enter)': 'onEnter($event)' },
})
export class SubscriptionPartComponent {
  private readonly dialog = inject(DialogService);

  /** How many cards the step has, from 0 to 3. Their contents are marked `card1` to `card3`. */
  readonly cardCount = input(1);
  readonly loading = input(false);
  readonly processing = input(false);
  /** Title, subtitle and label of the button are passed in as translated texts. */
  readonly title = input('');
  readonly subTitle = input('');
  readonly continueText = input('');
  /** An error that is shown instead of the step. */
  readonly error = input<unknown>();
  readonly continueEnabled = input(false);
  readonly continueLoading = input(false);
  readonly hideContinue = input(false);
  readonly continueOnEnter = input(true);
  readonly fullWidth = input(false);

  readonly continue = output();
  readonly retry = output();

  protected readonly errorText = computed(() => errorToText(this.error()));
  protected readonly canContinue = computed(() => this.continueEnabled() && !this.continueLoading());

  /**
   * Lets Enter press the step's button. All steps hear the key, so it counts only if nothing else uses it. Of two quick
   * presses the second is ignored, because it was meant for the step before.
   */
  protected onEnter(event: Event): void {
    const isOffered = !this.hideContinue() && !this.loading() && !this.error() && this.canContinue();
    const isTaken =
      event.defaultPrevented ||
      secondPress() ||
      this.dialog.openDialogs.length > 0 ||
      (event.target instanceof Element && event.target.closest('textarea, button, a'));
    if (!this.continueOnEnter() || !isOffered || isTaken) return;
    event.preventDefault();
    this.continue.emit();
  }
}
