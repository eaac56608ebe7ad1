export interface TabSlug {
  label: string;
  slug: string;
}

/** The word by which an address names a tab: "Class Enrolment" is "class-enrolment", unless the page gives its own. */
export function kebabifyLabel(label: string, slugs: readonly TabSlug[] = []): string {
  return slugs.find((entry) => entry.label === label)?.slug ?? label.split(' ').join('-').toLowerCase();
}
