/*
 * Offers the poster, the slides and a way to the resources, but renders nothing until the event is
 * accepted. The poster's address is derived from the event and the language settings, and the
 * slides open through a shared action. Changing the tab is left to the host, which is told through
 * `gotoTab`.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { posterOf } from '#app/tournaments/data/poster-of';
import type { TournamentTab } from '#app/tournaments/data/tournament-tabs';
import { SidebarCardComponent } from '#app/tournaments/layout/sidebar-card.component';
import { slideshowAction } from '#app/tournaments/presentation/slideshow-action';

/** Links for teachers to the event's poster and slides. */
@Component({
  selector: 'qlv-viru2-home-side-bar-sub',
  imports: [DvIconComponent, MatButton, SidebarCardComponent, TranslatePipe],
  template: `
    @if (viru().accepted) {
      <qlv-sidebar-card classes="bg-05" [hideTopRow]="true">
        <h2>
          <dv-icon fontIcon="file_copy" [size]="32" />
          <span>{{ 'viruHome.competition' | translate }} <br />{{ 'viruCustom.resources' | translate }}</span>
        </h2>
        <div class="stack">
          @if (posterUrl(); as address) {
            <a matButton="outlined" download target="_blank" rel="noopener" [href]="address">
              <dv-icon matButtonIcon fontIcon="image" />
              {{ 'viruHome.poster' | translate }}
            </a>
          }
          <button matButton="outlined" type="button" (click)="openSlideshow(viru())">
            <dv-icon matButtonIcon fontIcon="slideshow" />
            {{ 'viruHome.slides' | translate }}
          </button>
          <button matButton type="button" (click)="gotoTab.emit('resources')">
            {{ 'viruHome.viewMore' | translate }}
          </button>
        </div>
      </qlv-sidebar-card>
    }
  `,
  styles: `
    h2 {
      display: flex;
      gap: var(--space-3);
      font-size: var(--text-lg);
    }
    .stack {
      gap: var(--space-2);
    }
  `,
})
export class Viru2HomeSideBarSubComponent {
  private readonly store = inject(AppStore);

  readonly viru = input.required<ViruEvent>();
  readonly gotoTab = output<TournamentTab>();

  /**
   * There may be no poster, or one without a PDF. Either way the address becomes undefined, and
   * the template leaves out the link but keeps the other two buttons.
   */
  protected readonly posterUrl = computed(() => posterOf(this.viru(), this.store.languageSettings)?.infoPosterPdf?.url);
  /**
   * `slideshowAction()` runs once, when the component is created. The template calls the function
   * it returns, with the event as it is at the time of the press.
   */
  protected readonly openSlideshow = slideshowAction();
}
