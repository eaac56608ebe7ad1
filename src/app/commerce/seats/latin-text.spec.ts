import { FormControl } from '@angular/forms';
import { latinTextValidator } from './latin-text';

it.each([
  ['Łódź, São Paulo & Zürich (No. 5/3)', 'Łódź, São Paulo & Zürich (No. 5/3)'],
  ['Ｑｕｉｌｖｏ ﬁlms', 'Quilvo films'],
  ['St John’s “Maths Club”', `St John's "Maths Club"`],
  ...['Москва', 'Αθήνα', '北京', '٣', '🎸', '£5', 'Why?', 'a_b'].map((text) => [text, null]),
])('takes "%s" as %s', (text, taken) => {
  const control = new FormControl(text, latinTextValidator());
  expect(control.valid ? control.value : null).toBe(taken);
});
