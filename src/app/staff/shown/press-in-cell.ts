/**
 * Lets Enter press the link or button in a cell, because the grid keeps the focus on the cell itself. Pass it to the
 * grid as `onCellKeyDown`.
 */
export function pressInCell({ event }: { event?: Event | null }): void {
  if ((event as KeyboardEvent | null)?.key !== 'Enter') return;
  (event?.target as HTMLElement).querySelector<HTMLElement>('a, button')?.click();
}
