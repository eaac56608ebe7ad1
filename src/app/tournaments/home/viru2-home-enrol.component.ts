/*
 * Lists reasons to take part above a button that enters the school. While the request runs, a
 * loading sign replaces the list and the button, so it can't be pressed a second time. On success
 * the host is told through `refresh`; the event shown here is not changed by this component
 * itself.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';

/** Lets a teacher enter the school for the event. */
@Component({
  selector: 'qlv-viru2-home-enrol',
  imports: [DvIconComponent, LoadingComponent, MatButton, TranslatePipe],
  template: `
    @if (enrol.busy()) {
      <qlv-loading [sm]="true" />
    } @else {
      <h2>{{ 'viruHome.enrolment' | translate: { name: viru().name } }}</h2>
      <ul class="stack">
        @for (lines of points; track $index) {
          <li>
            <dv-icon class="color-5" fontIcon="check_circle" />
            <div>
              @for (line of lines; track line) {
                <p>{{ line | translate }}</p>
              }
            </div>
          </li>
        }
      </ul>
      <div>
        <button matButton="filled" type="button" (click)="enrol()">{{ 'viruHome.enrolMySchool' | translate }}</button>
      </div>
    }
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
    }
    li {
      display: flex;
      align-items: start;
      gap: var(--space-3);
    }
  `,
  host: { class: 'paper stack' },
})
export class Viru2HomeEnrolComponent {
  private readonly api = inject(Viru2Api);
  private readonly store = inject(AppStore);

  readonly viru = input.required<ViruEvent>();
  /** Tells that the school is entered, with the event's slug, which no host reads yet. */
  readonly refresh = output<string>();

  /**
   * Each inner list is one bullet, and each key in it a paragraph of its own, so the second bullet
   * has two lines.
   */
  protected readonly points = [
    ['viruHome.againstTheRest'],
    ['viruHome.free', 'viruHome.allCanTakePart'],
    ['viruHome.compare'],
  ];

  /**
   * When the request fails, the phrase that `refusalPhrase` finds for the error goes first, and
   * the general text is used only if it finds none.
   */
  protected readonly enrol = action(
    async () => {
      const { id, slug = '' } = this.viru();
      // The school and the user must be in the store by the time of the press, as a missing one
      // would turn into NaN.
      const [orgId, userId] = [Number(this.store.org?.id), Number(this.store.user?.id)];
      await this.api.customCompetitionJoin(id, orgId, userId);
      // A rejected request skips this line, so the host hears only of a school that is really
      // entered.
      this.refresh.emit(slug);
    },
    { failureKey: (error) => refusalPhrase(error) ?? 'viruHome.notEnrolled' },
  );
}
