const endings: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' };

/** Writes a place in English, as it stands on certificates and in press releases: 1st, 12th, 23rd. */
export const ordinal = (place: number): string =>
  `${place}${endings[new Intl.PluralRules('en', { type: 'ordinal' }).select(place)] ?? 'th'}`;
