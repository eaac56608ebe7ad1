/*
 * Writes e-mails from templates, for sending or for showing as a page. A template lists its fields
 * with types and sample values; `written` checks the given values against those types and hands
 * them to the wording of the chosen language. The outcome is a text with one link, which `asMail`
 * makes into a mail and `asPage` into an HTML document. Slugs and field names tie the templates to
 * the wordings, so both have to change together.
 */
import type {
  EmailPreviewField,
  EmailPreviewLocale,
  EmailPreviewTemplate,
} from '#app/core/net/endpoints/staff/purchase-records';
import { refusal } from '#local/http/calls';
import { escaped } from '#local/world/mail';
import type { Mail } from '#local/world/records';

type Values = Readonly<Record<string, string>>;

interface Written {
  readonly text: string;
  readonly link: string;
  readonly linkText: string;
}

/**
 * Each method is named after the slug of a template. The cast in `written` hides a mismatch from
 * the compiler, so a new template needs its method here.
 */
interface Wording {
  welcome(values: Values): Written;
  purchase(values: Values): Written;
}

/**
 * The names taken from `values` are those of the template's fields. As `Values` accepts any key, a
 * misspelt name compiles and yields undefined.
 */
const wordings: Readonly<Record<string, Wording>> = {
  'en-GB': {
    welcome: ({ name, what, total, expires, signIn }) => ({
      text: `Hello ${name}. You have bought ${what}. Total ${total}. Your subscription ends on ${expires}.`,
      link: signIn!,
      linkText: 'Sign in',
    }),
    purchase: ({ email, what, total, record }) => ({
      text: `${email} has bought ${what} for ${total}.`,
      link: record!,
      linkText: 'Look at the purchase',
    }),
  },
  'fr-FR': {
    welcome: ({ name, what, total, expires, signIn }) => ({
      text: `Bonjour ${name}. Vous avez acheté ${what}. Total ${total}. Votre abonnement prend fin le ${expires}.`,
      link: signIn!,
      linkText: 'Se connecter',
    }),
    purchase: ({ email, what, total, record }) => ({
      text: `${email} a acheté ${what} pour ${total}.`,
      link: record!,
      linkText: 'Voir l’achat',
    }),
  },
};
/**
 * A language may be listed before it has a wording. Welsh has none, so it is offered with
 * `translated` false, and its mails come out in English.
 */
const languages = { 'en-GB': 'English', 'fr-FR': 'Français', 'cy-GB': 'Cymraeg' };
export const mailLocales: readonly EmailPreviewLocale[] = Object.entries(languages).map(([code, label]) => ({
  code,
  label,
  translated: code in wordings,
}));

const field = (name: string, label: string, type: string, defaultValue: string, hint = ''): EmailPreviewField => ({
  name,
  label,
  type,
  defaultValue,
  hint,
});

/**
 * Built anew for each origin, because the sample links point to the service itself.
 */
export const mailTemplates = (origin: string): EmailPreviewTemplate[] => [
  {
    slug: 'welcome',
    label: 'Welcome',
    defaultSubject: 'Welcome to Quilvo',
    fields: [
      field('name', 'First name', 'text', 'Ada'),
      field('what', 'Bought', 'text', 'Quilvo: 3 seats for a year'),
      field('total', 'Total', 'text', '£9.00', 'With its currency'),
      field('expires', 'Expires on', 'date', '2030-08-31', 'The last day of the subscription'),
      field('signIn', 'Sign-in page', 'url', `${origin}/mailbox`),
    ],
  },
  {
    slug: 'purchase',
    label: 'Purchase notification',
    defaultSubject: 'A new purchase',
    fields: [
      field('email', 'Purchaser', 'email', 'ada@fern.example'),
      field('what', 'Bought', 'text', '3 seats for a year'),
      field('total', 'Total', 'text', '£9.00', 'With its currency'),
      field('record', 'Address of the record', 'url', `${origin}/content/staff-admin`),
    ],
  },
];

export const mailTemplate = (origin: string, slug: string): EmailPreviewTemplate | undefined =>
  mailTemplates(origin).find((template) => template.slug === slug);

/**
 * Keyed by the type of a field. A type without an entry, such as "text", accepts whatever it is
 * given.
 */
const checks: Partial<Record<string, (text: string) => boolean>> = {
  // The pattern fixes the shape and the parsing rejects impossible values: 2030-13-01 passes the
  // first test and fails the second.
  date: (text) => /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text)),
  // Asks only for one @ with something on both sides and no spaces, so ada@fern passes without a
  // dot.
  email: (text) => /^[^@\s]+@[^@\s]+$/.test(text),
  // Parsing alone would let through other schemes, such as mailto, so the start is tested as well.
  url: (text) => /^https?:/.test(text) && URL.canParse(text),
};

/** A template with its values, in English where it isn't translated. */
export function written(template: EmailPreviewTemplate, values: Values, locale = 'en-GB'): Written {
  // A missing value counts as empty, which fails for a date, an e-mail or a URL. Comparing with
  // false matters: a type without a check gives undefined and must pass. The first bad field in
  // the template's order is the one reported.
  for (const { name, label, type } of template.fields) {
    if (checks[type]?.(values[name] ?? '') === false) throw refusal('invalidData', `"${label}" needs a valid ${type}.`);
  }
  // The fallback covers both a listed language without a wording and a locale that isn't known at
  // all.
  return (wordings[locale] ?? wordings['en-GB']!)[template.slug as keyof Wording](values);
}

export const asMail = (to: string, subject: string, content: Written): Mail => ({ to, subject, ...content });

/**
 * The locale, text and link values go through `escaped` because they land inside markup and
 * attributes, where a quote or an angle bracket would break the page. The wordings therefore
 * return plain text, not HTML.
 */
export const asPage = ({ text, link, linkText }: Written, origin: string, locale: string): string => `<!doctype html>
  <html lang="${escaped(locale)}"><head><meta charset="utf-8"><title>E-mail</title><style>
    body { margin: 0; padding: 2rem; background: #f4f1fa; font: 1rem/1.5 system-ui; color: #261167 }
    main { max-width: 32rem; margin: auto; padding: 2rem; border-radius: 12px; background: #fff }
    a { display: inline-block; padding: 0.6rem 1.4rem; border-radius: 2rem; background: #4a2984; color: #fff }
  </style></head><body><main><img src="${origin}/content/quilvo-logo.svg" alt="Quilvo" height="40">
  <p>${escaped(text)}</p><p><a href="${escaped(link)}">${escaped(linkText)}</a></p></main></body></html>`;
