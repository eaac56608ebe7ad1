/**
 * The banner of an event: a stage in its colours, with its name in two lines at most and clear of the edges, which a
 * narrow screen cuts off. It has no name where the screen itself writes it.
 */
export function eventBanner(ground: string, beam: string, name = ''): string {
  const words = name.split(' ');
  const half = Math.ceil(words.length / 2);
  const lines = [words.slice(0, half), words.slice(half)].filter((line) => line.length).map((line) => line.join(' '));
  const size = Math.min(64, Math.floor(760 / Math.max(...lines.map(({ length }) => length))));
  const beams = [90, 270, 450, 630, 810]
    .map(
      (x, i) => `<path d="M${x - 12} 0h24l${110 - i * 40} 300h-160z" fill="${beam}" opacity="${i % 2 ? 0.35 : 0.2}"/>`,
    )
    .join('');
  const title = lines
    .map((line, i) => `<text x="450" y="${150 + (i - (lines.length - 1) / 2) * size * 1.15}">${line}</text>`)
    .join('');
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 900 300" width="900" height="300">
<path d="M0 0h900v300H0z" fill="${ground}"/>${beams}<ellipse cx="450" cy="300" rx="420" ry="46" fill="${beam}" opacity=".35"/>
<g fill="#fff" font-family="Montserrat, Verdana, Arial, sans-serif" font-weight="800" font-size="${size}" text-anchor="middle" dominant-baseline="central">${title}</g></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
