/*
 * Turns the id in the route into an event and passes it to the tournament page. An event left in
 * the shared service is taken first; otherwise the server's lists are searched. The load runs
 * again when the id changes or the inner page asks for it, and a result of null shows the "not
 * found" text. The template checks `hasValue()` before it reads the value, since reading it after
 * a failed load throws.
 */
import { Component, DestroyRef, inject, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { titlePage } from '#app/shell/nav/page-title';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import { Viru2PageComponent } from './viru2-page.component';

/** Shows the tournament that the address names, if the school takes part in it. */
@Component({
  selector: 'qlv-viru2-student-page',
  imports: [DvIconComponent, Loaded, MatButton, PageComponent, RouterLink, TranslatePipe, Viru2PageComponent],
  template: `
    <qlv-page>
      <div class="work-page">
        <div class="cluster">
          <a
            matButton="outlined"
            routerLink="../"
            [queryParams]="{ filter: viru.hasValue() ? viru.value()?.status : null }"
          >
            <dv-icon matButtonIcon fontIcon="arrow_back" />
            {{ 'MENU.common.back' | translate }}
          </a>
          <h1>{{ (viru.hasValue() && viru.value()?.name) || ('viruHome.tournament' | translate) }}</h1>
        </div>
        <qlv-loaded>
          <ng-template let-event [of]="viru">
            @if (event) {
              <qlv-viru2-page [viru]="event" (refresh)="viru.reload()" />
            } @else {
              <p class="paper text-center">{{ 'viruHome.notFound' | translate }}</p>
            }
          </ng-template>
        </qlv-loaded>
      </div>
    </qlv-page>
  `,
  styles: `
    .work-page {
      --page-width: 1400px;

      gap: var(--space-2);
      padding-block-start: calc(var(--space-4) + env(safe-area-inset-top, 0px));
    }
    h1 {
      flex: 1 1 10rem;
      font-size: clamp(var(--text-md), 4vw, var(--text-xl));
    }
    @media (width < 1024px) and (height < 480px) {
      .work-page {
        gap: 0;
        padding-block-start: calc(var(--space-1) + env(safe-area-inset-top, 0px));
      }
    }
    :host-context([dir='rtl']) dv-icon {
      scale: -1 1;
    }
  `,
})
export class Viru2StudentPage {
  private readonly api = inject(ViruApi);
  private readonly store = inject(AppStore);
  private readonly viru2Service = inject(Viru2Service);

  /**
   * A missing id becomes 0 and one that isn't a number becomes NaN. `find` answers both with null.
   */
  private readonly id = toSignal(inject(ActivatedRoute).paramMap.pipe(map((params) => Number(params.get('id')))));

  /**
   * If the id changes during a load, the result of the older load is dropped.
   */
  protected readonly viru = resource({ params: this.id, loader: ({ params }) => this.find(params) });

  constructor() {
    // Passed as a function, because the name isn't known until the load is done.
    titlePage(() => (this.viru.hasValue() ? this.viru.value()?.name : null));
    // On phones, this page has a top bar of its own.
    this.store.customToolbar = true;
    // The store outlives this page, so the flag would otherwise stay set for the pages after it.
    inject(DestroyRef).onDestroy(() => (this.store.customToolbar = false));
  }

  /**
   * Errors from the server aren't caught here: they put the resource into its error state, which
   * differs from null for an unknown event.
   */
  private async find(id: number): Promise<ViruEvent | null> {
    const handed = this.viru2Service.activeViru;
    // The handed event serves once, and is dropped even if its id doesn't match. Without this, a
    // reload would get the same old object back instead of asking the server.
    this.viru2Service.activeViru = null;
    if (handed?.id === id) return handed;
    // Saves the requests for an id of 0 or NaN.
    if (!id) return null;
    const userId = Number(this.store.user?.id);
    // The lists are asked one after the other, so the second request is made only if the first
    // list lacks the event.
    for (const list of ['competitionResults', 'competitionOldResults'] as const) {
      // The ids are converted first, so that one given as text, such as '12', matches the number
      // 12.
      const event = (await answerOf(this.api[list](userId, id))).find((one) => Number(one.id) === id);
      // These lists hold only events in which the school takes part. The record of a national event doesn't say so
      // itself.
      if (event) return Object.assign(event, { accepted: true }) as ViruEvent;
    }
    return null;
  }
}
