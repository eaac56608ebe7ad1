import { cut, type Cutting, noCutting, type ThumbReply, type ThumbRequest } from './crop';

async function crop(url: string): Promise<Cutting> {
  const answer = await fetch(url);
  if (!answer.ok) return noCutting;
  const picture = await createImageBitmap(await answer.blob());
  const square = cut(picture, (width, height) => new OffscreenCanvas(width, height));
  picture.close();
  if (!square) return noCutting;
  // The address is made here in the worker, so that it takes none of the page's time.
  return { thumb: URL.createObjectURL(await square.convertToBlob({ type: 'image/png' })), side: square.width };
}

addEventListener('message', ({ data: { id, url } }: MessageEvent<ThumbRequest>) => {
  void crop(url)
    .catch(() => noCutting)
    .then((cutting) => postMessage({ id, ...cutting } satisfies ThumbReply));
});
