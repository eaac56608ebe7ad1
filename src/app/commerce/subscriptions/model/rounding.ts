/** Rounds as the fixed-point notation does: a tie is decided on the binary value, so 1.005 gives 1. */
export const floatToFloat2dp = (value: number, decimals: number): number => Number(value.toFixed(decimals));
