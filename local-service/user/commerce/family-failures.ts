import { failedPaymentTable, type Registration, subscribeFamily } from '#local/legacy/subscription';
import { type Call, type Calls, refusal, Refusal, staff } from '#local/http/calls';

/** The number of the failure in the call's address. One that is no longer there is refused. */
function failureId({ world, params }: Call): number {
  const id = Number(params['id']);
  if (failedPaymentTable(world).has(id)) return id;
  throw refusal('invalidId', 'This has been dealt with already.', 404);
}

/** Calls about registrations of families and tutors that failed after they were paid for. */
export const familyFailures: Calls = {
  'GET purchase/family/failures': staff(({ world }) =>
    [...failedPaymentTable(world).values()].toSorted((a, b) => b.ts - a.ts),
  ),
  'POST purchase/family/fix/:id': staff((call: Call<Registration>) => {
    const id = failureId(call);
    if (!call.body.Parent || !call.body.OrgDetails) {
      throw new Refusal(422, { error: 'invalidData', message: 'The form needs "Parent" and "OrgDetails".' });
    }
    const answer = subscribeFamily(call, call.body);
    if ('errors' in answer) throw new Refusal(422, { error: 'refused', message: answer.errors.form, ...answer });
    failedPaymentTable(call.world).delete(id);
    return { success: true, ...answer };
  }),
  'PATCH purchase/family/resolve/:id': staff((call) => {
    failedPaymentTable(call.world).delete(failureId(call));
    return { success: true };
  }),
};
