import { layerPicture } from '#local/avatar/pictures';
import { type Call, type Calls, FileReply, Refusal, open } from '#local/http/calls';

/** Files and pages that the legacy host serves besides its functions. */
export const legacyWeb: Calls = {
  'GET api/microtimestamp': open(({ world }) => world.now()),
  'GET data_avt/:file': open(async ({ params }: Call) => {
    const picture = await layerPicture(params['file']);
    if (!picture) throw new Refusal(404, { error: 'invalidId' });
    return new FileReply(picture, 'image/png');
  }),
};
