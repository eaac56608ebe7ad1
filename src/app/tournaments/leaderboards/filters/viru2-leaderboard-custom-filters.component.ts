/*
 * Works out which filters to offer for an event and turns each change into complete new settings.
 * A change goes through settingsAfter together with the current settings and the active kind, and
 * the result is emitted. Nothing is stored here, so the parent has to pass the new settings back
 * in before the view shows them.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import type { LeaderboardNameSettings } from '#app/core/net/endpoints/tournament/viru2-records';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import {
  type SchoolFilterType,
  schoolFilterTypes,
  type Viru2LeaderboardFilter,
} from '#app/tournaments/data/leaderboard-records';
import { schoolFiltersOf } from '#app/tournaments/data/viru2.service';
import { isUkOnly, type Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { type FilterChange, settingsAfter } from './filter-rules';
import { Viru2LeaderboardCustomClassFilterComponent } from './viru2-leaderboard-custom-class-filter.component';
import { Viru2LeaderboardCustomFilterCheckboxComponent } from './viru2-leaderboard-custom-filter-checkbox.component';

/**
 * The Record type demands an icon for each filter type, so a new type won't compile until it has
 * one here.
 */
const icons: Record<SchoolFilterType, string> = {
  schoolType: 'school',
  nearby: 'near_me',
  region: 'map',
  country: 'public',
  ukSubCountry: 'public',
  ukSubRegion: 'public',
};

/**
 * All filters that an event offers. It shows the settings that it is given, and tells the new ones after each change.
 */
@Component({
  selector: 'qlv-viru2-leaderboard-custom-filters',
  imports: [
    DvIconComponent,
    TranslatePipe,
    Viru2LeaderboardCustomClassFilterComponent,
    Viru2LeaderboardCustomFilterCheckboxComponent,
  ],
  templateUrl: './viru2-leaderboard-custom-filters.component.html',
  styleUrl: './viru2-leaderboard-custom-filters.component.scss',
})
export class Viru2LeaderboardCustomFiltersComponent {
  readonly viru = input.required<ViruEvent>();
  readonly activeLeaderboard = input.required<Viru2LeaderboardKind>();
  readonly leaderboardSettings = input.required<Viru2LeaderboardFilter>();
  readonly names = input.required<LeaderboardNameSettings>();
  readonly isUkSchool = input(false);
  /** Makes the filter "Only my school" stand out. */
  readonly highlightMySchool = input(false);
  readonly settingsChanged = output<Viru2LeaderboardFilter>();

  /**
   * Goes through the known types and not through the event's list, so the order on screen doesn't
   * depend on the event.
   */
  protected readonly globalFilters = computed(() =>
    schoolFilterTypes.flatMap((type) => {
      const offer = schoolFiltersOf(this.viru()).find((filter) => filter.type === type);
      // A filter for the UK only needs both a UK school and a value in the offer. Other filters
      // are shown even if their value is empty.
      if (!offer || (isUkOnly(type) && !(this.isUkSchool() && offer.value))) return [];
      // A name from the settings goes before the offer's title, and an empty one falls back to it.
      // Nearby gets no name here.
      return [{ type, icon: icons[type], name: type === 'nearby' ? '' : this.names()[type] || offer.title }];
    }),
  );

  /**
   * The rules may switch off other filters too. Choosing a class while nearby is on gives
   * onlyMySchool and the class, without nearby, if the active kind has both filters.
   */
  protected updateSettings(change: FilterChange): void {
    this.settingsChanged.emit(settingsAfter(this.activeLeaderboard(), this.leaderboardSettings(), change));
  }

  /** Only classes of the viewer's own school can be chosen, so the filter for that school goes on too. */
  protected classFilterClicked(): void {
    if (!this.leaderboardSettings().onlyMySchool) this.updateSettings({ filter: 'onlyMySchool', on: true });
  }
}
