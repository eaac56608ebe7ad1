/*
 * Keeps the campaign codes in a world table keyed by id and counts their use. Creating and
 * changing both go through `save`, which checks the code and replaces the stored entry, while the
 * open record call looks a code up by its text and raises its count.
 */
import { type Call, type Calls, open, Refusal, staff } from '#local/http/calls';
import type { World } from '#local/world/world';

/** The code of a marketing campaign, which its links carry as `?via=`. */
export interface ViaCode {
  readonly id: number;
  code: string;
  description: string;
  count: number;
}

type Wording = Call<{ code?: string; description?: string }>;

export const viaCodeTable = (world: World) => world.table<ViaCode>('viaCodes');
/**
 * The match is exact, including upper and lower case.
 */
const named = (world: World, code: string) => [...viaCodeTable(world).values()].find((entry) => entry.code === code);

function known(entry: ViaCode | undefined): ViaCode {
  if (!entry) throw new Refusal(404, { error: 'invalidId', message: 'There is no such code.' });
  return entry;
}

const addressed = ({ world, params }: Call) => known(viaCodeTable(world).get(Number(params['id'])));

function save({ world, body }: Wording, { id, count }: Pick<ViaCode, 'id' | 'count'>): ViaCode {
  const code = body.code?.trim() ?? '';
  if (!code || code.length > 100)
    throw new Refusal(422, { error: 'invalidData', message: 'A code has 1 to 100 characters.' });
  // A code may be held only by the entry being saved. If entry 7 has "spring", saving it as entry
  // 5 is refused, but entry 7 can keep it while its description changes.
  if ((named(world, code)?.id ?? id) !== id)
    throw new Refusal(409, { error: 'codeTaken', message: 'That code exists already.' });
  // The count is carried over, whereas a description left out of the body becomes empty.
  const entry = { id, code, description: body.description ?? '', count };
  viaCodeTable(world).set(id, entry);
  return entry;
}

export const marketing: Calls = {
  'GET marketing/via-code/list': staff(({ world }) => [...viaCodeTable(world).values()]),
  'POST marketing/via-code': staff((call: Wording) => save(call, { id: call.world.nextId(), count: 0 })),
  'PATCH marketing/via-code/:id': staff((call: Wording) => save(call, addressed(call))),
  'DELETE marketing/via-code/:id': staff((call) => ({ ok: viaCodeTable(call.world).delete(addressed(call).id) })),
  'POST marketing/via-code/:code/record': open(({ world, params }) => {
    known(named(world, params['code'])).count++;
    return { ok: true };
  }),
};
