import { Component } from '@angular/core';
import { environment } from '#env';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Explains band battles to teachers. No screen shows it yet. */
@Component({
  selector: 'qlv-manage-battles-help',
  imports: [DialogComponent, DvIconComponent],
  template: `
    <qlv-dialog title="Help" [actions]="false">
      <div class="stack">
        <img alt="" height="160" [src]="addresses.battleHelpPictureUrl" />
        <p>A Vivovo vo vuz Udore is a fun way to get two groups of players competing against each other!</p>
        <p>
          You choose which two Bands you want to compete and then set when you want the Battle to commence and when you
          want it to finish. During those times, Band members can play in any game type and, at the end, the Band with
          the most correct answers is the winner.
        </p>
        <p>The following restrictions apply:</p>
        <ul>
          <li>
            Only Bands of the same type can compete against each other, e.g. two Maths Bands or two Pastoral Bands.
          </li>
          <li>
            When the Bands finish a Battle, they need to be rested for 1 hour before being able to take part in another
            Battle.
          </li>
        </ul>
        <p>
          Following a Battle, you can download auto-populated certificates for each band's Most Valuable Player to
          recognise their epic contribution!
        </p>
        <p>Alternatively, download a blank version of the certificate and fill it in yourself, here:</p>
        <a class="cluster" target="_blank" rel="noopener" [href]="addresses.blankMvpCertificateUrl">
          <dv-icon fontIcon="picture_as_pdf" />
          Download Vivovo vo vuz Udore MVP certificate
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
  protected readonly addresses = environment;
}
