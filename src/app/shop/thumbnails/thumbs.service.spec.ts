/*
 * Runs the service against a fake worker that the test answers by hand, so that `sent` records the
 * order in which pictures are handed over.
 */
import { TestBed } from '@angular/core/testing';
import { type ThumbReply, type ThumbRequest } from './crop';
import { ThumbsService } from './thumbs.service';

const sent: ThumbRequest[] = [];
let reply: (data: ThumbReply) => void;

class FakeWorker {
  set onmessage(listen: (message: { data: ThumbReply }) => void) {
    reply = (data) => listen({ data });
  }
  postMessage(request: ThumbRequest): void {
    sent.push(request);
  }
}

afterEach(() => vi.unstubAllGlobals());

it('cuts what is near the window before what has been scrolled past, and in the end all of it', async () => {
  vi.stubGlobal('Worker', FakeWorker);
  vi.stubGlobal('OffscreenCanvas', class {});
  vi.stubGlobal('createImageBitmap', () => null);
  const thumbs = TestBed.inject(ThumbsService);
  const results = Array.from({ length: 500 }, (_, place) => thumbs.thumb(`${place}.png`));
  const inWork = sent.length;
  // Each reply makes the service post another request, so `sent` grows during the loop until
  // nothing is waiting.
  for (let done = 0; done < sent.length; done++) reply({ id: sent[done].id, thumb: null, side: 0 });

  expect(await Promise.all(results)).toEqual(results.map(() => null));
  // Four requests went out at once. Then ids above 500 - 60 = 440 come first, which are the places
  // 440 to 459 here.
  const soon = sent.slice(inWork, inWork + 20).map(({ url }) => parseInt(url.split('/').at(-1)!));
  expect(Math.min(...soon)).toBeGreaterThan(400);
  // From the top of the window down.
  expect(soon).toEqual(soon.toSorted((a, b) => a - b));
});
