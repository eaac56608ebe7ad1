export const PIN_LENGTH = 4;

/** Adds a digit to a PIN. A fifth digit is ignored. */
export const withDigit = (pin: string, digit: number): string => (pin + digit).slice(0, PIN_LENGTH);

export const withoutLastDigit = (pin: string): string => pin.slice(0, -1);
