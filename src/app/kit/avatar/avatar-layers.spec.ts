/*
 * Checks which layers an avatar's name yields and which picture size is loaded.
 */
import { layersOf, pictureSize } from './avatar-layers';
import type { Prop } from './prop-catalogue.service';

const prop = (id: number, depth2: number, tag = 'Wearable', extraImage?: string) =>
  ({ id, depth2, tag, image: `${id}.png`, extraImage, mainCategory: 'Head', subCategory: 'Hair' }) as Prop;
/**
 * The background's own depth of 50 must give way to -1.
 */
const props = [prop(1, 10), prop(2, 5, 'Wearable', '2-front.png'), prop(76, 50, 'Background')];

it('finds the layers of an avatar', () => {
  // Layers keep the order of the name, unsorted by depth; the unknown 99 is dropped.
  const depths = (name: string, ground = true) => layersOf(name, props, ground).map(({ file, depth }) => [file, depth]);
  expect(depths('avatar_76-1-2-99.png')).toEqual([
    // A background lies below everything, a second layer 100 above the first.
    ['76.png', -1],
    ['1.png', 10],
    ['2.png', 5],
    ['2-front.png', 105],
  ]);
  expect(depths('76-1', false)).toEqual([['1.png', 10]]);
});

// There are pictures of 20, 30, 80, 100, 120 and 300 pixels.
it.each([
  [75, undefined, 80],
  [400, undefined, 300],
  [60, 100, 100],
  [60, 70, 80],
])('a picture %i px wide, asked for as %s, loads %i px', (width, size, loaded) => {
  // No picture has 70 pixels, so the width of 60 decides and gives 80.
  expect(pictureSize(width, size)).toBe(loaded);
});
