/** The size of the avatar. It is largest with 1. */
export type Zoom = 1 | 2 | 3;

/**
 * The avatar is drawn as a square with sides of so many pixels. `toolbarOffset` is the height of the toolbars, in
 * pixels too.
 */
export const avatarSize = 600;
const toolbarOffset = 128;

/** All values are in pixels, except the scale. */
interface RoomLayout {
  heroHeight: number;
  scale: number;
  lift: number;
  /** How far the largest stage lies over the shop, which then doesn't move when the stage becomes smaller. */
  overlap: number;
}

export function roomLayout(zoom: Zoom, windowHeight: number): RoomLayout {
  const free = windowHeight - toolbarOffset;
  const middle = Math.min(600, free / 2);
  const [heroHeight, avatarShare, liftShare] = {
    1: [free, 0.72, 0.08],
    2: [middle, 0.76, 0.08],
    3: [Math.min(300, free / 4), 0.82, 0.04],
  }[zoom];
  return {
    heroHeight,
    scale: (avatarShare * heroHeight) / avatarSize,
    lift: liftShare * heroHeight,
    overlap: Math.max(0, heroHeight - middle),
  };
}

export interface ZoomState {
  zoom: Zoom;
  /** Set when the pupil has changed the size. Scrolling then has no effect on it until the page is back at the top. */
  stopAutoZoom: boolean;
  /** How far the page was scrolled when that last had an effect, in pixels. */
  y: number;
}

/** The stage becomes small when the page is scrolled down, and larger again at the top. */
export function afterScroll(state: ZoomState, y: number): ZoomState {
  if (y <= 0) return { zoom: 2, stopAutoZoom: false, y };
  // The largest stage hides the shop, so it gives way even if the pupil has chosen it.
  if (state.stopAutoZoom && state.zoom !== 1) return state;
  return { ...state, y, zoom: y > state.y && y > 10 ? 3 : state.zoom };
}
