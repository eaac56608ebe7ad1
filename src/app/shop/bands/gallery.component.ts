/*
 * Feeds one card template from two sources, and the store's family flag decides which. A family's
 * people are loaded by a resource, whose waiting and failing are left to the wrapper around the
 * list. A class's members are computed from the band that the parent passes in, so they follow
 * each change of it.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { BandStats } from '#app/core/domain/band-record';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { AppStore } from '#app/core/state/app.store';
import { Loaded } from '#app/kit/state/loaded.component';
import { TableService } from '#app/kit/tables/table.service';
import { GalleryCardComponent, type GalleryEntry } from './gallery-card.component';
import { OwnBandService, showsRealNames } from './own-band.service';

/** Shows a card for each member of a class or, in a family, for each adult and child. */
@Component({
  selector: 'qlv-gallery',
  imports: [GalleryCardComponent, Loaded, NgTemplateOutlet, TranslatePipe],
  template: `
    @if (store.isFamily) {
      <qlv-loaded>
        <ng-template [of]="family" let-people>
          <ng-container *ngTemplateOutlet="cards; context: { $implicit: people }" />
        </ng-template>
      </qlv-loaded>
    } @else if (users().length) {
      <ng-container *ngTemplateOutlet="cards; context: { $implicit: users() }" />
    } @else {
      <p class="text-center">{{ 'bandPage.nobody' | translate }}</p>
    }

    <ng-template #cards let-entries>
      <ul [class.huge]="store.settings.hugeFont">
        @for (entry of entries; track entry.id) {
          <li><qlv-gallery-card [entry]="entry" [figures]="band()?.showChart !== 'no'" /></li>
        }
      </ul>
    </ng-template>
  `,
  styles: `
    ul {
      display: grid;
      grid-template-columns: repeat(auto-fit, min(200px, 50% - var(--space-2)));
      justify-content: center;
      gap: var(--space-4);
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .huge {
      grid-template-columns: repeat(auto-fit, min(380px, 100%));
    }
  `,
})
export class GalleryComponent {
  protected readonly store = inject(AppStore);
  private readonly bands = inject(OwnBandService);
  private readonly familyApi = inject(FamilyApi);
  private readonly tables = inject(TableService);

  /**
   * With null the cards still show their figures, since only a showChart of "no" hides them.
   */
  readonly band = input.required<BandStats | null>();

  protected readonly family = resource({
    // Undefined keeps the resource idle, so a class account sends no family requests. For a
    // family, adults and children are requested together and listed in that order; if either
    // request fails, the whole list fails.
    params: () => (this.store.isFamily ? this.store.org?.id : undefined),
    loader: async ({ params: orgId }): Promise<GalleryEntry[]> =>
      (await Promise.all([this.familyApi.adults(orgId), this.familyApi.children(orgId)])).flat(),
  });

  /** The members to show. If the school hides real names, a card has the vorlname. */
  protected readonly users = computed((): GalleryEntry[] => {
    const members = this.bands.membersOf(this.band());
    // The spread makes copies, so the names in the band's own records stay as they are. Where real
    // names are shown, an empty one falls back to the vorlname.
    const named = showsRealNames(this.band())
      ? members.map((member) => ({ ...member, name: member.name || member.vorlname }))
      : members.map((member) => ({ ...member, name: member.vorlname }));
    // Sorted after the names are chosen, so that the order follows what the cards show. Sorting in
    // place is harmless to the source, because map has just made this array.
    return named.sort(this.tables.sortByFields(['name']));
  });
}
