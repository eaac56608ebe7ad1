/** Pixels, as are all lengths here. The header lies above the avatar. */
export const statsHeaderHeight = 40;
/** Header and figures together: what the card adds to the avatar's height. */
export const statsCardHeight = 150;
const iconSize = 30;

interface StatsCardTexts {
  name: string;
  status: string;
  speed: string;
  speedLabel: string;
  coins: string;
  total: string;
}

/**
 * Encoding is needed because the "#" of a colour would otherwise start the fragment of the address
 * and cut the drawing off.
 */
const svg = (drawing: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="30" height="30" viewBox="0 0 30 30">${drawing}</svg>`)}`;
const coin = svg(
  '<circle cx="15" cy="15" r="13" fill="#f5b301"/><circle cx="15" cy="15" r="9.5" fill="#ffd54a"/><path d="M16.5 7 10 16h4l-1 7 7-9.500h-4.200z" fill="#e08e00"/>',
);
const speedometer = svg(
  '<path d="M3 21a12 12 0 0 1 24 0z" fill="#4a2984"/><path d="M15 20 22 12" stroke="#c8d820" stroke-width="2.500" stroke-linecap="round"/><circle cx="15" cy="20" r="2.500" fill="#fff"/>',
);

/** Name and status around the avatar, speed and coins below it. No screen shows it yet. */
export function drawStatsCard(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  texts: StatsCardTexts,
): void {
  // The y given here is the baseline of the text, not its top.
  const write = (text: string, x: number, y: number, size: number, weight = 500) => {
    context.font = `${weight} ${size}px Roboto, "Helvetica Neue", sans-serif`;
    context.fillText(text, x, y);
  };
  // Even a data address loads asynchronously, so an icon lands on the canvas after this function
  // has returned.
  const icon = (source: string, y: number) => {
    const picture = new Image();
    picture.onload = () => context.drawImage(picture, 5, y, iconSize, iconSize);
    picture.src = source;
  };
  // The caller goes on drawing with the same context, so colours, font and alignment are put back
  // at the end.
  context.save();
  context.fillStyle = '#4a2984';
  context.fillRect(0, 0, width, statsHeaderHeight);
  context.fillStyle = '#673ab7';
  // With a height of 120 this strip runs from 160 to 190, and the status has its baseline at 180.
  context.fillRect(0, statsHeaderHeight + height, width, 30);

  context.fillStyle = '#fff';
  context.textAlign = 'center';
  write(texts.name, width / 2, 25, 20);
  write(texts.status, width / 2, height + 60, 15);

  // The area below the strip isn't filled. For a height of 120 the four baselines are 215, 230,
  // 250 and 265, within the 270 of avatar and card.
  context.fillStyle = '#000';
  context.textAlign = 'left';
  write(texts.speed, 45, height + 95, 15);
  write(texts.speedLabel, 45, height + 110, 11, 400);
  write(texts.coins, 45, height + 130, 15);
  write(texts.total, 45, height + 145, 11, 400);
  context.restore();

  // Icons span 5 to 35 across, clear of the texts that start at 45.
  icon(speedometer, height + 75);
  icon(coin, height + 110);
}
