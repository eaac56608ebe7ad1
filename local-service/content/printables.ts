/*
 * Draws a printable anew for each request: the file name's first part picks it by slug, and the
 * ending picks PNG or PDF.
 */
import { type Call, type Calls, FileReply, Refusal, open } from '#local/http/calls';
import { printables, slugOf } from '#local/resources/printables';
import { png } from '#local/tournaments/artwork';
import { printed } from '#local/tournaments/printing';

export const printableFiles: Calls = {
  'GET printables/:file': open(async ({ params }: Call) => {
    const [slug, ending] = params['file']!.split('.');
    const printable = printables.find((candidate) => slugOf(candidate) === slug);
    const drawing = printable?.draw(printable.name);
    if (drawing && ending === 'png') return new FileReply(await png(drawing, 428), 'image/png');
    if (drawing && ending === 'pdf') return new FileReply(await printed(drawing), 'application/pdf');
    // An unknown slug leaves no drawing, so it ends here just as an unknown ending does.
    throw new Refusal(404, { error: 'invalidId' });
  }),
};
