import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';

export type TournamentTab = 'info' | 'enrolment' | 'leaderboards' | 'resources';

/** The tabs that a viewer sees on an event's page, in their order. */
export function tabsOf(
  { status, accepted }: Pick<ViruEvent, 'status' | 'accepted'>,
  isTeacher: boolean,
  adminOverride: boolean,
): TournamentTab[] {
  const shown: [TournamentTab, boolean][] = [
    ['info', true],
    ['enrolment', accepted && isTeacher && status === 'future'],
    ['leaderboards', accepted && status !== 'future'],
    ['resources', accepted && isTeacher],
  ];
  return shown.filter(([, isShown]) => isShown || adminOverride).map(([tab]) => tab);
}
