/*
 * Draws the pictures, PDFs and archives of tournaments on request and builds the small pages
 * around them. The slug in a path is looked up among the world's tournaments and the file name in
 * a table of functions, each of which turns an event into a reply. Staff who choose files go
 * through the same table with a made-up event. An unknown slug or file name ends in a 404.
 */
import { type Call, type Calls, FileReply, Refusal, htmlReply, open } from '#local/http/calls';
import { pdf } from '#local/http/documents';
import { certificate, daysOf, hero, png, poster, thumbnail, purple, svg, trophy } from '#local/tournaments/artwork';
import { type Tournament, eventWithId, live, tournaments } from '#local/tournaments/events';
import { packs } from '#local/tournaments/packs';
import { certificates, printed, zipped } from '#local/tournaments/printing';
import { escaped, page } from '#local/world/mail';

const missing = () => new Refusal(404, { error: 'invalidId' });
const picture = async (drawing: string, width: number) => new FileReply(await png(drawing, width), 'image/png');
const document = async (drawing: string) => new FileReply(await printed(drawing), 'application/pdf');

const rules = [
  'Taking part is free for schools with a subscription.',
  'Every correct answer in any game mode is one point.',
  'The score of a class or school is the average of its students who play.',
  'Students play for themselves, on their own accounts.',
];

/**
 * An entry added here is at once listed by folderFiles() and served both for a real event and for
 * the made-up one. The text in social-pack.zip replaces the dates that the other hero picture
 * shows.
 */
const files = new Map<string, (event: Tournament) => FileReply | Promise<FileReply>>([
  ['hero.png', (event) => picture(hero(event, daysOf(event)), 1440)],
  ['poster.png', (event) => picture(poster(event, daysOf(event)), 1190)],
  ['poster.pdf', (event) => document(poster(event, daysOf(event)))],
  ['certificate.png', (event) => picture(certificate(event), 1190)],
  ['certificate-reduced.png', (event) => picture(certificate(event, true), 1190)],
  ['certificate.pdf', (event) => document(certificate(event))],
  [
    'terms.pdf',
    (event) => new FileReply(pdf('Terms and conditions', [event.name, daysOf(event), '', ...rules]), 'application/pdf'),
  ],
  [
    'social-pack.zip',
    async (event) =>
      zipped({
        'wide.png': await png(hero(event, 'We are taking part!'), 1200),
        'square.png': await png(hero(event, 'We are taking part!', 600, 600), 1080),
      }),
  ],
]);

/**
 * These need no event, so they are served only under data_files and not below an event's slug.
 */
const prizes = new Map([
  ['amazon-prize.png', () => picture(svg(160, 160, purple, trophy(80, 30, 1)), 480)],
  ['certificate-prize.png', () => picture(certificate({ name: 'Quilvo' }), 480)],
]);

/** Names of the files that staff can choose for an event. */
export const folderFiles = (): string[] => [...files.keys(), ...prizes.keys()].map((name) => `qlvo-events-${name}`);

/** The event to which a file belongs. It may be a draft, since staff look at the files before they publish it. */
function eventOf({ world, params }: Call): Tournament {
  const event = [...tournaments(world).values()].find(({ slug }) => slug === params['slug']);
  if (!event) throw missing();
  return event;
}

/**
 * Escapes the title only. The content is taken as finished markup, so callers must escape any
 * names they put into it.
 */
const sitePage = (title: string, content: string) => htmlReply(page(escaped(title), content));
const brochureLink = ({ name, slug }: Tournament) =>
  `<a href="/content/events/${encodeURIComponent(slug)}">${escaped(name)}</a>`;

/** The pages and files that tournaments link to. */
export const tournamentFiles: Calls = {
  'GET events/:slug': open((call: Call) => {
    const event = eventOf(call);
    const content = `<p>${daysOf(event)}</p><ul>${rules.map((rule) => `<li>${rule}</li>`).join('')}</ul>`;
    return sitePage(event.name, content);
  }),
  'GET quilvo/events': open(({ world }: Call) => {
    // An event is listed only while it is live and has a brochure address. One without infoPage2
    // counts as not hidden.
    const listed = [...tournaments(world).values()].filter(
      (event) => event.state === live && event.brochureUrl && !(event['infoPage2'] as { hidden?: boolean })?.hidden,
    );
    return sitePage('Events', `<ul>${listed.map((event) => `<li>${brochureLink(event)}</li>`).join('')}</ul>`);
  }),
  'GET quilvo/wp-admin/post.php': open(({ world, query }: Call) => {
    const event = eventWithId(world, query['post']);
    return sitePage('Page editor', `<p>The page of ${brochureLink(event)} is edited on the service's own site.</p>`);
  }),
  'GET data_files/:file{qlvo-events-.+}': open(({ world, params }: Call) => {
    // "qlvo-events-hero.png" becomes "hero.png", the key in the tables. This undoes the prefix
    // that folderFiles() adds.
    const name = params['file']!.replace('qlvo-events-', '');
    const make = prizes.get(name) ?? files.get(name);
    if (!make) throw missing();
    // No event has these files yet: staff choose from them, so they are drawn for a made-up one.
    const now = world.seconds();
    // The event lasts 604,800 seconds, which is seven days. The cast hides that it has just these
    // four fields, so a function in the table that reads another one finds undefined here.
    return make({ name: 'Quilvo Tournament', start: now, end: now + 604_800, tzLocation: 'UTC' } as Tournament);
  }),
  'GET events/:slug/:file': open((call: Call) => {
    const make = files.get(call.params['file']!);
    if (!make) throw missing();
    return make(eventOf(call));
  }),
  'GET data_files/:file{competition-page-thumb-.+}': open(({ params }: Call) => {
    // "competition-page-thumb-drums.png" asks thumbnail() for "drums". A name for which it returns
    // no drawing ends in a 404.
    const drawing = thumbnail(/thumb-(.+)\.png$/.exec(params['file']!)?.[1] ?? '');
    if (!drawing) throw missing();
    return picture(drawing, 480);
  }),
  'GET certificate-packs/:file': open(({ world, params }: Call) => {
    // A pack can be fetched only once its pollsLeft has come down to zero. Until then its file
    // gets the same 404 as an unknown one.
    const pack = [...packs(world).values()].find(({ file, pollsLeft }) => file === params['file'] && pollsLeft <= 0);
    if (!pack) throw missing();
    return certificates(eventWithId(world, pack.eventId), pack.awards, pack.colour, pack.singleFile);
  }),
};
