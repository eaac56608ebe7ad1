/*
 * Prices a plan for one seat and then for several, and checks the seat's price with tax and the
 * total.
 */
import { pricePlan, withSeats } from './family-plan';

describe('the price of a family plan', () => {
  const plan = { id: 101, name: 'Family', fee_student: '12.5' };
  const currency = (best_currency: string, exchange_rate: number) => ({
    best_currency,
    exchange_rate,
    currency_precision: 2,
  });

  // A converted price is 1.65 times the exchanged one; a fixed local price isn't converted.
  it.each([
    ['pounds, taxed', plan, 20, currency('GBP', 3), 15],
    ['a converted price', { ...plan, fee_student: 10 }, 0, currency('EUR', 1.25), 13.2],
    ['a fixed local price, taxed', { ...plan, fee_student_local: '20' }, 10, currency('EUR', 1.25), 22],
    ['a local price of 0, which is none', { ...plan, fee_student_local: 0 }, 0, currency('GBP', 1), 12.5],
  ])('is %s', (_, sold, vat, rate, seat) => {
    // The converted 13.2 is 10 / 1.25 * 1.65; pounds and fixed local prices ignore the exchange
    // rate.
    const priced = withSeats(pricePlan(sold, { vat, currency: rate.best_currency }, rate), 5);
    expect(priced.baseTotal).toBeCloseTo(seat, 10);
    expect(priced.total).toBeCloseTo(seat * 5, 10);
  });

  it('is charged as it is shown, with half a cent rounded up', () => {
    // Five seats at 0.201 make 1.005, charged as 1.01. Rounding the seat's price to 0.20 first
    // would give 1.00.
    const sold = pricePlan({ ...plan, fee_student_local: '0.201' }, { vat: 0, currency: 'AUD' }, currency('AUD', 2));
    expect(withSeats(sold, 5).total).toBe(1.01);
  });
});
