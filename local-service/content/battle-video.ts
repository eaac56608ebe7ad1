import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Calls, FileReply, htmlReply, open } from '#local/http/calls';
import { page } from '#local/world/mail';

export const battleVideo: Calls = {
  'GET battle-video': open(() => htmlReply(page('Ready to battle?', "<p>The video is on the service's own site.</p>"))),
  /** The picture is drawn by `tools/assets/battle-papers.mjs`. */
  'GET battle-video-tile.jpg': open(
    () => new FileReply(readFileSync(join(import.meta.dirname, 'battle-video-tile.jpg')), 'image/jpeg'),
  ),
};
