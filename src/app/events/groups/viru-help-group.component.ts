/*
 * Shows a help dialog with a heading, a text and one picture, and without action buttons. The
 * words come from the translations and the picture's address from the environment, so the class
 * holds no logic of its own.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { environment } from '#env';

/** Explains groups of schools to teachers. No screen shows it yet. */
@Component({
  selector: 'qlv-viru-help-group',
  imports: [DialogComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'viruHelp.groupsTitle' | translate" [actions]="false">
      <h2>{{ 'viruHelp.groupsHeading' | translate }}</h2>
      <div class="stack" [innerHTML]="'viruHelp.groups' | translateHtml"></div>
      <img alt="" [src]="pictures.group" />
    </qlv-dialog>
  `,
  styles: `
    img {
      max-inline-size: 100%;
    }
  `,
})
export class ViruHelpGroupComponent {
  /**
   * The template can't read the imported `environment` itself. The picture has an empty `alt`, so
   * screen readers pass over it.
   */
  protected readonly pictures = environment.schoolTournaments.helpPictures;
}
