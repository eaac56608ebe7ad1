import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { dayStart, inZone } from '#local/world/clock';

interface Range {
  /** Unix seconds. */
  startTs: number;
  endTs: number;
  /** Ids of organisations, separated by commas. */
  orgIds: string;
}

export const dayStatQueue: Calls = {
  /**
   * Has days counted anew. Here they are counted from the games whenever somebody asks, so this only adds a line about
   * each job.
   */
  'OrgStats/fillDaystatQueue': staff(({ world, body: { startTs, endTs, orgIds } }: Call<Range>) => {
    const orgs = orgIds.split(',').map((id) => {
      const org = world.orgs.get(Number(id));
      if (!org) throw new Refusal(404, { error: `There is no organisation ${id.trim()}.` });
      return org;
    });
    const jobs = orgs.flatMap(({ id, name, timezone }) => {
      const lines = [`${timezone}: ${name} (${id})`];
      // 25 hours after a midnight it is the next day, also when the clocks change.
      for (let ts = dayStart(startTs, timezone); ts <= endTs; ts = dayStart(ts + 90_000, timezone)) {
        lines.push(`  queued ${inZone(ts, timezone).format('YYYY-MM-DD')}`);
      }
      return lines;
    });
    return { output: jobs.join('\n') };
  }),
};
