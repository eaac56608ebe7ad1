/*
 * Answers plain GET requests with fixed content: one with JSON, the others with small HTML pages
 * that page() builds and htmlReply() wraps. Only the help page's text depends on the request,
 * through topic().
 */
import { type Calls, type Call, Refusal, htmlReply, open } from '#local/http/calls';
import { page } from '#local/world/mail';

export const content: Calls = {
  'GET maintenance-banner.json': open(() => ({ active: false, windows: [] })),
  /** Pages outside the client that its menus lead to. */
  'GET help/:topic?': open(({ params }: Call) => htmlReply(page('Help centre', `<p>${topic(params['topic'])}</p>`))),
  'GET cookie-policy': open(() => htmlReply(page('Cookie policy', "<p>It stands on the service's own site.</p>"))),
  'GET game-types-video': open(() => htmlReply(page('Game types', "<p>The video is on the service's own site.</p>"))),
  'GET tournaments-video': open(() =>
    htmlReply(page('A guide to tournaments', "<p>The video is on the service's own site.</p>")),
  ),
  'GET tumblecount': open(() => htmlReply(page('Tumblecount', '<p>Counting games on a site of their own.</p>'))),
  'GET cindervale-stories': open(() => htmlReply(page('Cindervale stories', '<p>Stories to listen to.</p>'))),
  'GET shop/:topic?': open(() => htmlReply(page('Shop', '<p>Nothing is sold on this machine.</p>'))),
};

function topic(name = 'schools'): string {
  // The name goes into the markup as it stands, so only lower-case letters and hyphens may pass:
  // "times-tables" does, while "Year4" ends in a 404.
  if (!/^[a-z-]+$/.test(name)) throw new Refusal(404, { error: 'invalidId' });
  return `The articles for ${name} live on the service's own site.`;
}
