import { type Call, type Calls, FileReply, open } from '#local/http/calls';
import { Random } from '#local/demo/random';
import { svg } from '#local/tournaments/artwork';

/** Tiles of a map that show an invented country, whose roads go on from each tile to the next. */
export const mapTiles: Calls = {
  'GET tiles/:zoom/:x/:file': open(({ params }: Call) => {
    const random = new Random(Number(params['x']) * 7919 + Number.parseInt(params['file']!) + Number(params['zoom']));
    const at = () => Math.round(random.between(50, 206));
    const fields = ['#d3e6c0', '#dfeacb', '#c9e0ee'].map(
      (colour) => `<ellipse cx="${at()}" cy="${at()}" rx="${at() / 5}" ry="${at() / 6}" fill="${colour}"/>`,
    );
    const roads = `<path d="M0 90Q${at()} ${at()} 256 90M170 0Q${at()} ${at()} 170 256" fill="none" stroke="#fff" stroke-width="4"/>`;
    return new FileReply(svg(256, 256, '#eef0e2', ...fields, roads), 'image/svg+xml');
  }),
};
