import type { ProcessingPauseConfig } from '#app/core/platform/processing-pause-config';
import { type Call, type Calls, open } from '#local/http/calls';

/** A notice that a pupil sees at the next sign-in. The demo world has none. */
interface PupilMessage {
  readonly userId: number;
  readonly title: string;
  /** Address of a picture on the content service. */
  readonly imageUrl: string;
  readonly actionButtonText?: string;
  readonly actionButtonUrl?: string;
}

/** The hours in which results are worked out and leaderboards stand still. Here they never do, so the pause is off. */
const processingPause: ProcessingPauseConfig = {
  enabled: false,
  startTime: '08:45',
  endTime: '10:00',
  days: [1, 2, 3, 4, 5],
  timezone: 'Europe/London',
};

export const messages: Calls = {
  'GET messages/pending': ({ world, me }) => ({
    messages: [...world.table<PupilMessage>('messages')]
      .filter(([, { userId }]) => userId === me.id)
      .map(([key, message]) => ({ key, ...message })),
  }),
  'POST messages/:key/dismiss': ({ world, me, params }) => {
    const table = world.table<PupilMessage>('messages');
    const key = Number(params['key']);
    if (table.get(key)?.userId === me.id) table.delete(key);
    return { ok: true };
  },
  'GET processing-pause': open(() => processingPause),
  // Pupils download certificates too.
  'POST teacherActionLog/record': ({ world, me, body }: Call) => {
    world.log.push({ ts: world.seconds(), userId: me.id, name: 'teacherActionLog', body });
    return { ok: true };
  },
};
