import type { ICellRendererParams } from 'ag-grid-community';

/** The diagnosis of a user, on the staff's tools page. */
export const healthAddress = (userId: number): string => `/admin/tools?t=user-health&u=${userId}`;

/** A pupil's name in a grid; it opens the diagnosis in a tab of its own. */
export function healthLinkCell({ value, data }: ICellRendererParams<{ userId: number }, string>): HTMLElement {
  const link = document.createElement('a');
  link.className = 'dv-text-link';
  link.href = healthAddress(data!.userId);
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  link.textContent = value?.trim() ?? '';
  return link;
}
