/** The light on the upper part of a rounded rectangle, as the data of a path. */
export function glossPath(x: number, y: number, width: number, height: number, radius: number): string {
  const right = x + width;
  const edge = y + 0.42 * height;
  const corner = `${radius} ${radius}`;
  return `M${x} ${edge}V${y + radius}q0 ${-radius} ${radius} ${-radius}H${right - radius}q${radius} 0 ${corner}V${edge}z`;
}
