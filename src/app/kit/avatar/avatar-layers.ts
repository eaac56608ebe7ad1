import { defaultAvatar, type Prop } from './prop-catalogue.service';

export interface AvatarLayer {
  depth: number;
  /** Name of the picture's file. */
  file: string;
  mainCategory: string;
  subCategory: string;
}

/** Pixels: layer pictures come in these sizes only. */
const imageSizes = [20, 30, 80, 100, 120, 300];
/** Depth of an avatar's background: everything else is drawn over it. */
export const backgroundDepth = -1;
/** What a second layer lies above the first one. */
const extraDepth = 100;

/** The size of layer pictures to load for a width: the wanted one where pictures have it, else the next larger one. */
export function pictureSize(width: number, size?: number): number {
  if (size && imageSizes.includes(size)) return size;
  return imageSizes.find((candidate) => candidate >= width) ?? imageSizes.at(-1)!;
}

/** @param name "avatar_1-2-3.png"; the bare "1-2-3" is read too, and "avatar.png" stands for the default avatar */
export function layersOf(name: string, props: readonly Prop[], withGround: boolean): AvatarLayer[] {
  const ids = (name === 'avatar.png' ? defaultAvatar : name).replace(/^avatar_/, '').replace(/\.png$/, '');
  return ids.split('-').flatMap((id) => {
    const prop = props.find((candidate) => candidate.id === Number(id));
    if (!prop || (!withGround && ['Background', 'Foreground'].includes(prop.tag))) return [];
    const { mainCategory, subCategory } = prop;
    const depth = prop.tag === 'Background' ? backgroundDepth : prop.depth2;
    const layer = { depth, file: prop.image, mainCategory, subCategory };
    const extra = prop.extraImage && { ...layer, depth: prop.depth2 + extraDepth, file: prop.extraImage };
    return extra ? [layer, extra] : [layer];
  });
}
