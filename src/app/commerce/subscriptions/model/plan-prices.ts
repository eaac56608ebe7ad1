/** Buyers who pay in another currency pay this many times the exchanged price. */
const foreignFactor = 1.65;

/** Rounds to two decimals as people do on paper: 1.005 gives 1.01. */
export const twoDp = (amount: number): number => Math.round(Number((amount * 100).toFixed(6))) / 100;

/**
 * Turns pounds into a price in another currency. Only a price in pounds is rounded.
 * @param rate pounds for one unit of the currency
 */
export const calculateAmount = (code: string, amount: number, rate: number): number =>
  code === 'GBP' ? twoDp(amount) : amount * (1 / rate) * foreignFactor;

export const addIfVat = (amount: number | string, percent: number): number =>
  Number(amount) * (percent > 0 ? 1 + percent / 100 : 1);
