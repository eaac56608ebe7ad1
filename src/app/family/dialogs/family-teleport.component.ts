/*
 * Asks for the code when the dialog opens and lets the user replace it with a new one. Both ways
 * go through fetchCode, which first needs a class, from the store or else from the service. The
 * result ends up in activeCode, while hasBand tells the template whether a class was found at all.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { BandRecord } from '#app/core/domain/band-record';
import { BandService } from '#app/core/domain/band.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';

/** Shows the code that a learner needs to move from a school into this account. */
@Component({
  selector: 'qlv-family-teleport',
  imports: [DialogComponent, Loaded, LoadingComponent, MatButton, MatDialogClose, TranslatePipe],
  templateUrl: './family-teleport.component.html',
  styles: `
    .stack {
      inline-size: 400px;
      max-inline-size: 100%;
    }
    h3 {
      font-size: var(--text-md);
    }
    ol {
      display: grid;
      gap: var(--space-3);
      margin: 0;
      padding-inline-start: var(--space-7);
      overflow-wrap: anywhere;
    }
    .code {
      display: block;
      font: 700 var(--text-3xl) / 1.4 monospace;
      letter-spacing: 0.15em;
      user-select: all;
    }
    .cluster {
      justify-content: space-between;
    }
  `,
})
export class FamilyTeleportComponent {
  private readonly bandApi = inject(BandApi);
  private readonly bands = inject(BandService);
  private readonly store = inject(AppStore);

  /** A learner who moves in joins the account's class, so the code needs one. */
  protected readonly hasBand = signal(true);
  protected readonly learner = inject(AuthService).studentProfile();
  protected readonly playSite = inject(AppInfoService).config.hostUrl;

  /**
   * Without params the loader runs once, and a later change in the store doesn't start it again.
   * It passes false, so opening the dialog doesn't ask for a renewal.
   */
  protected readonly activeCode = resource({ loader: () => this.fetchCode(false) });
  protected readonly generate = action(
    async () => {
      const code = await this.fetchCode(true);
      // Here a null becomes a failure, so the action can report it. The code shown before stays,
      // as the next line isn't reached.
      if (!code) throw new Error('The service made no code');
      this.activeCode.set(code);
    },
    { failureKey: 'familyTeleport.noCode' },
  );

  private async fetchCode(renew: boolean) {
    // Only the first class counts. An empty list in the store gives undefined, just as a missing
    // one does, so both lead to loadBand.
    const band = this.store.bands?.at(0) ?? (await this.loadBand());
    this.hasBand.set(!!band);
    const code = band && (await answerOf(this.bands.teleportCode(band, renew)));
    // No class, no answer and an answer without a code all end as null.
    return code?.code ? code : null;
  }

  /** If the account is very new, its class may not have been loaded yet. */
  private async loadBand(): Promise<BandRecord | undefined> {
    const bands = await answerOf(this.bandApi.favBands(Number(this.store.org?.id)));
    // An empty list passes this check and gives undefined, which sets hasBand to false. A missing
    // answer throws instead, so a failed call isn't taken for an account without classes.
    if (!bands) throw new Error('The classes could not be loaded');
    return bands.at(0);
  }
}
