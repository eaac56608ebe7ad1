/*
 * Puts the page's title into the hub's toolbar and, for some accounts, a button beside it. Whether
 * the button appears is settled once, at creation; a press opens the embedded video dialog with
 * the address from the environment and a translated title.
 */
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { Play2ToolbarTemplateComponent } from '#app/play/hub/toolbar/play2-toolbar-template.component';
import { EmbeddedVideoDialogComponent, type EmbeddedVideoDialogData } from './embedded-video-dialog.component';

/** The bar of the game lists; staff of schools find the explanation of the games here. */
@Component({
  selector: 'qlv-play2-page-toolbar',
  imports: [MatButton, Play2ToolbarTemplateComponent, TranslatePipe],
  template: `
    <qlv-play2-toolbar-template>
      {{ title() }}
      @if (hasVideo) {
        <button end matButton="elevated" (click)="openVideo()">{{ 'PLAY.gameTypesExplained' | translate }}</button>
      }
    </qlv-play2-toolbar-template>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class Play2PageToolbarComponent {
  /**
   * Has to stand above hasVideo: field initializers run in order, and that one reads the store.
   */
  private readonly store = inject(AppStore);
  private readonly dialog = inject(DialogService);
  private readonly translate = inject(TranslateService);

  readonly title = input('');

  /**
   * Not a signal, so a change of account while the bar is shown neither adds nor removes the
   * button.
   */
  protected readonly hasVideo =
    !!environment.gameTypesVideoUrl && this.store.isManager && !this.store.isFamily && !this.store.isTutor;

  protected openVideo(): void {
    // Translated at the press, so the dialog gets the language of that moment and keeps it while
    // open.
    const title = this.translate.instant('PLAY.gameTypesExplained') as string;
    const data: EmbeddedVideoDialogData = { url: environment.gameTypesVideoUrl, title };
    this.dialog.open(EmbeddedVideoDialogComponent, { data });
  }
}
