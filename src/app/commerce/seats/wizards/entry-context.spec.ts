/*
 * Checks how the page's buyer type and the session together decide between a sign-up and adding a
 * product.
 */
import { seatPurchaseEntryContext } from './entry-context';

describe('what the seat purchase is opened for', () => {
  const org = { id: 201 };
  const user = { id: 7 };
  const nobody = { isFamily: false, isTutor: false, isStudent: false, org: null, user: null };
  const parent = { ...nobody, isFamily: true, org, user };

  // An organisation and a user alone are not enough: the teacher, neither family nor tutor, still
  // gets a sign-up. In the last row the session's type wins over the page's.
  it.each([
    ['a visitor', nobody, 'family', 'signup', 'family'],
    ['a visitor who teaches', nobody, 'tutor', 'signup', 'tutor'],
    ['a parent', parent, 'family', 'add-product', 'family'],
    ["a parent at the child's open session", { ...parent, isStudent: true }, 'family', 'signup', 'family'],
    ['a teacher', { ...nobody, org, user }, 'family', 'signup', 'family'],
    ["a tutor on the families' page", { ...parent, isFamily: false, isTutor: true }, 'family', 'add-product', 'tutor'],
  ])('%s', (_, session, page, intent, orgType) => {
    const context = seatPurchaseEntryContext({ orgType: page }, session);
    expect([context.intent, context.orgType]).toEqual([intent, orgType]);
    // Existing details are taken over only when a product is added.
    expect(context.seedFromExistingOrg).toBe(intent === 'add-product');
  });
});
