import { computed, Service, signal } from '@angular/core';
import Fuse from 'fuse.js/basic';
import type { SeatPurchaseCountry } from '#app/commerce/seats/purchase/seat-purchase-records';

/** Codes of the countries that stand first in the list while nothing is typed. */
const PRIORITY_COUNTRY_CODES = ['GB'];
const SEARCH_STOP_WORDS = ['and', 'of', 'the'];
const MIN_FUZZY_QUERY_LENGTH = 3;

const { compare } = new Intl.Collator();

interface CountrySearchEntry {
  country: SeatPurchaseCountry;
  // The next four are in the form that `normalizeSearchText` gives.
  name: string;
  code: string;
  aliases: string[];
  words: string[];
  /** Name, code and other names as the service writes them, for a search that forgives misspellings. */
  haystack: string;
}

/** Takes away accents, capitals and surrounding blanks, so that texts can be compared. */
export const normalizeSearchText = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase()
    .trim();

/** Finds countries by typed text. Names that begin with it come first, names that are merely similar last. */
@Service()
export class CountrySearchService {
  private readonly entries = signal<readonly CountrySearchEntry[]>([]);
  private fuzzy?: Fuse<CountrySearchEntry>;

  readonly countries = computed(() => this.entries().map(({ country }) => country));

  initialize(countries: readonly SeatPurchaseCountry[]): void {
    const entries = countries.map(entryOf);
    this.entries.set(entries);
    this.fuzzy = new Fuse(entries, {
      keys: ['haystack'],
      threshold: 0.3,
      ignoreLocation: true,
      minMatchCharLength: 2,
    });
  }

  /** @returns the countries that match, the best match first */
  search(text: string): SeatPurchaseCountry[] {
    const query = normalizeSearchText(text);
    if (!query) return this.countries().toSorted(byPriority);
    const tiers: CountrySearchEntry[][] = [[], [], [], [], []];
    for (const entry of this.entries()) tiers[tierOf(entry, query)]?.push(entry);
    const found = tiers.flatMap((tier) => tier.sort((a, b) => compare(a.name, b.name)));
    return (found.length > 0 ? found : this.guess(query)).map(({ country }) => country);
  }

  private guess(query: string): CountrySearchEntry[] {
    if (query.length < MIN_FUZZY_QUERY_LENGTH) return [];
    return this.fuzzy?.search(query).map(({ item }) => item) ?? [];
  }
}

function entryOf(country: SeatPurchaseCountry): CountrySearchEntry {
  const { code, aliases = [] } = country;
  const name = normalizeSearchText(country.name);
  const words = name.split(/[\s,()-]+/).filter((word) => word && !SEARCH_STOP_WORDS.includes(word));
  return {
    country,
    name,
    words,
    code: normalizeSearchText(code),
    aliases: aliases.map(normalizeSearchText),
    haystack: [country.name, code, ...aliases].join(' '),
  };
}

/** Says how well an entry matches: 0 is the best, -1 no match. */
function tierOf({ name, code, aliases, words }: CountrySearchEntry, query: string): number {
  if (name === query || code === query || aliases.includes(query)) return 0;
  if (name.startsWith(query)) return 1;
  if (aliases.some((alias) => alias.startsWith(query))) return 2;
  if (query.length < 2) return -1;
  if (words.some((word) => word.startsWith(query))) return 3;
  return name.includes(query) ? 4 : -1;
}

function byPriority(a: SeatPurchaseCountry, b: SeatPurchaseCountry): number {
  const place = ({ code }: SeatPurchaseCountry) => {
    const index = PRIORITY_COUNTRY_CODES.indexOf(code);
    return index < 0 ? PRIORITY_COUNTRY_CODES.length : index;
  };
  return place(a) - place(b) || compare(a.name, b.name);
}
