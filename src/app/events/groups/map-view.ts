/** Shares of the world's width and height in the Mercator projection, from the north-west. */
export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export interface MapView {
  centre: Point;
  zoom: number;
}

export const TILE_PX = 256;
export const ZOOM = { min: 1, place: 13, max: 18 } as const;
/** Kept free around the outermost markers. */
const MARGIN_PX = 48;

export const worldPx = (zoom: number): number => TILE_PX * 2 ** zoom;

export function project({ lat, lng }: { lat: number; lng: number }): Point {
  const radians = (Math.max(-85, Math.min(85, lat)) * Math.PI) / 180;
  return { x: lng / 360 + 0.5, y: 0.5 - Math.asinh(Math.tan(radians)) / (2 * Math.PI) };
}

/** The closest view that holds all of one or more points. */
export function fit(points: readonly Point[], { width, height }: Size): MapView {
  const [across, down] = (['x', 'y'] as const).map((axis) => {
    const values = points.map((point) => point[axis]);
    const [least, most] = [Math.min(...values), Math.max(...values)];
    return { middle: (least + most) / 2, span: most - least };
  });
  const holds = (zoom: number) =>
    across.span * worldPx(zoom) <= width - 2 * MARGIN_PX && down.span * worldPx(zoom) <= height - 2 * MARGIN_PX;
  let zoom: number = across.span || down.span ? ZOOM.max : ZOOM.place;
  while (zoom > ZOOM.min && !holds(zoom)) zoom--;
  return { centre: { x: across.middle, y: down.middle }, zoom };
}

/** Pixels from the top left corner of the view. */
export function place(point: Point, { centre, zoom }: MapView, { width, height }: Size) {
  return {
    left: Math.round((point.x - centre.x) * worldPx(zoom) + width / 2),
    top: Math.round((point.y - centre.y) * worldPx(zoom) + height / 2),
  };
}

/** The tiles that cover the view; the world repeats to the east and west. */
export function tilesOf(view: MapView, size: Size) {
  const count = 2 ** view.zoom;
  const origin = place({ x: 0, y: 0 }, view, size);
  const covering = (start: number, length: number) => {
    const first = Math.floor(-start / TILE_PX);
    return Array.from({ length: Math.ceil((length - start) / TILE_PX) - first }, (_, index) => first + index);
  };
  return covering(origin.top, size.height)
    .filter((y) => y >= 0 && y < count)
    .flatMap((y) =>
      covering(origin.left, size.width).map((x) => ({
        key: `${view.zoom}/${x}/${y}`,
        path: `${view.zoom}/${((x % count) + count) % count}/${y}.png`,
        left: origin.left + x * TILE_PX,
        top: origin.top + y * TILE_PX,
      })),
    );
}
