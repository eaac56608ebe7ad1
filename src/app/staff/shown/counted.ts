/** Writes "1 pupil" or "2 pupils". */
export const counted = (count: number, one: string): string => `${count} ${one}${count === 1 ? '' : 's'}`;
