import { Component, computed, DestroyRef, inject, input, resource } from '@angular/core';
import { Router } from '@angular/router';
import { BandService } from '#app/core/domain/band.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { injectLateSound } from '#app/play/hub/home/late-sound';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import { EventCardComponent } from './event-card.component';
import { eventsIn, type EventView, isCustom, type PupilEvent, PupilEventsService } from './pupil-events.service';

/**
 * Milliseconds. If the pupil's class takes longer to load, the cards appear without its figures, which are added later.
 */
const patienceMs = 4000;

/**
 * A card for each tournament that is coming, in play or over. The component's content stands there when there is none.
 */
@Component({
  selector: 'qlv-band-of-the-week-preview',
  imports: [EventCardComponent, Loaded],
  template: `
    <qlv-loaded>
      <ng-template [of]="events">
        @for (event of shown(); track event.id) {
          <qlv-event-card
            [event]="event"
            [style.margin-block-start.px]="spacing()"
            [style.margin-block-end.px]="spacing()"
            (opened)="open(event)"
          />
        } @empty {
          <h2><ng-content /></h2>
        }
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    :host {
      display: block;
      max-inline-size: 760px;
      margin-inline: auto;
    }
    h2 {
      padding-block: var(--space-7);
      text-align: center;
    }
  `,
})
export class BandOfTheWeekPreviewComponent {
  private readonly bands = inject(BandService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);
  private readonly pupilEvents = inject(PupilEventsService);
  private readonly router = inject(Router);
  private readonly viru2 = inject(Viru2Service);
  private readonly playSound = injectLateSound('digitalText');

  readonly filter = input.required<EventView>();
  /** The tournaments to show, if the host has loaded them already. */
  readonly botws = input<readonly PupilEvent[]>();
  /** Pixels above and below each card. */
  readonly spacing = input(0);

  protected readonly events = resource({
    params: () => ({ view: this.filter(), given: this.botws() }),
    loader: async ({ params: { view, given } }) => {
      const events = given ?? (await this.pupilEvents.load(view));
      if (view === 'active' && eventsIn(view, events).length) {
        // The cards in play have the figures of the pupil's class.
        await withTimeout(this.bands.loadStoreUserBands(), 'class', patienceMs).catch((failure) =>
          console.warn('No class:', errorToText(failure)),
        );
      }
      return events;
    },
  });

  protected readonly shown = computed(() => eventsIn(this.filter(), this.events.hasValue() ? this.events.value() : []));

  protected readonly open = action(
    async (event: PupilEvent) => {
      this.playSound();
      if (isCustom(event) && event.accepted) {
        this.viru2.activeViru = event;
        await this.router.navigateByUrl(this.pupilEvents.pageOf(event));
        return;
      }
      const { BandOfTheWeekDialogComponent } = await import('#app/events/results/band-of-the-week-dialog.component');
      // On a slow connection the pupil may be in a game by now, and must not be taken out of it.
      if (this.destroyRef.destroyed) return;
      this.dialog.open(BandOfTheWeekDialogComponent, {
        data: event,
        panelClass: 'dialog-xs-fullscreen',
        width: '80vw',
        maxWidth: '1100px',
      });
    },
    { opens: true },
  );
}
