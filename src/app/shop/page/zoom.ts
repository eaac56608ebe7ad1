/** 1 shows the avatar largest. */
export type Zoom = 1 | 2 | 3;

/** Pixels: the side on which the avatar is drawn, and what the toolbars take of the window. */
export const avatarSize = 600;
const toolbarOffset = 128;

/** Pixels, but for the scale. */
interface RoomLayout {
  heroHeight: number;
  scale: number;
  lift: number;
}

export function roomLayout(zoom: Zoom, windowHeight: number): RoomLayout {
  const free = windowHeight - toolbarOffset;
  const [heroHeight, avatarShare, liftShare] = {
    1: [free, 0.72, 0.08],
    2: [Math.min(600, free / 2), 0.76, 0.08],
    3: [Math.min(300, free / 4), 0.82, 0.04],
  }[zoom];
  return { heroHeight, scale: (avatarShare * heroHeight) / avatarSize, lift: liftShare * heroHeight };
}

export interface ZoomState {
  zoom: Zoom;
  /** The pupil has zoomed by hand: that holds until the page is back at the top. */
  stopAutoZoom: boolean;
  /** The last offset that counted. */
  y: number;
}

/** The room makes way when the page is scrolled down, and comes back at the top. */
export function afterScroll(state: ZoomState, y: number): ZoomState {
  if (y <= 0) return { zoom: 2, stopAutoZoom: false, y };
  if (state.stopAutoZoom && state.zoom !== 1) return state;
  return { ...state, y, zoom: y > state.y && y > 10 ? 3 : state.zoom };
}
