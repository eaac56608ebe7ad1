import { type Calls, type Call, FileReply, Refusal, open } from '#local/http/calls';
import { page } from '#local/world/mail';

export const content: Calls = {
  'GET maintenance-banner.json': open(() => ({ active: false, windows: [] })),
  /** Pages outside the client that its menus lead to. */
  'GET help/:topic?': open(
    ({ params }: Call) => new FileReply(page('Help centre', `<p>${topic(params['topic'])}</p>`), html),
  ),
  'GET cookie-policy': open(
    () => new FileReply(page('Cookie policy', "<p>It stands on the service's own site.</p>"), html),
  ),
  'GET game-types-video': open(
    () => new FileReply(page('Game types', "<p>The video is on the service's own site.</p>"), html),
  ),
  'GET tournaments-video': open(
    () => new FileReply(page('A guide to tournaments', "<p>The video is on the service's own site.</p>"), html),
  ),
  'GET tumblecount': open(
    () => new FileReply(page('Tumblecount', '<p>Counting games on a site of their own.</p>'), html),
  ),
  'GET cindervale-stories': open(() => new FileReply(page('Cindervale stories', '<p>Stories to listen to.</p>'), html)),
  'GET shop/:topic?': open(() => new FileReply(page('Shop', '<p>Nothing is sold on this machine.</p>'), html)),
};

const html = 'text/html; charset=utf-8';

function topic(name = 'schools'): string {
  if (!/^[a-z-]+$/.test(name)) throw new Refusal(404, { error: 'invalidId' });
  return `The articles for ${name} live on the service's own site.`;
}
