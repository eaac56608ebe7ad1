import { randomBytes } from 'node:crypto';
import { type Call, Refusal } from '#local/http/calls';
import type { Mail, User } from '#local/world/records';

const hour = 3_600_000;

/** The address without blanks around it. A text that is no address is refused. */
export function checkedAddress(text: string | undefined): string {
  const address = text?.trim() ?? '';
  if (/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(address)) return address;
  throw new Refusal(422, { error: 'invalidEmail', message: 'That is no e-mail address.' });
}

/** Puts a message into this machine's mailbox. Nothing is really sent. */
export function sendMail({ world, origin }: Call, mail: Mail): void {
  world.mails.push(mail);
  console.log(`Mail for ${mail.to}: open ${origin}/mailbox`);
}

/** The address at which the client that makes this call is served. */
export const clientAddress = ({ headers }: Call): string => headers['origin'] ?? 'http://localhost:4200';

/** Sends a link into the client, with which this person can sign in once. */
export function sendLink(call: Call, user: User, subject: string, text: string): void {
  const key = randomBytes(16).toString('hex');
  call.world.keys.set(key, { userId: user.id, expires: call.world.now() + hour });
  sendMail(call, { to: user.email, subject, text, link: `${clientAddress(call)}/auth/key/${key}` });
}

/** The person whom a link signs in; undefined once it has been used or is too old, or the person has been deleted. */
export function userOfKey({ world }: Call, key: string | undefined): User | undefined {
  const entry = key === undefined ? undefined : world.keys.get(key);
  const user = entry && entry.expires > world.now() ? world.users.get(entry.userId) : undefined;
  return user?.deleted ? undefined : user;
}

export const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** @param address of the mailbox itself; the client is served on the port before it */
export function mailbox(mails: readonly Mail[], address: string): string {
  const client = new URL(address);
  client.port = String(Number(client.port) - 1);
  const items = mails.toReversed().map(
    ({
      to,
      subject,
      text,
      link,
      linkText = 'Open the link',
    }) => `<article><h2>${escaped(subject)}</h2><p>To ${escaped(to)}</p><p>${escaped(text)}</p>
      ${link ? `<p><a href="${escaped(new URL(link, client).href)}">${escaped(linkText)}</a></p>` : ''}</article>`,
  );
  return page('Mailbox', items.join('') || '<p>No mail yet.</p>');
}

/** A page of this service, for the few that people see. */
export function page(title: string, content: string): string {
  return `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${title}</title><style>
      body { font: 1.1rem/1.5 system-ui; max-width: 40rem; margin: 2rem auto; padding: 0 1rem; color: #261167 }
      a { color: #4a2984 } li { margin: 0.7rem 0 } article { border-top: 1px solid #ccc }
    </style><h1>${title}</h1>${content}</html>`;
}
