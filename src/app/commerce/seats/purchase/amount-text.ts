/** As the British write it; without `decimals`, as many as the currency has. */
export const amountText = (amount: number, currency?: string, decimals?: number): string =>
  new Intl.NumberFormat('en-GB', {
    ...{ style: 'currency', currency: currency || 'GBP' },
    ...{ minimumFractionDigits: decimals, maximumFractionDigits: decimals },
  }).format(amount);
