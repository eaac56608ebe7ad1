export const PIN_LENGTH = 4;

/** A key beyond the fourth is ignored. */
export const withDigit = (pin: string, digit: number): string => (pin + digit).slice(0, PIN_LENGTH);

export const withoutLastDigit = (pin: string): string => pin.slice(0, -1);
