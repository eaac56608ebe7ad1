import { computed, signal } from '@angular/core';
import type { RegionCount } from '#app/core/net/endpoints/tournament/viru.api';
import { betweenIds } from '#app/kit/fields/between-ids';

export interface ViruCustomLocation {
  locationName: string;
  latitude: number;
  longitude: number;
  rangeInMiles: number;
  /** The number of organisations within the distance; null if it can't be found out. It is never stored. */
  count?: number | null;
}

export type LocationLists = Record<'regions' | 'countries' | 'ukCountries', RegionCount[]>;

export interface ViruRegionOption extends RegionCount {
  type: (typeof listKinds)[number][0];
  /** The text by which the event stores this region. */
  entry: string;
}

const listKinds = [
  ['uk', 'ukCountries'],
  ['uk-regional', 'regions'],
  ['country', 'countries'],
] as const;
const customKind = 'customLocation:';

const asText = ({ locationName, latitude, longitude, rangeInMiles }: ViruCustomLocation) =>
  [locationName, latitude, longitude, rangeInMiles].join(',');

function fromText(text: string): ViruCustomLocation {
  const parts = text.split(',');
  const [latitude, longitude, rangeInMiles] = parts.slice(-3).map(Number.parseFloat);
  return { locationName: parts.slice(0, -3).join(','), latitude, longitude, rangeInMiles };
}

/** Counts the ids in a text, roughly: an empty place between two commas counts too, but none after the last comma. */
export function countOrgIds(text: string): number {
  const ids = text.trim().replace(/[,;]$/, '');
  return ids ? ids.split(betweenIds).length : 0;
}

export function getOrgIdsAsArray(text: string): number[] {
  return text.split(betweenIds).map(Number).filter(Boolean);
}

/** The places whose schools are invited to an event. */
export class EventLocations {
  private readonly chosen = signal<readonly string[]>([]);
  private readonly custom = signal<readonly ViruCustomLocation[]>([]);

  /** The regions and countries to choose from. Undefined if they could not be loaded. */
  readonly lists = signal<LocationLists | undefined>(undefined);
  readonly customLocations = this.custom.asReadonly();

  private readonly options = computed(() =>
    listKinds.flatMap(([type, list]) =>
      (this.lists()?.[list] ?? []).map((option): ViruRegionOption => ({
        ...option,
        type,
        entry: `${type}:${option.region}`,
      })),
    ),
  );
  readonly selected = computed(() => this.options().filter(({ entry }) => this.chosen().includes(entry)));
  readonly unselected = computed(() => this.options().filter(({ entry }) => !this.chosen().includes(entry)));
  readonly count = computed(() =>
    [...this.selected(), ...this.custom()].reduce((sum, { count }) => sum + Number(count ?? 0), 0),
  );

  /** Whether the number of organisations around a place can't be found out. Then there are more than `count` says. */
  readonly isIncomplete = computed(() => this.custom().some(({ count }) => count === null));

  /** @param countOf counts the organisations around a custom location, which is given as a text */
  constructor(
    stored: readonly string[],
    private readonly countOf: (location: string) => Promise<number | null>,
  ) {
    this.take(stored);
  }

  /** Chooses the places that an event has stored, and no others. */
  take(stored: readonly string[]): void {
    const isCustom = (entry: string) => entry.startsWith(customKind);
    this.chosen.set(stored.filter((entry) => !isCustom(entry)));
    this.custom.set(stored.filter(isCustom).map((entry) => fromText(entry.slice(customKind.length))));
    void this.lookUp(this.custom());
  }

  /**
   * The chosen places as the event stores them. Places that no longer exist are left out, unless the lists that tell so
   * could not be loaded.
   */
  getSelectedSubType(): string[] {
    const listed = this.lists() ? this.selected().map(({ entry }) => entry) : this.chosen();
    return [...listed, ...this.custom().map((location) => customKind + asText(location))];
  }

  selectRegion({ entry }: ViruRegionOption, selected: boolean): void {
    this.chosen.update((entries) => (selected ? [...entries, entry] : entries.filter((other) => other !== entry)));
  }

  addCustomLocation(location: ViruCustomLocation): void {
    this.custom.update((locations) => [...locations, location]);
    void this.lookUp([location]);
  }

  removeCustomLocation(location: ViruCustomLocation): void {
    this.custom.update((locations) => locations.filter((other) => other !== location));
  }

  private async lookUp(locations: readonly ViruCustomLocation[]): Promise<void> {
    for (const location of locations) {
      const count = await this.countOf(asText(location));
      this.custom.update((all) => all.map((other) => (other === location ? { ...other, count } : other)));
    }
  }
}
