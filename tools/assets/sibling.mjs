// The sign-in page of the sibling product. Run: npx node tools/assets/sibling.mjs
import { colour, svg, write } from './elements.mjs';

const dark = '#123940';
/**
 * The sign is drawn around the point 0 0, which the group moves to the middle of the disc, and is
 * white unless it says otherwise. The shadow is the same shape 4 lower, and ends at 70 of the 72
 * available.
 */
const panel = (sign) =>
  svg(
    420,
    72,
    `<rect x="2" y="6" width="416" height="64" rx="32" fill="#000" opacity=".250"/><rect x="2" y="2" width="416" height="64" rx="32" fill="#fff"/><circle cx="36" cy="34" r="25" fill="${colour.teal}"/><g transform="translate(36 34)" fill="#fff">${sign}</g>`,
  );

write(
  'images/cogwick_username_form_field_panel.svg',
  panel('<circle cy="-6" r="7"/><path d="M-13 13c0-8 5-11 13-11s13 3 13 11z"/>'),
);
// The shackle needs its own `fill="none"`, or the group's white would fill the arch. Its ends
// reach 1 into the body, so no gap shows.
write(
  'images/cogwick_password_form_field_panel.svg',
  panel(
    '<path fill="none" stroke="#fff" stroke-width="4" d="M-6-2v-5a6 6 0 0 1 12 0v5"/><rect x="-11" y="-3" width="22" height="16" rx="3"/>',
  ),
);
// The lighter disc lies 5 above the darker one, which leaves a rim below, and the arrow is centred
// on the upper disc.
write(
  'images/cogwick_next_button_green.svg',
  svg(
    96,
    96,
    `<circle cx="48" cy="51" r="44" fill="#1f7439"/><circle cx="48" cy="46" r="44" fill="#43b649"/><path fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round" d="M26 46h42M52 28l18 18-18 18"/>`,
  ),
);
// The stroke comes last so that it crosses the eye.
write(
  'images/cogwick_hide_password_icon.svg',
  svg(
    32,
    32,
    `<path fill="none" stroke="${dark}" stroke-width="2.600" stroke-linejoin="round" d="M3 16c4-7 8-9 13-9s9 2 13 9c-4 7-8 9-13 9s-9-2-13-9z"/><circle cx="16" cy="16" r="4.500" fill="${dark}"/><path stroke="${dark}" stroke-width="2.600" stroke-linecap="round" d="M6 27 26 5"/>`,
  ),
);
