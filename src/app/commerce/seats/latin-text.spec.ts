/*
 * Feeds texts to a form control and checks what the validator leaves in it, with null standing for
 * a refused text.
 */
import { FormControl } from '@angular/forms';
import { latinTextValidator } from './latin-text';

it.each([
  ['Łódź, São Paulo & Zürich (No. 5/3)', 'Łódź, São Paulo & Zürich (No. 5/3)'],
  ['Ｑｕｉｌｖｏ ﬁlms', 'Quilvo films'],
  ['12½ High St, ¾ Mews', '12 1/2 High St, 3/4 Mews'],
  ['O´Hara, D`Arcy', "O'Hara, D'Arcy"],
  ['St John’s “Maths Club”', `St John's "Maths Club"`],
  ...['Москва', 'Αθήνα', '北京', '٣', '🎸', '£5', 'Why?', 'a_b'].map((text) => [text, null]),
])('takes "%s" as %s', (text, taken) => {
  // The control validates on creation, so its value is already the replaced text.
  const control = new FormControl(text, latinTextValidator());
  expect(control.valid ? control.value : null).toBe(taken);
});
