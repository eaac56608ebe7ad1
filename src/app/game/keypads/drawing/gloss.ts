/** The light on the upper half of a rounded rectangle, a little inside its edge, as the data of an SVG path. */
export function glossPath(x: number, y: number, width: number, height: number, radius: number): string {
  const inset = 0.3 * radius;
  const side = width - 2 * (inset + radius);
  const depth = 0.45 * height - inset - 2 * radius;
  const corners = [
    `${radius} 0 ${radius} ${radius}`,
    `0 ${radius} ${-radius} ${radius}`,
    `${-radius} 0 ${-radius} ${-radius}`,
  ];
  return `M${x + inset + radius} ${y + inset}h${side}q${corners[0]}v${depth}q${corners[1]}h${-side}q${corners[2]}v${-depth}q0 ${-radius} ${radius} ${-radius}z`;
}
