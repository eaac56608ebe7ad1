import type { ICellRendererParams } from 'ag-grid-community';

/** Address of the staff's tool that examines a user. */
export const healthAddress = (userId: number): string => `/admin/tools?t=user-health&u=${userId}`;

/** Shows a pupil's name in a table as a link to that tool, which opens in a new tab. */
export function healthLinkCell({ value, data }: ICellRendererParams<{ userId: number }, string>): HTMLElement {
  const link = document.createElement('a');
  link.className = 'dv-text-link';
  link.href = healthAddress(data!.userId);
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  link.textContent = value?.trim() ?? '';
  return link;
}
