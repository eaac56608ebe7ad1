/*
 * Draws one labelled switch for each entry of a fixed table and hands every change on to the
 * accessibility service. The states are two-way models, so a host can bind them and hears of each
 * change. The table holds the models themselves, not their values, so the template gets the
 * present state by calling `row.value()`. A change sets the model first, then calls the service
 * method named in the row, and for the huge font also emits an event.
 */
import { Component, inject, input, model, type ModelSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';

/**
 * Ties the model that holds a switch's state to the name of the service method that applies it.
 */
interface Row {
  /** Key of the switch's label; all texts here are keys. */
  label: string;
  /**
   * A row without it gets no help button.
   */
  help?: string;
  value: ModelSignal<boolean>;
  toggle: 'hugeFontToggle' | 'lexieFontToggle' | 'declutterToggle' | 'colourBlindToggle';
}

/**
 * Sets how the screens look to a learner or, without a `userId`, to the signed-in user. Each switch is saved at once.
 */
@Component({
  selector: 'qlv-user-accessibility-settings',
  imports: [DvIconComponent, DvSlideToggleComponent, HelpDialogDirective, TranslatePipe],
  template: `
    @for (row of rows; track row.label) {
      <div class="with-help">
        <span>{{ row.label | translate }}</span>
        @if (row.help) {
          <button
            type="button"
            class="icon-button"
            qlvHelpDialog
            [dialogTitle]="row.label"
            [htmlText]="row.help"
            [attr.aria-label]="('COMMON.help' | translate) + ': ' + (row.label | translate)"
          >
            <dv-icon fontIcon="info" />
          </button>
        }
        <dv-slide-toggle
          [checked]="row.value()"
          [ariaLabel]="row.label | translate"
          (change)="change(row, $event.checked)"
        />
      </div>
    }
  `,
  styleUrl: './member-tab.scss',
  styles: `
    :host {
      display: grid;
      grid-auto-rows: minmax(var(--touch), auto);
      inline-size: min(max(360px, 15em), 100%);
      margin-inline: auto;
    }
    dv-slide-toggle {
      margin-inline-start: auto;
    }
  `,
})
export class UserAccessibilitySettingsComponent {
  private readonly a11y = inject(A11yService);

  /**
   * Read anew at each change, so the service gets the user who is bound at that moment.
   */
  readonly userId = input<number>();
  /** No host passes this yet. */
  readonly saveSettings = input(true);
  /**
   * These start as false and nothing here reads the stored settings, so a switch shows the true
   * state only if the host binds it.
   */
  readonly hugeFont = model(false);
  readonly lexieFont = model(false);
  readonly declutter = model(false);
  readonly colourBlind = model(false);

  /** Tells whether the huge font is on now. No host listens yet. */
  readonly xlToggled = output<boolean>();

  /**
   * Must stand below the models, because fields are initialised in order and the rows take them
   * over. Labels must differ, as the template tracks the rows by them.
   */
  protected readonly rows: readonly Row[] = [
    { label: 'userPage.generalSettings.hugeFont', value: this.hugeFont, toggle: 'hugeFontToggle' },
    {
      label: 'userPage.generalSettings.lexieFont',
      help: 'userPage.generalSettings.lexieFontHelp',
      value: this.lexieFont,
      toggle: 'lexieFontToggle',
    },
    {
      label: 'userPage.generalSettings.declutter',
      help: 'userPage.generalSettings.declutterHelp',
      value: this.declutter,
      toggle: 'declutterToggle',
    },
    { label: 'userPage.generalSettings.colourBlindTheme', value: this.colourBlind, toggle: 'colourBlindToggle' },
  ];

  protected change({ value, toggle }: Row, on: boolean): void {
    value.set(on);
    this.a11y[toggle](on, this.saveSettings(), this.userId());
    // Compares the models, not their values, so this holds for the row of the huge font only,
    // whether it goes on or off.
    if (value === this.hugeFont) this.xlToggled.emit(on);
  }
}
