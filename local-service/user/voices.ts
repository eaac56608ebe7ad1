/*
 * Offers clients a fixed choice of voices, grouped by locale.
 */
import type { Voice } from '#app/settings/voice/voice';
import type { Calls } from '#local/http/calls';

/**
 * Each locale marks exactly one voice as its default; keep this when adding voices.
 */
const available: Record<string, Voice[]> = {
  'en-GB': [
    { name: 'wynn', label: 'Wynn', locale: 'en-GB', isDefault: true },
    { name: 'orla', label: 'Orla', locale: 'en-GB', isDefault: false },
  ],
  'en-US': [{ name: 'dale', label: 'Dale', locale: 'en-US', isDefault: true }],
};

export const voices: Calls = {
  'GET voices/available': () => available,
};
