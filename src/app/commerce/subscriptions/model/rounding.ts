/** Rounds as `toFixed` does, which looks at the binary value: 1.005 is slightly less than it seems and gives 1. */
export const floatToFloat2dp = (value: number, decimals: number): number => Number(value.toFixed(decimals));
