/*
 * Shows a fixed help text with a picture and a link to a blank certificate in a dialog frame. The
 * texts come from translation keys, and the two addresses come from the environment settings. It
 * has no inputs, makes no requests and keeps no state, so a change to the help means a change to
 * the template or to the translations.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Explains band battles to teachers. No screen shows it yet. */
@Component({
  selector: 'qlv-manage-battles-help',
  imports: [DialogComponent, DvIconComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'COMMON.help' | translate" [actions]="false">
      <div class="stack">
        <img alt="" height="160" [src]="addresses.battleHelpPictureUrl" />
        <p>{{ 'manageBattles.helpWhat' | translate }}</p>
        <p>
          {{ 'manageBattles.helpHow' | translate }}
        </p>
        <p>{{ 'manageBattles.helpRules' | translate }}</p>
        <ul>
          <li>
            {{ 'manageBattles.helpSameType' | translate }}
          </li>
          <li>
            {{ 'manageBattles.helpRest' | translate }}
          </li>
        </ul>
        <p>
          {{ 'manageBattles.helpCertificates' | translate }}
        </p>
        <p>{{ 'manageBattles.helpBlank' | translate }}</p>
        <a class="cluster" target="_blank" rel="noopener" [href]="addresses.blankMvpCertificateUrl">
          <dv-icon fontIcon="picture_as_pdf" />
          {{ 'manageBattles.helpDownload' | translate }}
        </a>
      </div>
    </qlv-dialog>
  `,
  styles: `
    img {
      justify-self: center;
    }
  `,
})
export class ManageBattlesHelpComponent {
  /**
   * A template can reach members of its component but not imported constants, so the settings are
   * handed on through this field.
   */
  protected readonly addresses = environment;
}
