import { failedPaymentTable, type Registration, subscribeFamily } from '#local/legacy/subscription';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';

function take({ world, params }: Call): () => void {
  const id = Number(params['id']);
  const table = failedPaymentTable(world);
  if (!table.has(id)) throw new Refusal(404, { error: 'invalidId', message: 'This has been dealt with already.' });
  return () => void table.delete(id);
}

/** Calls about registrations of families and tutors that failed after they were paid for. */
export const familyFailures: Calls = {
  'GET purchase/family/failures': staff(({ world }) =>
    [...failedPaymentTable(world).values()].toSorted((a, b) => b.ts - a.ts),
  ),
  'POST purchase/family/fix/:id': staff((call: Call<Registration>) => {
    const remove = take(call);
    if (!call.body.Parent || !call.body.OrgDetails) {
      throw new Refusal(422, { error: 'invalidData', message: 'The form needs "Parent" and "OrgDetails".' });
    }
    const answer = subscribeFamily(call, call.body);
    if ('errors' in answer) throw new Refusal(422, { error: 'refused', message: answer.errors.form, ...answer });
    remove();
    return { success: true, ...answer };
  }),
  'PATCH purchase/family/resolve/:id': staff((call) => {
    take(call)();
    return { success: true };
  }),
};
