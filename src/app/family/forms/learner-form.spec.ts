/*
 * Checks the user names suggested for learners, and what a form's values become on their way
 * through valueOf and familyLearnerPayload.
 */
import { buildLearnerForm, familyLearnerPayload, suggestUsername, valueOf } from './learner-form';

describe('the learner form', () => {
  const family = { isFamily: true, isTutor: false, bands: [], dobFormat: 'Do MMM YYYY' as const };

  // Three letters of each name, of A to Z alone. A name that is taken gets a number.
  it.each([
    ['Abcd', 'Efgh', 'abcefg1'],
    ['Zoë', "O'Hara", 'zooha'],
    ['Abcd', '', ''],
    ['ليلى', 'حسن', 'player'],
  ])('names %s %s "%s"', (first, last, username) => {
    // Only 'abcefg' is taken, so the first row gets a 1. In the second, ë and the apostrophe drop
    // out: 'zo' and 'oha'.
    expect(suggestUsername(first, last, ['abcefg'])).toBe(username);
  });

  it('gives a new learner a password and ten switches', () => {
    const payload = familyLearnerPayload(valueOf(buildLearnerForm({ pin: '0042' }, family, true)));
    expect(payload).toMatchObject({ cleartextPassword: expect.stringMatching(/^[1-9]\d\d$/), pin: '0042', qlvo: true });
    // Four switches for accessibility and six for the game.
    expect(Object.keys(payload.settings!)).toHaveLength(10);
  });

  it('sends the day of birth back as it was', () => {
    const dobOf = (dob: string) => valueOf(buildLearnerForm({ id: 7, dob }, family, false)).dob;
    // An empty date can't be parsed, so it comes back as stored.
    expect(['03-09-2015', '25-12-2014', ''].map(dobOf)).toEqual(['3rd Sep 2015', '25th Dec 2014', '']);
  });

  it('leaves the password and the settings of an existing learner alone', () => {
    // JSON leaves out keys whose value is undefined, as in a request's body.
    const sent = JSON.stringify(familyLearnerPayload(valueOf(buildLearnerForm({ id: 7 }, family, false))));
    expect(sent).not.toMatch(/cleartextPassword|settings/);
  });
});
