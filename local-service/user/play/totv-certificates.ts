/*
 * Makes certificates in two ways. Leaderboard certificates are printed straight from the awardees
 * in the request. Packs are ordered, kept in the world's table and then polled: enqueue reuses a
 * matching pack or orders one, each status call brings it a step nearer to complete, and the
 * download address appears only then. A pack is recognised by its event, school and options, so
 * the same request body has to come with each poll.
 */
import { randomUUID } from 'node:crypto';
import type {
  Awardee,
  CertificateDownloadSettings,
  CertificatePackOptions,
  CertificatePackStatus,
  LeaderboardNameSettings,
} from '#app/core/net/endpoints/tournament/viru2-records';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { eventWithId } from '#local/tournaments/events';
import { type Pack, awardsOf, packs } from '#local/tournaments/packs';
import { certificates } from '#local/tournaments/printing';
import { switches } from '#local/tournaments/switches';

type PackCall = Call<CertificatePackOptions>;

interface Order {
  awardees?: Awardee[];
  downloadSettings: CertificateDownloadSettings;
  nameSettings?: LeaderboardNameSettings;
  leaderboardSettings?: { onlyMySchool?: boolean; band?: { name: string } | null };
  leaderboard?: { name?: string };
}

const eventOf = ({ world, params }: Call) => eventWithId(world, params['event']);
const earned = (call: PackCall) => awardsOf(call.world, eventOf(call), call.org.id, call.body.nameType);
const nothingEarned = () => new Refusal(400, { message: 'There are no certificates to download.' });

/**
 * Finds the pack whose options, event and school all equal the request's. Asking for another
 * colour alone finds nothing and leads to a separate pack.
 */
function ordered(call: PackCall): Pack | undefined {
  const wanted = { ...optionsOf(call), eventId: eventOf(call).id, orgId: call.org.id };
  return [...packs(call.world).values()].find((pack) =>
    Object.entries(wanted).every(([name, value]) => pack[name as keyof Pack] === value),
  );
}

/**
 * Picks just these fields, so that anything else in the body can't spoil the comparison in
 * ordered().
 */
const optionsOf = ({ body: { colour, nameType, singleFile } }: PackCall) => ({ colour, nameType, singleFile });

/** Orders a pack of certificates. An earlier order with the same options is replaced. */
function order(call: PackCall): Pack {
  const { world, body } = call;
  // The earlier pack's id is reused, so the new one takes its place in the table. The file name
  // and the count of polls start afresh, which makes a regenerated pack incomplete again.
  const pack: Pack = {
    ...optionsOf(call),
    id: ordered(call)?.id ?? world.nextId(),
    eventId: eventOf(call).id,
    orgId: call.org.id,
    file: `${randomUUID()}.${body.singleFile ? 'pdf' : 'zip'}`,
    awards: earned(call),
    pollsLeft: switches(world).packPolls,
  };
  // Checked before the pack is stored, so an order without awards leaves an earlier pack in place.
  if (!pack.awards.length) throw nothingEarned();
  packs(world).set(pack.id, pack);
  return pack;
}

function status(call: PackCall, pack: Pack | undefined): CertificatePackStatus {
  // With packPolls at 2, the first status call leaves 1 and the second leaves 0, which completes
  // the pack.
  const complete = !!pack && pack.pollsLeft <= 0;
  const url = complete ? `${call.origin}/content/certificate-packs/${pack.file}` : null;
  // Before anything is ordered, the count tells how many certificates a pack would hold.
  return { enqueued: !!pack, complete, url, count: (pack?.awards ?? earned(call)).length };
}

/** Certificates of the tournaments between schools. */
export const totvCertificates: Calls = {
  'POST totv/:event/certificates': adult((call: Call<Order>) => {
    const { awardees, downloadSettings, nameSettings, leaderboardSettings: filters, leaderboard } = call.body;
    if (!awardees?.length) throw nothingEarned();
    // A class name goes before the school's, and neither is used unless onlyMySchool is set. Empty
    // parts drop out of the title, so it can be just "Leaderboard".
    const among = filters?.onlyMySchool && (filters.band?.name ?? nameSettings?.org);
    const title = [among, leaderboard?.name, 'Leaderboard'].filter(Boolean).join(' ');
    const awards = awardees.map(({ nameString, name, positionText }) => ({
      name: nameString || name || '',
      reason: `${positionText} place, ${title}`,
    }));
    return certificates(eventOf(call), awards, downloadSettings.colour, downloadSettings.grouped);
  }),
  'POST totv/:event/certificate-pack/status': adult((call: PackCall) => {
    const pack = ordered(call);
    // Counted down before status() looks, so this poll itself can be the one that completes the
    // pack.
    if (pack) pack.pollsLeft--;
    return status(call, pack);
  }),
  'POST totv/:event/certificate-pack/enqueue': adult((call: PackCall) => status(call, ordered(call) ?? order(call))),
  // An adult may always have the school's own pack made anew. The further limits for users are the client's business.
  'POST totv/:event/regenerate-certificates': adult((call: PackCall) => status(call, order(call))),
};
