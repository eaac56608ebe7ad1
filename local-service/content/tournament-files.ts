import { type Call, type Calls, FileReply, Refusal, open } from '#local/http/calls';
import { pdf } from '#local/http/documents';
import { certificate, daysOf, hero, png, poster, thumbnail } from '#local/tournaments/artwork';
import { type Tournament, eventWithId, eventWithSlug } from '#local/tournaments/events';
import { packs } from '#local/tournaments/packs';
import { certificates, printed, zipped } from '#local/tournaments/printing';
import { page } from '#local/world/mail';

const missing = () => new Refusal(404, { error: 'invalidId' });
const picture = async (drawing: string, width: number) => new FileReply(await png(drawing, width), 'image/png');
const document = async (drawing: string) => new FileReply(await printed(drawing), 'application/pdf');

const rules = [
  'Taking part is free for schools with a subscription.',
  'Every correct answer in any game mode is one point.',
  'The score of a class or school is the average of its students who play.',
  'Students play for themselves, on their own accounts.',
];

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

/** The pages and files that tournaments link to. */
export const tournamentFiles: Calls = {
  'GET events/:slug': open(({ world, params }: Call) => {
    const event = eventWithSlug(world, params['slug']);
    const content = `<p>${daysOf(event)}</p><ul>${rules.map((rule) => `<li>${rule}</li>`).join('')}</ul>`;
    return new FileReply(
      page(event.name.replaceAll('&', '&amp;').replaceAll('<', '&lt;'), content),
      'text/html; charset=utf-8',
    );
  }),
  'GET events/:slug/:file': open(({ world, params }: Call) => {
    const make = files.get(params['file']!);
    if (!make) throw missing();
    return make(eventWithSlug(world, params['slug']));
  }),
  'GET data_files/:file{competition-page-thumb-.+}': open(({ params }: Call) => {
    const drawing = thumbnail(/thumb-(.+)\.png$/.exec(params['file']!)?.[1] ?? '');
    if (!drawing) throw missing();
    return picture(drawing, 480);
  }),
  'GET certificate-packs/:file': open(({ world, params }: Call) => {
    const pack = [...packs(world).values()].find(({ file, pollsLeft }) => file === params['file'] && pollsLeft <= 0);
    if (!pack) throw missing();
    return certificates(eventWithId(world, pack.eventId), pack.awards, pack.colour, pack.singleFile);
  }),
};
