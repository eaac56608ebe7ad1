// Icons: one list that gives each name its drawing, either a glyph of the Material Design Icons set or one of our own.
// Run: npx node tools/assets/icons.mjs
import { battleBadges, faceBadges } from './badges.mjs';
import { colour, glyph, lettering, star, textWidth, write } from './elements.mjs';

/** The name of each icon with its glyph, and with a colour where the name promises one. */
const glyphs = `
arrow_up arrow-up
arrow_down arrow-down
account_circle account-circle
copyHours calendar-clock
search magnify
close close
danger alert-octagon ${colour.red}
download download
lock lock
remove minus
left-arrow arrow-left
right-arrow arrow-right
separate_arrow arrow-split-vertical
combine_arrow arrow-collapse-horizontal
done check
download_grey download ${colour.grey}
invalid close-octagon ${colour.red}
more_vert dots-vertical
more dots-horizontal
undo undo
file_download file-download
download-heatmap-icon table-arrow-down
double_arrow chevron-double-right
fullscreen fullscreen
fullscreen2 arrow-expand-all
fullscreen_exit fullscreen-exit
csv file-delimited
csv2 file-delimited-outline
print printer
printer printer
file_upload file-upload
link link-variant
close_circle close-circle
checked_circle check-circle
build wrench
autorenew autorenew
refresh refresh
reload reload
drag_handle drag-horizontal-variant
chevron_down chevron-down
expand_more chevron-down
left-chevron chevron-left
right-chevron chevron-right
chevron_right chevron-right
clock_on clock-outline
clock_off clock-remove-outline
info information
info_black information ${colour.ink}
cog cog
settings cog
gears cogs
user account
username account-outline
users account-multiple
ungrouped account-question
password form-textbox-password
email email
emails email-multiple
mail_outline email-outline
external-link open-in-new
launch open-in-new
zoom_in magnify-plus-outline
zoom_out magnify-minus-outline
classes google-classroom
table-grid table
line-chart chart-line
pie-chart chart-pie
bar-chart chart-bar
graph chart-areaspline
certificate certificate
pdf file-pdf-box
wall-chart chart-box
plus plus
exclamation-mark exclamation-thick
exclamation-mark-red exclamation-thick ${colour.red}
presentation presentation
presentation2 presentation-play
warning alert
warning-triangle alert-outline
warning-icon alert-circle
warning_diamond_red alert-rhombus ${colour.red}
notifications bell
triangle triangle
loading_circle loading
padlock lock-outline
sound volume-high
mic microphone
mics microphone-variant
mute volume-mute
view eye
eye eye
eyes eye-outline
share share-variant
eyedropper eyedropper-variant
cookie cookie
trophy trophy
trophy2 trophy-variant
trophy-blue trophy ${colour.blue}
tournaments trophy-outline
tournaments-bolt lightning-bolt-circle
edit pencil
edit_black pencil ${colour.ink}
mode_edit pencil-outline
chat chat
live-chat forum
screenshot monitor-screenshot
dashboard view-dashboard
dashboard2 view-dashboard-variant
menu menu
mobile cellphone
playlist playlist-music
folder folder
file file
abacus abacus
home home
store store
shop shopping
setup tune
ticket ticket
worksheet file-document-edit
singer account-music
singer2 microphone-variant
logout logout
exit exit-to-app
guitar-electric guitar-electric
guitar guitar-acoustic
details card-account-details
me account-star
bands account-group
band account-group
band2 account-group-outline
play_game controller
play_circle play-circle
arrow_back arrow-left
arrow_forward arrow-right
back arrow-left-circle
cogwick_back_arrow arrow-left-thick
social-care hand-heart
switch swap-horizontal
dv_admin shield-account
dv_data database
dv_download cloud-download
dv_how-it-works help-circle
dv_interactive-tools gesture-tap-button
dv_playlist playlist-play
dv_purchases cart
dv_stats chart-box-outline
dv_custom-leaderboards podium-gold
dv_tables-sessions table-clock
dv_worksheets file-document-multiple
dv_cogwick_padlock lock-open-variant
dv_cogwick_me account-circle-outline
dv_cogwick_goal flag-checkered
dv_help_centre lifebuoy
dv_online_training laptop-account
dv_hello hand-wave
audio-stories book-music
certificate-hub certificate-outline
colleagues account-tie
organisation domain
star star
star-open star-outline
group account-multiple-outline
add-user-button account-plus
create-group-button account-multiple-plus
withdraw account-minus
delete delete
delete_outline delete-outline
delete-forever delete-forever
auto-delete delete-clock
ufo ufo
teacher human-male-board
whiteboard projector-screen
man-waving-arm human-greeting-variant
label label
label_outline label-outline
name-tag badge-account-horizontal
duplicate content-duplicate
content_copy content-copy
wand_stars auto-fix
earth earth
speedo speedometer
headphones headphones
game-headphones headphones
playoff tournament
touch gesture-tap
correct check-bold ${colour.green}
incorrect close-thick ${colour.red}
game-info information-outline
play-again replay
stopwatch timer
timer timer-outline
crossed close-thick
detail text-box-outline
background image
backgrounds image-multiple
calendar calendar
add-document file-plus
vpn_key key-variant
filter_list filter-variant
filter_list_off filter-variant-remove
shop-filter filter
view_list view-list
access_time clock-time-four-outline
place map-marker
credit-card credit-card
card-details credit-card-check
school school
university bank
discount sale
tick check
tick2 check-bold
check check
tick_filled check-decagram
offline wifi-off
invert_colour invert-colors
priority priority-high
volume_on volume-high
volume_on2 volume-medium
volume_off volume-off
volume_off2 volume-variant-off
gender gender-male-female
circle circle
smileys emoticon-happy
lightningbolts lightning-bolt
flowers flower
crosses plus-thick
mic-problems microphone-question
microphone microphone
microphone_off microphone-off
trial clock-star-four-points
move-item cursor-move
phone phone
music music
hand-b hand-front-right
hand2 hand-okay
pick guitar-pick
rapper account-voice
hat hat-fedora
fight sword-cross
vorler human-handsup
contacts contacts
diploma certificate
white-star star ${colour.white}
cross close
hair2 content-cut
shirt tshirt-crew
shirt2 tshirt-v
shirt3 tshirt-crew-outline
mustache mustache
facial mustache
amp amplifier
shades sunglasses
glasses glasses
accessories bow-tie
camera camera
poster post
pets paw
objects shape
lips lipstick
makeup brush
skin palette
head head
clothing hanger
outfits wardrobe
tops tshirt-v-outline
other dots-horizontal-circle
instruments piano
play play
pause pause
encrypted shield-lock
more-info information-variant
never-sell cash-remove
right-forgotten account-remove
secure-servers server-security
share-data share-all
circle_check check-circle ${colour.green}
`;

/**
 * The fill on the root is inherited, so a part without its own fill takes the text colour where
 * the SVG stands inline, while a part with a fill keeps it. The box is square; wordmark passes its
 * own size.
 */
const shape = (body, box = 24) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${box} ${box}" fill="currentColor">${body}</svg>\n`;
const rect = (x, y, width, height, fill, rx = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}"${rx ? ` rx="${rx}"` : ''}/>`;
const disc = (fill, r = 10, cx = 12, cy = 12) => `<circle cx="${cx}" cy="${cy}" r="${r}" fill="${fill}"/>`;

/** A mark with letters, in place of other companies' logos. */
const lettered = (text, fill) =>
  shape(
    rect(2, 2, 20, 20, fill, 5) +
      lettering(text, {
        x: 12,
        y: text.length > 1 ? 15.6 : 16.7,
        size: text.length > 1 ? 10 : 13,
        weight: 800,
        fill: '#fff',
      }),
  );

/** A product's name. Its v, if it has one, may have a colour of its own. */
const wordmark = (text, fill, accent = fill) => {
  const size = 24;
  const width = Math.ceil(textWidth(text, size));
  // The box is as high as the word is wide, so the line of 24 has to be pushed down to the middle:
  // a width of 100 gives a top of 38 and a baseline of 56.
  const top = (width - size) / 2;
  // Without a v the cut falls at the end, which leaves the whole word in the first part and two
  // empty ones. With 'quilvo' it falls at 4 and gives 'quil', 'v' and 'o'.
  const cut = text.indexOf('v') < 0 ? text.length : text.indexOf('v');
  const parts = [text.slice(0, cut), text.slice(cut, cut + 1), text.slice(cut + 1)];
  let x = 0;
  return shape(
    parts
      .map((part, i) => {
        // Only the part at index 1 can be the v, so it takes the accent. An empty part stays an
        // empty string and adds nothing to the join. The anchor has to be "start", as x is a left
        // edge here and not a middle.
        const drawn = part && lettering(part, { x, y: top + 18, size, anchor: 'start', fill: i === 1 ? accent : fill });
        // Moves on only after the part is drawn. Size and default weight are the same as for the
        // lettering, or the parts would overlap or gape.
        x += part ? textWidth(part, size) : 0;
        return drawn;
      })
      .join(''),
    width,
  );
};

/** Fields of a heat map in one colour family. */
const heatmap = (tones) =>
  shape(
    Array.from({ length: 16 }, (_, i) =>
      rect(
        2 + (i % 4) * 5.2,
        2 + Math.floor(i / 4) * 5.2,
        4.4,
        4.4,
        tones[(i * 7 + Math.floor(i / 4)) % tones.length],
        1,
      ),
    ).join(''),
  );

/** Flags are drawn on a field of 22 by 15, a little inside the icon's box. */
const flag = (body) => shape(`<g transform="translate(1 4.500)">${body}</g>`);
/**
 * Sizes are shares of w and h, so the same drawing fills the whole British flag at 22 by 15 and
 * the corner of the Australian one at 11 by 7.5.
 */
const union = (w, h) => {
  // Two six-sided bands from corner to corner, the second a mirror image of the first. Each takes
  // the given width along the top and bottom edges and 0.7 of it down the sides, close to the
  // flag's proportion of 15 to 22, so its edges run nearly parallel to the diagonal.
  const diagonal = (width, fill) =>
    `<path fill="${fill}" d="M0 0h${width}L${w} ${h - width * 0.7}V${h}h-${width}L0 ${width * 0.7}zM${w} 0h-${width}L0 ${h - width * 0.7}V${h}h${width}L${w} ${width * 0.7}z"/>`;
  // Later shapes cover earlier ones: field, white diagonals, red diagonals, white cross, red
  // cross. At a width of 22 the upright white bar runs from 8.8 to 13.2 and the red one from 9.79
  // to 12.21, which leaves a white rim of about 1 at each side.
  return (
    rect(0, 0, w, h, '#1f3a93') +
    diagonal(w * 0.13, '#fff') +
    diagonal(w * 0.05, '#d32f2f') +
    rect(w * 0.4, 0, w * 0.2, h, '#fff') +
    rect(0, h * 0.34, w, h * 0.32, '#fff') +
    rect(w * 0.445, 0, w * 0.11, h, '#d32f2f') +
    rect(0, h * 0.41, w, h * 0.18, '#d32f2f')
  );
};
/**
 * Splits the field of 22 by 15 evenly among the tones, as columns when upright and otherwise as
 * rows from the top. Three upright tones are each 7.33 wide.
 */
const bands = (tones, upright = false) =>
  tones
    .map((tone, i) =>
      upright
        ? rect((22 / tones.length) * i, 0, 22 / tones.length, 15, tone)
        : rect(0, (15 / tones.length) * i, 22, 15 / tones.length, tone),
    )
    .join('');
const uk = flag(union(22, 15));
/**
 * Even stripes are red, so the first and the last of the 13 both are. The blue field is 8.08 high
 * because seven stripes of 15 / 13 come to 8.077. Its dots form three rows of four, with centres
 * from 1.4 to 8.6 across and 1.6 to 6.4 down.
 */
const us = flag(
  bands(Array.from({ length: 13 }, (_, i) => (i % 2 ? '#fff' : '#c62828'))) +
    rect(0, 0, 10, 8.08, '#1f3a93') +
    Array.from({ length: 12 }, (_, i) => disc('#fff', 0.55, 1.4 + (i % 4) * 2.4, 1.6 + Math.floor(i / 4) * 2.4)).join(
      '',
    ),
);
const uae = flag(
  rect(0, 0, 22, 5, '#2e7d32') + rect(0, 5, 22, 5, '#fff') + rect(0, 10, 22, 5, '#111') + rect(0, 0, 6, 15, '#d32f2f'),
);
const wales = flag(
  rect(0, 0, 22, 7.5, '#fff') +
    rect(0, 7.5, 22, 7.5, '#2e7d32') +
    `<path fill="#c62828" d="M3 6.500 6 4l1.500.300L8 3l1 1.400 1.500.600-.700 1.200L12 7l1.500-4.500 1 1.500 1.500-1 .300 1.800 1.700.200-1.500 1.500 1 1.500 1.500-.800 1.500 1.300-2-.200-1 1.500 1 2h-1.500L15 10H11l-1 2.500H8.500l.500-3L6.500 8 5 10 3.500 9.500 5.300 7.200 4.500 6z"/>`,
);

/** Speech bubble with its tail at a side. */
const bubble = (tail) => shape(`${rect(3, 4, 18, 14, 'currentColor', 3)}<path d="${tail}"/>`);
const note = `<path fill="${colour.limeShade}" d="M10 7v6.300a2.300 2.300 0 1 0 1.500 2.200V10l4-1v3.300a2.300 2.300 0 1 0 1.500 2.200V5.500z"/>`;
/** The edge of golden things, by which they also show on yellow. */
const goldEdge = '#8a5600';
/**
 * Discs go from large to small, so that each leaves a rim of the one below: 0.8 of the dark gold,
 * then 1.6 of the coin's own edge. The bolt takes the edge colour to stand out from the face.
 */
const coin = (face, edge) =>
  disc(goldEdge) +
  disc(edge, 9.2) +
  disc(face, 7.6) +
  `<path fill="${edge}" d="M13.300 6.500 8 13h3.300l-.700 4.500L16 11h-3.400z"/>`;
/**
 * The highlight sits up and to the left, and its place and size follow the radius, so the nose
 * looks the same at 1.3 as at 9.
 */
const redNose = (x, y, r) =>
  disc('#d32f2f', r, x, y) +
  `<ellipse cx="${x - r * 0.35}" cy="${y - r * 0.4}" rx="${r * 0.25}" ry="${r * 0.18}" fill="#fff" opacity=".800"/>`;
/**
 * The nose is drawn last, 0.6 below the centre of the face, and the eyes sit 1.2 above that
 * centre. These offsets are fixed, so a change to the radius of 4.6 means changing them too.
 */
const noseFace = (x, fill, y = 12) =>
  disc(fill, 4.6, x, y) +
  disc(colour.ink, 0.6, x - 1.7, y - 1.2) +
  disc(colour.ink, 0.6, x + 1.7, y - 1.2) +
  redNose(x, y + 0.6, 1.3);
/**
 * The middle face comes last and stands 3 higher, so it overlaps the two at the sides: its centre
 * is about 6.9 from theirs, while two radii add up to 9.2.
 */
const noseFaces = noseFace(5.8, colour.amber, 13) + noseFace(18.2, colour.lilac, 13) + noseFace(12, colour.lime, 10);
/**
 * Repeats the centres of the three faces with a radius larger by 1, which shows as a white rim
 * when it is drawn beneath them. Whoever moves a face has to move its disc here too.
 */
const noseOutline = [
  [5.8, 13],
  [18.2, 13],
  [12, 10],
]
  .map(([x, y]) => disc('#fff', 5.6, x, y))
  .join('');
const sticks =
  '<path fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" d="m4 20 14-14M20 20 6 6"/><circle cx="18.500" cy="5.500" r="2"/><circle cx="5.500" cy="5.500" r="2"/>';
const mouth =
  '<path d="M3 11c3-1 5-4 7-4 1 0 1.500.700 2 .700S13 7 14 7c2 0 4 3 7 4-2 4-5 6.500-9 6.500S5 15 3 11zm3.500.500c3 1 8 1 11 0-3-.700-8-.700-11 0z"/>';

/**
 * Maps each file name to a finished SVG. It is filled in three steps: this literal, then the
 * languages, then the glyphs, which take only names still free. The two spreads at the end win
 * over an equal name above them. The helpers pair, crossed and mirrored can be called here
 * although they stand further down, as function declarations are hoisted.
 */
const drawings = {
  // Other companies and services
  apple: lettered('a', colour.ink),
  amazon: lettered('am', colour.orange),
  google: lettered('G', colour.blue),
  microsoft: lettered('M', colour.teal),
  wonde2: lettered('W', colour.violet),
  mylogin: lettered('ML', colour.navy),
  twitter: lettered('t', colour.grey),
  facebook: lettered('f', colour.grey),
  twitter_contact: lettered('t', colour.blue),
  facebook_contact: lettered('f', colour.navy),
  instagram: lettered('in', colour.pink),
  pinterest: lettered('P', colour.red),
  youtube: shape(rect(1, 4, 22, 16, colour.red, 4) + '<path fill="#fff" d="M9.500 8v8l7-4z"/>'),
  // Our own names
  'qlvo-logo-color': wordmark('quilvo', colour.purple, colour.limeShade),
  'qlvo-logo-grey': wordmark('quilvo', colour.grey),
  'qlvo-logo-white': wordmark('quilvo', colour.white),
  'cogwick-logo-color': wordmark('cogwick', colour.teal),
  'cogwick-logo-grey': wordmark('cogwick', colour.grey),
  'cogwick-logo-white': wordmark('cogwick', colour.white),
  'dv-main-mono-white-logo': wordmark('dranvel', colour.white),
  'dv-main-colour-logo': wordmark('dranvel', colour.purple, colour.pink),
  'qlvo-heatmap': heatmap(['#2e9e4f', '#8bc34a', '#ffb300', '#e57373']),
  'cogwick-heatmap': heatmap(['#00a6a6', '#66c9c9', '#b2e2e2', '#1f3a93']),
  'stat-bolt-on-logo': shape(
    '<path d="M3 12h4v9H3zM10 15h4v6h-4zM17 9h4v12h-4z"/><path fill="#e91e63" d="M13.500 1 7 9h4l-1.500 5L16 6.500h-4z"/>',
  ),
  'championship-trophy-v1': shape(
    `<path fill="${colour.amber}" stroke="${goldEdge}" stroke-width=".8" d="${glyph('trophy-award')}"/>`,
  ),
  // Coins, dots and bubbles
  coin: shape(coin(colour.yellow, colour.amber)),
  'game-coin': shape(coin(colour.yellow, colour.amber)),
  coins: shape(
    [
      [8.5, 9],
      [15.5, 15],
    ]
      .map(([x, y]) => disc(goldEdge, 7.6, x, y) + disc(colour.amber, 6.9, x, y) + disc(colour.yellow, 5.4, x, y))
      .join(''),
  ),
  green_circle: shape(disc(colour.green)),
  red_circle: shape(disc(colour.red)),
  'top-speech-bubble': bubble('M9 5l3-4 3 4z'),
  'left-speech-bubble': bubble('M4 8l-4 3 4 3z'),
  'right-speech-bubble': bubble('m20 8 4 3-4 3z'),
  // Music and play
  drummer: shape(
    '<ellipse cx="12" cy="12" rx="9" ry="3.500"/><path d="M3 14c2 3 16 3 18 0v5c-2 3.500-16 3.500-18 0z"/><path fill="none" stroke="currentColor" stroke-width="1.600" stroke-linecap="round" d="m3 3 7 6M21 3l-7 6"/>',
  ),
  drumsticks: shape(sticks),
  guitars: pair('guitar-electric'),
  'battle-guitars': crossed('guitar-electric'),
  'battle-of-the-classes': shape(
    '<path d="M12 1 21 4v7c0 6-4 10-9 12C7 21 3 17 3 11V4zm1.500 4L8 13h3.500L10 19l6-8h-3.500z"/>',
  ),
  'singer-reverse': mirrored('account-music'),
  portholes: shape(
    '<path fill-rule="evenodd" d="M12 2a10 10 0 1 1 0 20 10 10 0 0 1 0-20zm0 4.500a5.500 5.500 0 1 0 0 11 5.500 5.500 0 0 0 0-11z"/>' +
      disc('currentColor', 3.6),
  ),
  whale: shape(
    '<path d="M2 12c0-3 4-5 8.500-5 5 0 7 4 9 4 1 0 1.300-1 1-2.300C19 8.500 18 7 18 5.500c1.500 0 2.500.600 3 1.500.500-1 1.500-1.500 3-1.500 0 2-1 3-2.300 3.400C22.500 15 18 19 11 19c-5.500 0-9-3-9-7zm5-1.200a1.100 1.100 0 1 0 0 2.200 1.100 1.100 0 0 0 0-2.200z"/><path fill="none" stroke="currentColor" stroke-width="1.400" stroke-linecap="round" d="M9 5V3.500M9 3.500C9 2 7 2 6.500 3M9 3.500C9 2 11 2 11.500 3"/>',
  ),
  // The avatar's wardrobe
  mouth: shape(mouth),
  'mouth-store': shape(mouth),
  leg: shape('<path d="M7 2h7l-1 9 1 6 5 2c1.500.600 2 3 1 3H8l-.500-5z"/>'),
  trousers: shape('<path d="M6 2h12l2 20h-5.500L12 9 9.500 22H4z"/>'),
  bottoms: shape('<path d="M5 4h14l2 12h-7.500L12 10l-1.500 6H3z"/>'),
  nose: shape(
    '<path d="M10 3h4l.500 7c.300 2 3.500 4 3.500 6.500 0 2-2 3-3.500 2.500-.700 1-1.500 1.500-2.500 1.500S10.200 20 9.500 19C8 19.500 6 18.500 6 16.500 6 14 9.200 12 9.500 10z"/>',
  ),
  hair: shape(
    '<path d="M4 15C2 7 6 2 12 2s10 5 8 13c-1-3-2-5-4-6-3 1.500-7 1.500-9 .500-1.500 1-2.500 3-3 5.500z"/><path opacity=".350" d="M6 13c1-1.500 1.500-2.500 2-3 2.500.800 5.500.500 8-.500 1 1 1.500 2.500 2 4 0 5-2.500 8.500-6 8.500s-6-4-6-9z"/>',
  ),
  'hair-store': shape('<path d="M3 21V11c0-6 4-9 9-9s9 3 9 9v10h-4V11c-3-.500-6-2-7-4-.500 2-1.500 3.500-3 4v10z"/>'),
  banners: shape(
    '<path d="M2 4c6 3 14 3 20 0v1.500l-1.500.700L18 13l-2.500-5.500-2 .300L12 14l-1.500-6.200-2-.300L6 13 3.500 6.200 2 5.500z"/>',
  ),
  // Red nose day
  'red-nose': shape(redNose(12, 12, 9)),
  'red-nose-bordered': shape(disc('#fff', 11) + redNose(12, 12, 9)),
  'red-nose-chars': shape(noseFaces),
  'red-nose-chars-white-stroke': shape(noseOutline + noseFaces),
  'red-nose-event-logo': shape(star(12, 12, 11.5, colour.yellow, 12, 0.82) + redNose(12, 12, 5.5)),
  // Flags
  flag_uk: uk,
  uk_flag: uk,
  flag_us: us,
  us_flag: us,
  flag_uae: uae,
  uae_flag: uae,
  cy_flag: wales,
  en_flag: flag(rect(0, 0, 22, 15, '#fff') + rect(9.5, 0, 3, 15, '#d32f2f') + rect(0, 6, 22, 3, '#d32f2f')),
  flag_france: flag(bands(['#1f3a93', '#fff', '#d32f2f'], true)),
  flag_spain: flag(rect(0, 0, 22, 15, '#c62828') + rect(0, 3.75, 22, 7.5, '#fbc02d')),
  flag_aus: flag(
    rect(0, 0, 22, 15, '#1f3a93') +
      union(11, 7.5) +
      star(5.5, 11.3, 2, '#fff', 7) +
      [
        [16.5, 2.6],
        [19.3, 5.6],
        [13.9, 6.4],
        [16.5, 12],
      ]
        .map(([x, y]) => star(x, y, 1.2, '#fff', 7))
        .join(''),
  ),
  ...battleBadges,
  ...faceBadges,
};

const languages = {
  en: 'EN',
  'en-GB': 'GB',
  'en-US': 'US',
  'ar-SA': 'AR',
  'cy-GB': 'CY',
  'fr-FR': 'FR',
  'ro-RO': 'RO',
  'es-ES': 'ES',
  'de-DE': 'DE',
  'pl-PL': 'PL',
  'pt-PT': 'PT',
  'so-SO': 'SO',
  'sv-SE': 'SV',
  'uk-UA': 'UK',
  'nl-NL': 'NL',
  'ku-TR': 'KU',
};
/**
 * With 16 languages for 8 tones each tone serves twice: 'de-DE' at index 8 gets the purple of 'en'
 * at index 0. The letters on them are white, so a new tone has to be dark. A language put in the
 * middle of the list recolours those after it.
 */
const tones = [colour.purple, colour.navy, '#b01249', '#1f7439', '#a64b00', '#006f73', '#5a2ca8', '#9c1f1f'];
Object.entries(languages).forEach(([code, text], i) => {
  drawings[`i18n_vo_${code}`] = shape(
    disc(tones[i % tones.length], 11) + lettering(text, { x: 12, y: 15.3, size: 9.2, weight: 800, fill: '#fff' }),
  );
});

/**
 * The glyph is shrunk to 20.4 and drawn twice, 7.5 apart. The two boxes run from -2 to 18.4 and
 * from 5.5 to 25.9, so an outline that reaches the outer edge of its box falls outside the icon's
 * 24.
 */
function pair(name) {
  const d = glyph(name);
  return shape(
    `<path d="${d}" transform="translate(-2 2) scale(.850)"/><path d="${d}" transform="translate(5.500 2) scale(.850)"/>`,
  );
}
/**
 * The matrix turns x into 24 - x: a point at 5 lands at 19. The shift by 24 is needed, as a bare
 * flip would put the glyph to the left of the box. The result is a path without its SVG, so that
 * crossed can lay it over another.
 */
function reflection(name) {
  return `<path d="${glyph(name)}" transform="matrix(-1 0 0 1 24 0)"/>`;
}
function mirrored(name) {
  return shape(reflection(name));
}
/** A glyph and its reflection, one over the other. */
function crossed(name) {
  return shape(`<path d="${glyph(name)}"/>${reflection(name)}`);
}

// The list begins and ends with a line break. Without the trim there would be an empty line with
// no glyph to look up, and the run would stop there.
for (const line of glyphs.trim().split('\n')) {
  // Lines are split at single spaces, so a doubled space would shift the glyph's name. A line
  // without a colour leaves fill undefined.
  const [name, from, fill] = line.split(' ');
  // A name that is already drawn keeps its drawing, and its glyph isn't even read. The same goes
  // for a name listed twice: the first line counts. A glyph that the icon set lacks throws here,
  // before the loop below has written anything. Without a fill the path takes the text colour from
  // shape.
  drawings[name] ??= shape(`<path${fill ? ` fill="${fill}"` : ''} d="${glyph(from)}"/>`);
}
// Has to come after all three steps that fill the drawings. On the way out, write cuts long
// decimals, so a stripe 1.1538 high becomes 1.15, and drops the spaces between tags.
for (const [name, drawing] of Object.entries(drawings)) write(`icons/${name}.svg`, drawing);

/**
 * These go to a folder of their own and get a fixed purple, so they don't follow the text colour
 * as plain icons do.
 */
const noticeIcons = {
  'close-button': 'close-circle',
  'data-icon': 'database-lock',
  'id-card-icon': 'card-account-details',
  'email-icon': 'email',
  'magnifying-glass-icon': 'magnify',
  'calendar-icon': 'calendar-month',
  'megaphone-icon': 'bullhorn',
};
for (const [name, from] of Object.entries(noticeIcons)) {
  write(`privacy-notice/${name}.svg`, shape(`<path fill="${colour.purple}" d="${glyph(from)}"/>`));
}
// Counts names and not pictures: 'flag_uk' and 'uk_flag' are two, and the notice icons, which
// never enter drawings, are left out.
console.log(`${Object.keys(drawings).length} icons`);
