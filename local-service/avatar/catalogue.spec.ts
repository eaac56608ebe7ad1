/*
 * Checks that the catalogue's numbers, dressing rules and drawings agree with each other. Some
 * tests work on lists of item numbers alone; the others paint real pictures and look at their
 * pixels or their PNG header, which is why the painter must be running first.
 */
import { Resvg } from '@resvg/resvg-wasm';
import { beforeAll, describe, expect, it } from 'vitest';
import { catalogue, isForSale, itemsById, putOn, takeOff, wornItems } from '#local/avatar/catalogue';
import { collections } from '#local/avatar/collections';
import { brim } from '#local/avatar/drawing/hair';
import { picture } from '#local/avatar/drawing/pen';
import { layerPicture } from '#local/avatar/pictures';

describe('avatar catalogue', () => {
  // The first picture starts the painter.
  beforeAll(() => layerPicture('20-1.png'));

  it('has each number once, sells and wears whole collections, and dresses the mascot', () => {
    // A number used twice would leave the map smaller than the list.
    expect(itemsById.size).toBe(catalogue.length);
    const forSale = catalogue.filter(isForSale).map(({ id }) => id);
    expect(forSale).toEqual(expect.arrayContaining(collections(0).flatMap(({ ids }) => ids)));
    const mascot = wornItems('avatar_37-49-1-202-216-282-29-60-40-55.png');
    // Putting the items on one by one gives the same list only if no two of them share a place.
    for (const ids of [mascot, ...collections(0).map((collection) => collection.ids)])
      expect(ids.reduce<number[]>(putOn, [])).toEqual(ids);
  });

  it('lets no hair through any hat', { timeout: 60_000 }, () => {
    const aboveTheBrim = (wanted: string) =>
      catalogue
        .filter(({ slot }) => slot === wanted)
        .map(({ name, art }) => {
          const { pixels } = new Resvg(picture([art.whole])).render();
          // Takes the top `brim` rows of 300 pixels, four bytes each, and keeps every fourth byte,
          // the alpha. Index 300 is thus the first pixel of the second row, in hair and hat alike.
          return { name, cover: pixels.subarray(0, brim * 300 * 4).filter((_, i) => i % 4 === 3) };
        });
    const hats = aboveTheBrim('hat');
    // A clash is a pixel where the hair is nearly solid and the hat is less than half so; faint
    // edges don't count.
    const clashes = aboveTheBrim('hair').flatMap((hair) =>
      hats
        .filter((hat) => hair.cover.some((alpha, i) => alpha > 200 && hat.cover[i]! < 128))
        .map((hat) => `${hair.name} under ${hat.name}`),
    );
    expect(clashes).toEqual([]);
  });

  it('takes the guitar out of the hands that get a microphone, and leaves no face without eyes', () => {
    expect(putOn([1, 282, 60], 286)).toEqual([1, 60, 286]);
    // Eyes are needed, so the default pair, 29, comes back at the end of the list. The hat below
    // just goes.
    expect(takeOff([1, 30, 60], 30)).toEqual([1, 60, 29]);
    expect(takeOff([1, 30, 60], 60)).toEqual([1, 30]);
  });

  // A picture without a size is 600 wide, and so is one named "300-…", which the changing room shows that large. No
  // screen asks for a width of 50, and the eyes, item 29, have nothing that lies in front.
  it.each([
    ['80-19.png', 80],
    ['300-19-front.png', 600],
    ['19.png', 600],
    ['50-19.png', undefined],
    ['29-front.png', undefined],
  ])('paints %s at the width %s', async (file, width) => {
    const png = await layerPicture(file);
    // A PNG holds its width at byte 16, after the signature and the header chunk's length and
    // name. Without a picture, `png &&` passes the undefined on.
    expect(png && Buffer.from(png).readUInt32BE(16)).toBe(width);
  });
});
