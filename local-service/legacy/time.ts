import { type Calls, open } from '#local/http/calls';

export const legacyTime: Calls = {
  'Time/timezones': open(() => Intl.supportedValuesOf('timeZone')),
};
