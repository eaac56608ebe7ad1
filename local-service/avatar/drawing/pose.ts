import { type Art, type Point, path, through } from '#local/avatar/drawing/pen';

/** An arm or leg: a curve from the shoulder or hip, drawn towards `bend`, to the hand or foot. */
export type Limb = readonly [root: Point, bend: Point, end: Point];
export type Hand = 'fist' | 'open';

/** How a figure holds its arms and legs. Left and right are those of the picture. */
export interface Pose {
  readonly arms: readonly [Limb, Limb];
  readonly hands: readonly [Hand, Hand];
  readonly legs: readonly [Limb, Limb];
}

/** What a thing looks like. Whatever lies along arms and legs must be drawn for a pose; things on the head needn't. */
export type Drawing = Art | ((pose: Pose) => Art);
export const drawn = (drawing: Drawing, pose: Pose): Art => (typeof drawing === 'function' ? drawing(pose) : drawing);

/** Limbs of the left side; `poseOf` mirrors them for the right. */
export const arms = {
  hip: [
    [123, 174],
    [83, 202],
    [117, 216],
  ],
  flexed: [
    [123, 174],
    [97, 212],
    [81, 188],
  ],
  down: [
    [123, 174],
    [102, 186],
    [100, 219],
  ],
  out: [
    [123, 174],
    [92, 190],
    [68, 172],
  ],
  wave: [
    [123, 176],
    [84, 182],
    [74, 146],
  ],
  up: [
    [123, 177],
    [80, 166],
    [70, 126],
  ],
  high: [
    [123, 174],
    [92, 200],
    [80, 170],
  ],
} as const satisfies Record<string, Limb>;

export const legs = {
  straight: [
    [135, 222],
    [133, 245],
    [132, 268],
  ],
  wide: [
    [135, 222],
    [122, 242],
    [117, 268],
  ],
  bent: [
    [135, 222],
    [104, 236],
    [118, 260],
  ],
  kick: [
    [135, 222],
    [120, 246],
    [96, 252],
  ],
} as const satisfies Record<string, Limb>;

const flip = ([x, y]: Point): Point => [300 - x, y];
const pair = (left: Limb, [root, bend, end]: Limb) => [left, [flip(root), flip(bend), flip(end)]] as const;

export const poseOf = (
  [leftArm, rightArm]: readonly [keyof typeof arms, keyof typeof arms],
  hands: Pose['hands'] = ['fist', 'fist'],
  [leftLeg, rightLeg]: readonly [keyof typeof legs, keyof typeof legs] = ['straight', 'straight'],
): Pose => ({ arms: pair(arms[leftArm], arms[rightArm]), hands, legs: pair(legs[leftLeg], legs[rightLeg]) });

/**
 * The pose of all avatars. With empty hands it is a cheer, and the hands are just where they hold a guitar, a
 * microphone or two sticks.
 */
export const avatarPose = poseOf(['hip', 'flexed']);

/** The point `aside` of a limb's middle line, at the share `t` of its length. */
export function along([root, bend, end]: Limb, t: number, aside = 0): Point {
  const on = (i: 0 | 1) => (1 - t) ** 2 * root[i] + 2 * t * (1 - t) * bend[i] + t ** 2 * end[i];
  const slope = (i: 0 | 1) => (1 - t) * (bend[i] - root[i]) + t * (end[i] - bend[i]);
  const step = aside / Math.hypot(slope(0), slope(1));
  return [on(0) - slope(1) * step, on(1) + slope(0) * step];
}

/** A stretch of a limb, sleeve or trouser leg. It has no outline where it starts, so that it joins what lies below. */
export function tube(limb: Limb, width: number, fill: string, from = 0, to = 1): string {
  const steps = Math.ceil((to - from) * 14);
  const side = (aside: number) =>
    Array.from({ length: steps + 1 }, (_, i) => along(limb, from + ((to - from) * i) / steps, aside));
  return path(fill, `M${through([...side(width / 2), ...side(-width / 2).reverse()])}`);
}
