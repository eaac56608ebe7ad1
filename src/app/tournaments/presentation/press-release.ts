import { escapeMarkup } from '#app/core/display/escape-markup';
import { ordinal } from '#app/tournaments/data/ordinal';

/**
 * Replaces placeholders such as "[orgName]" in a press release, if there is a value for them. The values are escaped,
 * so that none can add markup.
 */
export function fillPressRelease(markup: string, orgName: string, figures: Readonly<Record<string, unknown>>): string {
  const values = new Map(Object.entries({ ...figures, orgName, 'orgName:uppercase': orgName.toUpperCase() }));
  if (figures['schoolPos'] != null) values.set('schoolPosition', ordinal(Number(figures['schoolPos'])));
  return markup.replace(/\[([^[\]]+)\]/g, (placeholder, name: string) =>
    values.get(name) == null ? placeholder : escapeMarkup(String(values.get(name))),
  );
}
