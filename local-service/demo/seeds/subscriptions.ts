/*
 * Turns a table of buyers into organisations with subscriptions in different states, each with a
 * manager who can sign in. The same table yields the list of accounts, so a new row gives both.
 * Once the buyers exist, the seed redates two demo subscriptions, adds offers for one school, and
 * sends a trial link to the manager whose school has expired.
 */
import { OrgKind, OrgType, ProductId, RoleId } from '#app/core/state/codes';
import { discountTable, proRataTable } from '#local/commerce/discounts';
import { founderRoles } from '#local/commerce/founding';
import { BoltOnId, period, PlanId, planFor } from '#local/commerce/holdings';
import { account } from '#local/demo-accounts';
import { addOrg, demoOrg, person } from '#local/demo/builders';
import { addUser } from '#local/world/people';
import type { Org, Period } from '#local/world/records';
import type { World } from '#local/world/world';

/** The first and the last day of a subscription, in days from today. */
type Span = [start: number, expiry: number, type?: Period['type']];

/**
 * One row of the table. `state` appears only in the account's description; the dates in `spans`
 * are what bring that state about.
 */
interface Buyer {
  id: number;
  name: string;
  state: string;
  /**
   * A service left out gets no rows at all, as with Smallbrook, which has no spans.
   */
  spans?: Partial<Record<'qlvo' | 'cogwick' | 'stats' | 'sessions', Span[]>>;
  /**
   * Overrides the defaults in addBuyer, which are a school that belongs to the trust.
   */
  own?: Partial<Org>;
}

const trustId = 600;
/**
 * Counting both ends, -344 to 20 is 365 days.
 */
const [endsSoon, endsLater]: Span[][] = [[[-344, 20]], [[-275, 90]]];
const buyers: Buyer[] = [
  {
    id: trustId,
    name: 'Harbour Schools Trust',
    state: 'trust with every status',
    spans: { qlvo: endsLater },
    own: { type: OrgKind.Trust, type_of_school: OrgType.OTHER, trustId: null },
  },
  {
    id: 601,
    name: 'Duecombe Primary School',
    state: 'ends in 20 days',
    spans: { qlvo: endsSoon, stats: endsSoon, sessions: endsSoon },
  },
  {
    id: 602,
    name: 'Tryford Primary School',
    state: 'on trial',
    spans: { qlvo: [[-18, 10, 'trial']], stats: [[-18, 10, 'trial']] },
  },
  {
    id: 603,
    name: 'Lapsley Primary School',
    state: 'expired',
    spans: { qlvo: [[-377, -12]], stats: [[-377, -12]], cogwick: [[-128, -100, 'trial']] },
  },
  {
    id: 604,
    name: 'Longstow Primary School',
    state: 'renewal queued',
    spans: {
      qlvo: [
        [-165, 200],
        [201, 565],
      ],
      stats: [
        [-165, 200],
        [201, 565],
      ],
      cogwick: [[-165, 200, 'gift']],
    },
  },
  { id: 605, name: 'Midway Primary School', state: 'Quilvo alone, 90 days left', spans: { qlvo: endsLater } },
  { id: 606, name: 'Smallbrook Primary School', state: 'pro rata and automatic discount' },
  {
    id: 607,
    name: 'Icefield Primary School',
    state: 'not sold to',
    spans: { qlvo: endsLater },
    own: { country: 'Antarctica', trustId: null },
  },
];

const emailOf = (name: string) => `manager@${name.split(' ')[0].toLowerCase()}.example`;
const password = 'Manager1';

export const accounts = buyers.map(({ name, state }) => account(`manager, ${state}`, name, emailOf(name), password));

/**
 * Adds schools with subscriptions in every state. The demo family may renew its plan already, the demo tutor not yet.
 */
export function seed(world: World): void {
  // The trust is the first row, so it exists before the schools that carry its id.
  for (const buyer of buyers) addBuyer(world, buyer);
  // Only the dates change. The family's plan ends in 20 days and the tutor's in 200, which is what
  // sets them apart for renewal.
  Object.assign(world.orgs.get(demoOrg.family)!.subscriptions[0], period(world, -344, 20));
  Object.assign(world.orgs.get(demoOrg.tutor)!.subscriptions[0], period(world, -164, 200));

  // Both offers go to 606, the buyer without any subscription. The pro rata one runs until 200
  // days from today.
  proRataTable(world).set(1, { mcode: 'SCHOOLYEAR', until: period(world, 0, 200).expiry, offeredTo: [606] });
  const id = world.nextId();
  discountTable(world).set(id, {
    id,
    code: 'SMALLSCHOOL',
    mainDesc: 'Small school discount',
    desc: '25% off for schools under 100 pupils',
    percent: 25,
    usesLeft: 1000,
    automaticFor: [606],
  });

  const lapsed = person(world, 'manager@lapsley.example');
  const key = 'lapsley-retrial';
  // The link in the mail carries this same key, which stands for the user. It expires after 30
  // days, in milliseconds.
  world.keys.set(key, { userId: lapsed.id, expires: world.now() + 30 * 86_400_000 });
  world.mails.push({
    to: lapsed.email,
    subject: 'Try Quilvo again',
    text: 'One click signs you in and starts a new free trial.',
    link: `/public/subscription/retrial/${key}/s/${ProductId.Qlvo}`,
    linkText: 'Start the trial',
  });
}

/**
 * Builds one organisation and its manager. The organisation's type also decides the plan, so the
 * trust gets the plan for trusts and the others the one for schools.
 */
function addBuyer(world: World, { id, name, spans = {}, own }: Buyer): void {
  const rows = (list: Span[] = []) =>
    list.map(([start, expiry, type = 'subscription']) => ({ type, ...period(world, start, expiry) }));
  // A trial takes the given trial plan, while a gift is treated like a paid subscription:
  // Longstow's gift of Cogwick gets the ordinary plan. A missing list becomes an empty one.
  const plans = (service: ProductId, trialId: number, list?: Span[]) =>
    rows(list).map((row) => ({
      ...row,
      service,
      planId: row.type === 'trial' ? trialId : planFor(own?.type ?? OrgKind.School, service),
    }));
  const boltOns = (featureId: number, list?: Span[]) => rows(list).map((row) => ({ ...row, featureId }));
  // `own` comes after trustId, so the trust itself and Icefield can set it to null.
  addOrg(world, {
    id,
    name,
    trustId,
    ...own,
    subscriptions: [
      ...plans(ProductId.Qlvo, PlanId.QlvoTrial, spans.qlvo),
      ...plans(ProductId.Cogwick, PlanId.CogwickTrial, spans.cogwick),
    ],
    boltOns: [...boltOns(BoltOnId.Stats, spans.stats), ...boltOns(BoltOnId.Sessions, spans.sessions)],
  });
  addUser(world, {
    orgId: id,
    role: RoleId.Teacher,
    roles: [...founderRoles],
    email: emailOf(name),
    password,
    salutation: 'Ms',
    firstName: 'Morgan',
    lastName: name.split(' ')[0],
    vorlname: 'Steady Bassline',
  });
}
