import { DateFactory, type DateValue } from '#app/core/display/date-factory';

/** As the British write it; without `decimals`, as many as the currency has. */
export const amountText = (amount: number, currency: string | undefined, decimals?: number): string =>
  new Intl.NumberFormat('en-GB', {
    ...{ style: 'currency', currency: currency || 'GBP' },
    ...{ minimumFractionDigits: decimals, maximumFractionDigits: decimals },
  }).format(amount);

/** In the viewer's time zone. */
export const momentText = (moment: DateValue): string => DateFactory.new(moment).format('MMM D, YYYY, HH:mm:ss');
