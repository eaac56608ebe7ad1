import { type Call, type Calls, htmlReply, open } from '#local/http/calls';
import { escaped, page } from '#local/world/mail';

/** A stand-in for a site to which the staff's tools link. It only says what it was asked for. */
const site = (name: string) =>
  open(({ params, query }: Call) => htmlReply(page(`${name} ${escaped(params['id'] ?? query['id'] ?? '')}`, '')));

export const staffSites: Calls = {
  'GET staff-admin/admin/organisation/:id': site('Organisation'),
  'GET staff-admin/admin/avatar/edit': site('Avatar item'),
  'GET staff-admin/admin/user/:id/edit': site('User'),
  'GET staff-admin/member/organisation/wonde/orgid/:id': site('Information system of organisation'),
  'GET duelorn/u/:id': site('Player'),
  'GET duelorn/mv/:id': site('Match'),
  'GET card-dashboard/customers/:id': site('Customer'),
  'GET card-dashboard/test/customers/:id': site('Test customer'),
};
