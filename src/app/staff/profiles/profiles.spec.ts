/*
 * Checks the plain logic behind profiles without rendering a component: what follows from ticking
 * or clearing a permission, and how an assignment becomes a form and the form a request. Small
 * helpers fill in the rest of the input, so a case states only the fields that matter to it.
 */
import type { ProfileAssignment } from '#app/core/net/endpoints/account/profile-records';
import { OrgType } from '#app/core/state/codes';
import { PermissionId as P } from '#app/core/state/permission-id';
import { type AssignmentForm, formOf, requestOf } from './assignment-form';
import { withConsequences } from './profile-permission-tree';

describe('choosing permissions', () => {
  // The comparison is numeric, since sort alone would compare the ids as text; order is no part of
  // what the cases below check.
  const sorted = (ids: readonly P[]) => [...ids].sort((one, other) => one - other);

  it.each<[string, P[], P, P[]]>([
    ['a parent brings its children', [], P.CogwickSettings, [P.CogwickPrivacySettings, P.CogwickAvatarRefunds]],
    ['a child brings its parents', [], P.OnlineHowItWorksCheck, [P.Online, P.OnlineHowItWorks]],
    ['what it brings has no consequences', [], P.PaperHowItWorksCheck, [P.PaperHowItWorks]],
    ['some stand alone', [P.Data], P.Tumblecount, []],
  ])('%s', (_, before, clicked, brought) => {
    const after = withConsequences(before, [...before, clicked]);
    expect(sorted(after)).toEqual(sorted([...before, clicked, ...brought]));
  });

  it('giving up a parent gives up what its list names, and a child only itself', () => {
    const online = withConsequences([], [P.Online]);
    expect(online).not.toContain(P.Curfew);
    // P.Curfew and P.Data are added by hand, as P.Online brings neither, and so both must outlast
    // its clearing.
    const all = [...online, P.Curfew, P.Data];
    expect(
      withConsequences(
        all,
        all.filter((id) => id !== P.Online),
      ),
    ).toEqual([P.Curfew, P.Data]);
    const without = all.filter((id) => id !== P.Mtc);
    expect(withConsequences(all, without)).toEqual(without);
  });
});

describe('an assignment', () => {
  const own = (fields: Partial<ProfileAssignment>) => ({ id: 4, productQlvo: true, productMrw: false, ...fields });
  const send = (fields: Partial<AssignmentForm>) => requestOf({ ...formOf(), ...fields }, 9, null);

  // An org id wins over a country, and an empty string or null counts as not set.
  it.each<[Partial<ProfileAssignment>, string]>([
    [{ userId: 5 }, 'specific'],
    [{ orgId: 5, country: 'Ireland' }, 'specific'],
    [{ typeOfOrgId: OrgType.SECONDARY }, 'general'],
    [{ country: '', parentOrgId: null }, 'all'],
  ])('with %o opens on "%s"', (fields, subgroup) => {
    expect(formOf(own(fields)).subgroup).toBe(subgroup);
  });

  it('takes from a list what is an id', () => {
    // The empty piece and 0 both become 0 and abc becomes NaN, so the filter drops all three; a
    // blank field gives null and not an empty list.
    const request = send({ subgroup: 'specific', orgIds: '28, 56,, abc, 0 ,102', userIds: ' ' });
    expect(request).toMatchObject({ id: null, profileId: 9, orgIds: [28, 56, 102], userIds: null });
    // A field for a single id gives the number 6, which is read like a list of one.
    expect(requestOf({ ...formOf(own({ orgId: 5 })), orgIds: 6 }, 9, 4)).toMatchObject({ id: 4, orgIds: [6] });
  });

  it('never applies to everybody for want of a name', () => {
    expect(send({ subgroup: 'specific', orgIds: 'abc, 0' })).toBeNull();
    expect(send({ subgroup: 'general' })).toBeNull();
    // The code of secondary schools is 0, which is a choice all the same.
    expect(send({ subgroup: 'general', orgType: OrgType.SECONDARY })).toMatchObject({ orgType: 0 });
    expect(send({})).toMatchObject({ orgIds: null, userIds: null, country: null });
  });
});
