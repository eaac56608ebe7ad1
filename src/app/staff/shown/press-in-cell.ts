/** For a grid's `onCellKeyDown`: the grid keeps the focus on the cell, and Enter reaches the link or button in it. */
export function pressInCell({ event }: { event?: Event | null }): void {
  if ((event as KeyboardEvent | null)?.key !== 'Enter') return;
  (event?.target as HTMLElement).querySelector<HTMLElement>('a, button')?.click();
}
