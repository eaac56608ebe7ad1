/* eslint-disable older/known -- older browsers mix no colours, so the text alone has one there */
const canMix = globalThis.CSS?.supports('color', 'color-mix(in srgb, red, red)');

const mark = (colour: string, bold = false) => ({
  backgroundColor: `color-mix(in srgb, ${colour} 14%, var(--surface))`,
  color: canMix ? `color-mix(in srgb, ${colour} 70%, var(--on-surface))` : colour,
  ...(bold && { fontWeight: '700' }),
});

/** Styles for cells that should stand out in the staff's tables. */
export const cellMarks = {
  offline: mark('var(--danger)', true),
  critical: mark('var(--danger)'),
  // --warning is too light for text, so only the ground has it.
  warning: { ...mark('#92400e'), backgroundColor: 'color-mix(in srgb, var(--warning) 35%, var(--surface))' },
  competition: mark('#6d28d9', true),
  battle: mark('#1d4ed8', true),
  complete: { color: 'var(--success)' },
} as const;
