/*
 * Checks the map's arithmetic in a view of 400 by 300 pixels, with London and York as projected
 * points.
 */
import { fit, place, project, TILE_PX, tilesOf } from './map-view';

const size = { width: 400, height: 300 };
const [london, york] = [
  { lat: 51.5074, lng: -0.1278 },
  { lat: 53.96, lng: -1.08 },
].map(project);

describe('the view of a map', () => {
  it('shows a lone school in the middle, on the tile that holds it', () => {
    const view = fit([london], size);
    expect(place(london, view, size)).toEqual({ left: 200, top: 150 });
    // Tiles come row by row from the north-west, so the first one that reaches past the middle in
    // both directions lies under it.
    const under = tilesOf(view, size).find(({ left, top }) => left + TILE_PX > 200 && top + TILE_PX > 150);
    expect(under?.path).toBe('13/4093/2724.png');
  });

  it('comes as close as it can with every school in sight', () => {
    const view = fit([london, york], size);
    // At zoom 6 the cities are about 184 pixels apart in height, within the 204 left between the
    // margins. Zoom 7 would double that.
    expect(view.zoom).toBe(6);
    expect(place(york, view, size).top).toBeGreaterThan(36);
  });
});
