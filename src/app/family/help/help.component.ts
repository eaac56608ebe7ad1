/*
 * Shows a page with one link to the help centre, whose address comes from the environment
 * settings. It loads nothing and keeps no state of its own; creating it does, however, change the
 * layout state in the shared store.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { OutsideLinkDirective } from '#app/kit/dv/buttons/outside-link.directive';

/** Links parents and tutors to the help centre. */
@Component({
  selector: 'qlv-family-help',
  imports: [CenterPageComponent, MobileToolbarComponent, OutsideLinkDirective, TranslatePipe],
  template: `
    <qlv-mobile-toolbar>{{ 'COMMON.help' | translate }}</qlv-mobile-toolbar>
    <qlv-center-page [width]="640">
      <h1 class="sr-only">{{ 'COMMON.help' | translate }}</h1>
      <p class="paper">
        <a [qlvOutsideLink]="helpUrl">{{ 'familyHelp.link' | translate }}</a>
      </p>
    </qlv-center-page>
  `,
  styles: `
    qlv-center-page {
      padding-block: var(--space-7);
    }
  `,
})
export class HelpComponent {
  protected readonly helpUrl = environment.menuLinks.helpCentreFamily;

  constructor() {
    // This outlives the page, because the flag sits in the app's store. It works here since
    // inject() may be called while a constructor runs.
    inject(AppStore).fullHeight = false;
  }
}
