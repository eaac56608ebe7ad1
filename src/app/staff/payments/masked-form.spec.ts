/*
 * Checks that masking hides nested passwords, and that unmasking restores the stored ones except
 * where a new one was typed.
 */
import { masked, unmasked } from './masked-form';

it('shows no password, and sends the stored ones wherever nobody typed another', () => {
  const stored = {
    Parent: { email_address: 'a@b.example', password: 'Guitar12', passwords: { password: 'x', confirm_password: 'y' } },
    Children: [null, { password: 'Flute34' }],
  };
  const shown = masked(stored);
  // The quotes around [xy] limit the match to whole values; otherwise the x in 'example' would
  // fail the test.
  expect(JSON.stringify(shown)).not.toMatch(/Guitar12|Flute34|"[xy]"/);
  expect(unmasked(shown, stored)).toEqual(stored);

  const edited = { ...shown, Parent: { ...shown.Parent, password: 'Drum5678', email_address: 'c@d.example' } };
  expect(unmasked(edited, stored).Parent).toEqual({
    ...stored.Parent,
    password: 'Drum5678',
    email_address: 'c@d.example',
  });
});
