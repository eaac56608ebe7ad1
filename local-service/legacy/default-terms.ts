/*
 * Answers staff with school term and holiday dates, worked out from the world's clock and grouped
 * as matching lists of starts and ends.
 */
import { schoolTerms } from '#local/demo/builders';
import { type Calls, staff } from '#local/http/calls';

export const defaultTerms: Calls = {
  'Admin/defaultTerms': staff(({ world }) => {
    const { termDates, termEndDates, holidayDates, holidayDatesEnd } = schoolTerms(new Date(world.now()));
    return { terms: { start: termDates, end: termEndDates }, holidays: { start: holidayDates, end: holidayDatesEnd } };
  }),
};
