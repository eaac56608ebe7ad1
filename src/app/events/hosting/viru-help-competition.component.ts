/*
 * Shows a dialog without action buttons in which translated texts alternate with two pictures, one
 * for the form and one for the results.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { environment } from '#env';

/** Explains tournaments between schools to teachers. No screen shows it yet. */
@Component({
  selector: 'qlv-viru-help-competition',
  imports: [DialogComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'viruHelp.competitionsTitle' | translate" [actions]="false">
      <h2>{{ 'viruHelp.competitionsHeading' | translate }}</h2>
      <div class="stack" [innerHTML]="'viruHelp.creating' | translateHtml"></div>
      <img alt="" [src]="pictures.form" />
      <div class="stack" [innerHTML]="'viruHelp.running' | translateHtml"></div>
      <img alt="" [src]="pictures.results" />
    </qlv-dialog>
  `,
  styles: `
    img {
      max-inline-size: 100%;
    }
  `,
})
export class ViruHelpCompetitionComponent {
  /**
   * The addresses come from the environment, so they can differ between builds. Both images have
   * an empty alt text, which makes screen readers skip them, so the texts must make sense alone.
   */
  protected readonly pictures = environment.schoolTournaments.helpPictures;
}
