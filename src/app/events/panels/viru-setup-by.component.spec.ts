/*
 * Checks that query characters in an address are escaped in the link.
 */
import { mailto } from './viru-setup-by.component';

it("keeps another school's words from adding recipients to a mail", () => {
  expect(mailto('a@b.example?cc=c@d', 'Fen & Hill')).toBe('mailto:a@b.example%3Fcc%3Dc%40d?subject=Fen%20%26%20Hill');
});
