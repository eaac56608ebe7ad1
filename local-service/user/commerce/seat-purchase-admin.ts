/*
 * Gives the staff their view of seat purchases and the means to move one on by hand. The lists,
 * the search and the daily figures all start from `recordsOf`, which settles payments first, then
 * filter or count its rows. The calls on a single purchase find it through `addressed` and work on
 * the stored object, so `markPaid` and `deliver` act on the same purchase. The mail calls render a
 * template for preview or send it to an address of the staff's choice.
 */
import type {
  PurchaseDailyStat,
  SeatPurchasePage,
  SeatPurchaseRecord,
} from '#app/core/net/endpoints/staff/purchase-records';
import { settlePayments } from '#local/commerce/payments';
import { asMail, asPage, mailLocales, mailTemplate, mailTemplates, written } from '#local/commerce/seat-mails';
import {
  checkOrder,
  deliver,
  markPaid,
  type SeatPurchase,
  seatPurchaseTable,
  sendNotification,
  sendWelcome,
} from '#local/commerce/seat-purchases';
import { seatProducts } from '#local/commerce/seat-quotes';
import { type Call, type Calls, refusal, Refusal, staff } from '#local/http/calls';
import { checkedAddress, sendMail } from '#local/world/mail';
import type { World } from '#local/world/world';

interface Preview {
  template: string;
  props: Record<string, string>;
  locale?: string;
  toEmail?: string;
  subject?: string;
}

/** All purchases, the newest first. */
function recordsOf(world: World): SeatPurchaseRecord[] {
  // Settling comes before reading, so that the rows show the states it leaves behind.
  settlePayments(world);
  return [...seatPurchaseTable(world).values()]
    .map(({ record }) => record)
    .toSorted((a, b) => b.createdAt.localeCompare(a.createdAt));
}

function pageOf(rows: readonly SeatPurchaseRecord[], { query }: Call): SeatPurchasePage {
  // Pages count from 1: page 2 with a size of 50 gives the rows at 50 to 99. The total is that of
  // all matching rows, not of the page.
  const [page, size] = [Number(query['page'] ?? 1), Number(query['pageSize'] ?? 50)];
  return { data: rows.slice((page - 1) * size, page * size), total: rows.length };
}

function filtered(call: Call) {
  const { statuses, product, orgType, provider, providerAccount, dateFrom, dateTo } = call.query;
  // A product name stands for a group of product ids. A name that isn't known leaves this
  // undefined, and the filter below then matches no row.
  const service = seatProducts[product?.toLowerCase() as keyof typeof seatProducts];
  const rows = recordsOf(call.world).filter((row) => {
    // The first ten characters of the ISO time are the day, so plain text comparison puts days in
    // order. Both ends of the range are included.
    const day = row.createdAt.slice(0, 10);
    return (
      (!statuses || statuses.split(',').includes(row.status)) &&
      (!product || Object.values(service ?? {}).includes(row.productId)) &&
      (!orgType || row.orgType === orgType) &&
      (!provider || row.paymentProvider === provider) &&
      (!providerAccount || row.paymentProviderAccount === providerAccount) &&
      (!dateFrom || day >= dateFrom) &&
      (!dateTo || day <= dateTo)
    );
  });
  return pageOf(rows, call);
}

function found(call: Call) {
  const text = (call.query['q'] ?? '').trim().toLowerCase();
  // An e-mail address matches on any part, an id only as a whole: "12" finds organisation 12 but
  // not 123. An empty search matches every row.
  const rows = recordsOf(call.world).filter(
    ({ email, orgId, userId }) => email.toLowerCase().includes(text) || [orgId, userId].map(String).includes(text),
  );
  return pageOf(rows, call);
}

function dailyStats({ world, query }: Call): PurchaseDailyStat[] {
  // The first day is itself left out, because the test below is strictly later. With 7 days on the
  // 10th of a month this is the 3rd, and the 4th to the 10th are counted, in UTC.
  const from = new Date(world.now() - Number(query['days'] ?? 30) * 86_400_000).toISOString().slice(0, 10);
  const stats = new Map<string, PurchaseDailyStat>();
  for (const { createdAt, status } of recordsOf(world)) {
    const date = createdAt.slice(0, 10);
    // One entry is kept for each pair of day and status. A pair without purchases has no entry, so
    // the answer has no zero counts.
    const stat = stats.get(date + status) ?? { date, status, count: 0 };
    if (date > from) stats.set(date + status, { ...stat, count: stat.count + 1 });
  }
  return [...stats.values()];
}

function addressed({ world, params }: Call): SeatPurchase {
  const purchase = seatPurchaseTable(world).get(Number(params['id']));
  if (!purchase) throw new Refusal(404, { error: 'invalidId', message: 'There is no such purchase.' });
  return purchase;
}

function templateOf({ body, origin }: Call<Preview>) {
  const template = mailTemplate(origin, body.template);
  if (!template) throw new Refusal(404, { error: 'invalidId', message: 'There is no such template.' });
  return template;
}

type Test = Call<{ toEmail: string }>;
/**
 * Makes a handler from either of the two mail functions, which share a signature. The address is
 * checked before the purchase is looked up, and the mail goes there instead of to the buyer.
 */
const testMail = (send: typeof sendWelcome) =>
  staff((call: Test) => {
    const to = checkedAddress(call.body.toEmail);
    send(call, addressed(call), to);
    return { message: `Sent to ${to}.` };
  });

export const seatPurchaseAdmin: Calls = {
  'GET seat-purchase/admin/pending-purchases': staff(filtered),
  'GET seat-purchase/admin/search': staff(found),
  'GET seat-purchase/admin/stats/daily': staff(dailyStats),
  'GET seat-purchase/admin/logs/:id': staff((call) => addressed(call).log),
  'POST seat-purchase/admin/confirm/:id': staff((call) => {
    // Confirming marks the purchase as paid and then delivers it, in one call.
    const purchase = addressed(call);
    markPaid(call, purchase);
    deliver(call, purchase);
    return { ok: true };
  }),
  'POST seat-purchase/admin/process-account/:id': staff((call) => {
    const purchase = addressed(call);
    // Only a purchase that is paid but not yet completed can go on, so one already completed is
    // not delivered a second time by this route.
    if (purchase.record.status !== 'paid')
      throw refusal('notPaid', 'No paid purchase waits for its account here.', 409);
    // The order is checked again before delivery, since the world may have changed after the
    // payment. The ids are read from the record only after `deliver` has run.
    checkOrder(call, purchase.order);
    deliver(call, purchase);
    return { orgId: purchase.record.orgId, userId: purchase.record.userId };
  }),
  'POST seat-purchase/admin/test-welcome-email/:id': testMail(sendWelcome),
  'POST seat-purchase/admin/test-admin-email/:id': testMail(sendNotification),

  'GET seat-purchase/admin/email-preview/templates': staff(({ origin }) => mailTemplates(origin)),
  'GET seat-purchase/admin/email-preview/locales': staff(() => mailLocales),
  'POST seat-purchase/admin/email-preview/render': staff((call: Call<Preview>) => {
    const { props, locale = 'en-GB' } = call.body;
    return { html: asPage(written(templateOf(call), props, locale), call.origin, locale) };
  }),
  'POST seat-purchase/admin/email-preview/send': staff((call: Call<Preview>) => {
    const { props, locale, toEmail, subject } = call.body;
    // The template and the address are both settled before anything is sent. An empty subject
    // falls back to the template's own.
    const [template, to] = [templateOf(call), checkedAddress(toEmail)];
    sendMail(call, asMail(to, subject || template.defaultSubject, written(template, props, locale)));
    return { message: `Sent to ${to}.` };
  }),
};
