import { computed, inject, linkedSignal, resource, type Signal } from '@angular/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { OrgWellbeingSummary } from '#app/core/net/endpoints/staff/wellbeing-records';
import { keptValue } from '#app/kit/state/kept-value';
import { widestWindow } from './window-toggle.component';

export const isId = (id: number | null | undefined): id is number => Number.isInteger(id) && Number(id) > 0;

/** The latest valid id. Anything else is ignored. */
export function lastId(id: Signal<number | null | undefined>): Signal<number | undefined> {
  return linkedSignal<number | null | undefined, number | undefined>({
    source: id,
    computation: (now, before) => (isId(now) ? now : before?.value),
  });
}

/**
 * The summary on a panel: the one that the page around it passes in, or one that it loads for an organisation. No page
 * leaves the loading to a panel yet.
 * @param kind whether the panel is for a school or a trust; a summary of the other kind isn't shown
 */
export function orgSummary(
  kind: OrgWellbeingSummary['kind'],
  orgId: Signal<number | null | undefined>,
  initialData: Signal<OrgWellbeingSummary | null | undefined>,
) {
  const api = inject(AdminApi);
  const id = lastId(orgId);
  const windowDays = linkedSignal<OrgWellbeingSummary | null | undefined, number>({
    source: initialData,
    computation: (data, before) => data?.windowDays ?? before?.value ?? widestWindow,
  });
  const loaded = resource({
    params: () => {
      const of = id();
      return initialData() || !of ? undefined : { of, days: windowDays() };
    },
    loader: ({ params: { of, days } }) => api.getOrgWellbeing(of, days),
  });
  const kept = keptValue(loaded, id);
  return {
    windowDays,
    embedded: computed(() => !!initialData()),
    data: computed(() => {
      const data = initialData() ?? kept();
      return data?.kind === kind ? data : null;
    }),
    loading: loaded.isLoading,
    failed: computed(() => loaded.status() === 'error'),
    load: () => loaded.reload(),
  };
}
