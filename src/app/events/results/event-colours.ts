import type { ViruStyles } from '#app/core/net/endpoints/tournament/viru-records';

const whites = ['#fff', '#ffffff', 'rgb(255,255,255)', 'rgba(255,255,255,1)'];

/** The styles that give a box and its controls the event's colours. Without a background colour the box is white. */
export function eventColours(styles: Partial<ViruStyles> = {}): Record<string, string> {
  const { bgColor, textColor, borderColor, buttonBgColor, buttonTextColor } = styles;
  const onWhite = !bgColor || whites.includes(bgColor.toLowerCase().replaceAll(' ', ''));
  const ground = bgColor || 'var(--surface)';
  const text = textColor || (onWhite ? 'var(--on-surface)' : 'var(--on-primary)');
  const ownButtons = !onWhite && buttonBgColor && buttonTextColor;
  return {
    'background-color': ground,
    color: text,
    'border-color': borderColor || 'transparent',
    '--mark': ownButtons ? buttonBgColor : onWhite ? 'var(--on-surface)' : text,
    '--on-mark': ownButtons ? buttonTextColor : ground,
    '--focus': text,
  };
}
